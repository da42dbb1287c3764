#include "features/social/FriendSelector.hpp"

#include "common/utils/Text.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/Portrait.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The chosen friends

SelectedFriendsModel::SelectedFriendsModel(unsigned maximum, std::set<std::string> exclusion,
                                           const Friends& preselected)
    : _maximum(maximum ? maximum : 5000), _exclusion(std::move(exclusion)) {
    addAll(preselected);
}

bool SelectedFriendsModel::take(const Ref<Q9PlatformFriendVO>& chosen) {
    if (isExcluded(*chosen) || !_ids.insert(chosen->platformProfileId).second) return false;
    _users.push_back(chosen);
    return true;
}

void SelectedFriendsModel::add(const Ref<Q9PlatformFriendVO>& chosen) {
    if (!take(chosen)) return;
    if (count() > _maximum) {
        _ids.erase(_users.front()->platformProfileId);
        _users.erase(_users.begin());
    }
    sigChanged.dispatch();
}

void SelectedFriendsModel::remove(const Q9PlatformFriendVO& known) {
    if (!_ids.erase(known.platformProfileId)) return;
    std::erase_if(_users, [&](auto& user) { return user->platformProfileId == known.platformProfileId; });
    sigChanged.dispatch();
}

void SelectedFriendsModel::addAll(const Friends& friends) {
    for (const Ref<Q9PlatformFriendVO>& each : friends)
        if (!isFull()) take(each);
    sigChanged.dispatch();
}

void SelectedFriendsModel::removeAll() {
    _users.clear();
    _ids.clear();
    sigChanged.dispatch();
}

// ---- A friend in the list

static std::string nameOf(const Q9PlatformFriendVO& known) {
    return known.firstName + " " + known.lastName;
}

SKINNABLE(SingleItemFriendSelector, Skinned,
          "com.kelo.mobile.slots.nox.view.component.list.renderer::SingleItemFriendSelector", INACTIVE_COLOUR,
          SELECTED_COLOUR, SELECTED_EDGE_COLOUR, LINE_COLOUR, nameTextStyle, sentTextStyle, cellWidth);

void SingleItemFriendSelector::init() {
    constexpr double HEIGHT = 56, EDGE = 1.5, PORTRAIT = 50, MARGIN = 10, MARK = 40, NOTE_HEIGHT = 20;
    constexpr double NAME = PORTRAIT + 2 * MARGIN;
    applyComponentSkin(*this);
    const TiledSkin plate{.ids = {TextureId::FS_CELL_LEFT, TextureId::FS_CELL_MIDDLE},
                          .flipLeftToRight = true};
    _edge = add(getPanel(plate, {double(cellWidth), 0}));
    _edge->setHeight(HEIGHT);
    _plate = add(getPanel(plate, {cellWidth - 2 * EDGE, 0}));
    _plate->setHeight(HEIGHT - 2 * EDGE);
    _plate->setPosition({EDGE, EDGE});
    const Rect area{0, 0, double(cellWidth), HEIGHT};
    _portrait = add(make<Portrait>(_assets, PORTRAIT));
    _portrait->setX(MARGIN);
    centreY(*_portrait, area);
    const double width = cellWidth - NAME - MARK - 2 * MARGIN;
    // One line high, so that a long name shrinks instead of running into the note.
    _name = addText({NAME, 0, width, 1.25 * nameTextStyle.size}, nameTextStyle, "");
    _sent = addText({NAME, HEIGHT - NOTE_HEIGHT - 4, width, NOTE_HEIGHT}, sentTextStyle,
                    gettext("giftAlreadySent"));
    _mark = add(getImage(TextureId::FS_BTN_ADD));
    _mark->setPivot({MARK / 2, MARK / 2});
    _mark->setPosition({cellWidth - MARGIN - MARK / 2, HEIGHT / 2});
    _model->sigChanged.add(this, &SingleItemFriendSelector::show);
}

void SingleItemFriendSelector::setData(const Ref<Q9PlatformFriendVO>& shown) {
    _friend = shown;
    setVisible(bool(shown));
    if (!shown) return;
    name = nameOf(*shown);
    _name->setText(name);
    _portrait->show(shown->picSquare);
    show();
}

void SingleItemFriendSelector::show() {
    constexpr double NOTE = 16, PALE = 0.75;
    if (!_friend) return;
    const bool isExcluded = _model->isExcluded(*_friend), isSelected = _model->contains(*_friend);
    const std::uint32_t colour = isExcluded ? INACTIVE_COLOUR : isSelected ? SELECTED_COLOUR : LINE_COLOUR;
    _plate->setColour(colour);
    _edge->setColour(isSelected ? SELECTED_EDGE_COLOUR : colour);
    _name->setY((_edge->height() - _name->height() - (isExcluded ? NOTE : 0)) / 2);
    _name->setAlpha(isExcluded ? PALE : 1);
    _sent->setVisible(isExcluded);
    _mark->setTexture(_assets.getTexture(isExcluded   ? TextureId::FS_BTN_SENT
                                         : isSelected ? TextureId::FS_BTN_ADDED
                                                      : TextureId::FS_BTN_ADD));
}

void SingleItemFriendSelector::toggle() {
    constexpr Ms JUMP = 75_ms;
    if (!_friend || _model->isExcluded(*_friend)) return;
    if (_model->contains(*_friend))
        _model->remove(*_friend);
    else
        _model->add(_friend);
    _mark->setScale(1);
    tween(*_mark, JUMP).to(Prop::scale, 1.2).repeat(1).yoyo();
}

// ---- The pop-up

SKINNABLE(MultiFriendSelectorOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.friendselector::MultiFriendSelectorOverlayView", bodyStyle,
          numberStyle, filterStyle, footerStyle, disclaimerStyle, searchFieldStyle, selectAllButtonStyle,
          searchArea, listArea, counterArea, instructionsArea, switchPosition, selectAllPosition,
          sendPosition, rowScale);

MultiFriendSelectorOverlayView::MultiFriendSelectorOverlayView(const CompatibleAssetsManager& assets,
                                                               FriendSelectorSetupVO setup)
    : BaseSlotsOverlayView(assets),
      _setup(std::move(setup)),
      _model(make<SelectedFriendsModel>(_setup.maxNumber, _setup.exclusion, _setup.preselected)) {}

Ref<Container> MultiFriendSelectorOverlayView::createBackground() {
    return MultiFriendSelectoryBackgroundFactory.create(_assets);
}

Ref<CompatibleButton> MultiFriendSelectorOverlayView::createActionButton() {
    constexpr double LINE = 1.25;
    auto button = getScalableButton(actionButtonStyle, _setup.buttonText);
    button->name = "send";
    Text& label = button->label();  // one line high, so that a long text shrinks instead of wrapping
    const double height = LINE * label.style().size;
    label.setY(label.y() + (label.height() - height) / 2);
    label.setHeight(height);
    button->setPosition(sendPosition);
    return button;
}

void MultiFriendSelectorOverlayView::init() {
    // Smaller than in other pop-ups, to leave room for the list.
    const double HEADING = phoneOrTablet(0.7, 0.8);
    BaseSlotsOverlayView::init();
    addHeading(_setup.title);
    for (Node* part : std::initializer_list<Node*>{_titleBorder.get(), _titleField.get()}) {
        part->setScale(HEADING);
        centreX(*part, panel());
    }
    addSearch();
    if (!_setup.allFriends.empty()) addFilter();
    _selectAll = add(getScalableButton(selectAllButtonStyle, gettext("SELECT ALL")));
    _selectAll->setPosition(selectAllPosition);
    _selectAll->sigClick.add(this, &MultiFriendSelectorOverlayView::selectOrRemoveAll);
    addList();
    addFooter();
    _model->sigChanged.add(this, &MultiFriendSelectorOverlayView::changed);
    _lastCount = _model->count();
    _offersToRemove = hasAll();
    filter();
}

void MultiFriendSelectorOverlayView::addSearch() {
    constexpr double LENS = 50, MARGIN = 6;
    using Id = TextureId;
    const auto& [x, y, width, height] = searchArea;
    _search = add(make<TextInput>(Size{width, height}, searchFieldStyle));
    _search->name = "search";
    _search->setPosition({x, y});
    _search->setBackground(getPanel(
        {.ids = {Id::FS_SEARCH_BG_LEFT, Id::FS_SEARCH_BG_MIDDLE, Id::FS_SEARCH_BG_RIGHT}}, {width, height}));
    _clear = getButton({.up = Id::FS_SEARCH_BTN_CROSS});
    _clear->setPosition({x + width - _clear->width() - MARGIN, 0});
    centreY(*_clear, searchArea);
    _search->setTextArea({LENS, 0, width - LENS - _clear->width() - 2 * MARGIN, height});
    _search->setPrompt("Search...", searchFieldStyle);
    _search->sigChanged.add(this, &MultiFriendSelectorOverlayView::filter);
    add(*_clear);
    _clear->sigClick.add(this, [this] { _search->setText(""); });
}

void MultiFriendSelectorOverlayView::addFilter() {
    constexpr double GAP = 16, WIDTH = 400;
    auto filterSwitch = add(
        make<ToggleButtonComponent>(_assets, TextureId::FS_RADIO_OFF, TextureId::FS_RADIO_ON, _isFiltered));
    filterSwitch->name = "filter";
    filterSwitch->setPosition(switchPosition);
    filterSwitch->signalToggle.add(this, [this](bool isOn) {
        _isFiltered = isOn;
        filter();
    });
    addText({switchPosition.x - GAP - WIDTH, switchPosition.y, WIDTH, filterSwitch->height()}, filterStyle,
            _setup.filterTitle);
}

void MultiFriendSelectorOverlayView::addList() {
    constexpr double ROW = 62, GAP = 6;
    const auto& [x, y, width, height] = listArea;
    add(getPanel(darkBox(), {width + 2 * GAP, height + 2 * GAP}))->setPosition({x - GAP, y - GAP});
    auto newRow = [this]() -> Ref<Node> {
        auto row = make<Container>();
        row->setScale(rowScale);
        for (int i = 0; i < 2; ++i) {
            auto cell = row->add(make<SingleItemFriendSelector>(_assets, _model));
            cell->setX(i * (cell->cellWidth + GAP));
            onTap(*cell, this, [this, cell = cell.get()] {
                if (!_list->isScrolling()) cell->toggle();
            });
        }
        return row;
    };
    auto fillRow = [this](Node& view, std::size_t row) {
        auto& cells = dynamic_cast<Container&>(view).children();
        for (std::size_t i = 0; i < cells.size(); ++i) {
            const std::size_t at = row * cells.size() + i;
            cells[i].as<SingleItemFriendSelector>()->setData(at < _shown.size() ? _shown[at] : nullptr);
        }
    };
    _list = add(make<ListView>(Size{width, height}, ROW * rowScale, newRow, fillRow));
    _list->setPosition({x, y});
}

void MultiFriendSelectorOverlayView::addFooter() {
    const auto& [x, y, width, height] = counterArea;
    addText(instructionsArea, footerStyle, _setup.instructionsText);
    _counter = addText({x, y, width, height / 2}, bodyStyle, "");
    addText({x, y + height / 2, width, height / 2}, disclaimerStyle,
            "Facebook will send the request in groups of 50");
}

// Lists the friends of the current group whose names contain the searched text.
void MultiFriendSelectorOverlayView::filter() {
    const std::string wanted = StringTools::toUpperCase(_search->text());
    _clear->setVisible(!wanted.empty());
    _shown.clear();
    std::copy_if(mode().begin(), mode().end(), std::back_inserter(_shown), [&](auto& known) {
        return StringTools::toUpperCase(nameOf(*known)).find(wanted) != std::string::npos;
    });
    _list->replaceRows((_shown.size() + 1) / 2);
    changed();
}

bool MultiFriendSelectorOverlayView::hasAll() const {  // whether everybody who can be chosen is chosen
    return _model->count() && (_model->isFull() || std::ranges::all_of(mode(), [this](const auto& known) {
                                   return _model->contains(*known) || _model->isExcluded(*known);
                               }));
}

// After friends were added the button offers to remove all; after some were removed it offers to select all.
void MultiFriendSelectorOverlayView::changed() {
    const unsigned count = _model->count(), before = std::exchange(_lastCount, count);
    if (count != before) _offersToRemove = count > before;
    _counter->setText(
        {{std::to_string(count), numberStyle},
         {(_model->isFull() ? " (max) of " : " of ") + std::to_string(_shown.size()) + " Friends",
          bodyStyle}});
    _selectAll->setText(gettext(_offersToRemove ? "REMOVE ALL" : "SELECT ALL"));
    if (actionButton->visible() == (count > 0)) return;
    actionButton->setVisible(count > 0);
    if (count > 0 && onStage()) tween(*actionButton, 150_ms).from(Prop::alpha, 0);
}

void MultiFriendSelectorOverlayView::selectOrRemoveAll() {
    _offersToRemove = !_offersToRemove;
    if (!_offersToRemove) return _model->removeAll();
    _search->setText("");
    _model->addAll(mode());
}

void MultiFriendSelectorOverlayMediator::onSigAction() {
    sendTo(_view.chosen());
    dismissOverlay(true);
}

}  // namespace kelo
