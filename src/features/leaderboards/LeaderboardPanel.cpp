#include "features/leaderboards/LeaderboardPanel.hpp"

#include "common/notes/LoginNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/Register.hpp"
#include "features/social/Permissions.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/ListView.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/Portrait.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr std::uint32_t WINE = 0x2E0A10;
constexpr Ms MOVES = 300_ms;  // how long the panel takes to come up or to go down

std::string levelOf(const Leader& leader) {
    return gettext("leaderboardPlayerLevel", {{"level", int(leader.Level)}});
}

// A row of the list, which begins with the fourth place.
class LeaderRow final : public BaseComponent {
public:
    LeaderRow(const CompatibleAssetsManager& assets, Size size, const CompatibleFacebookLeaderboardView& look)
        : BaseComponent(assets), _size(size), _look(look) {}
    void init() override {
        constexpr double GAP = 4, RANK = 70, SCORE = 0.36;
        const double height = _size.height - GAP, portrait = _look.portraitSize;
        add(getPanel({.ids = {TextureId::LB_ROW_LEFT, TextureId::LB_ROW_MIDDLE}, .flipLeftToRight = true},
                     {_size.width, 0}));
        _rank = addText({0, 0, RANK, height}, _look.rankStyle, "");
        _portrait = add(make<Portrait>(_assets, portrait));
        _portrait->setPosition({RANK, (height - portrait) / 2});
        const double left = RANK + portrait + 14, score = SCORE * _size.width;
        const Rect name{left, 0.1 * height, _size.width - left - score, 0.46 * height};
        _name = addText(name, _look.nameStyle, "");
        _level = addText({name.x, name.bottom(), name.width, 0.36 * height}, _look.levelStyle, "");
        _score = addText({_size.width - score - 16, 0, score, height}, _look.scoreStyle, "");
    }
    void setData(const Leader& leader) {
        _rank->setText(formatNumber(leader.Rank));
        _portrait->show(std::string(leader.ImageUrl));
        _name->setText(leader.FirstName);
        _level->setText(levelOf(leader));
        _score->setText(formatCoins(leader.Score));
    }

private:
    const Size _size;
    const CompatibleFacebookLeaderboardView& _look;
    Ref<Portrait> _portrait;
    Ref<Text> _rank, _name, _level, _score;
};

}  // namespace

// ---- The view

SKINNABLE(CompatibleFacebookLeaderboardView, Skinned,
          "com.kelo.mobile.slots.nox.view.leaderboard::CompatibleFacebookLeaderboardView", top, tabX,
          tabWidth, podiumX, listX, rowHeight, portraitSize, stepWidth, goldHeight, silverHeight,
          bronzeHeight, panelSize, inviteButtonStyle, allowButtonStyle, tabStyle, tabOffStyle, titleStyle,
          stepRankStyle, stepScoreStyle, rankStyle, nameStyle, levelStyle, scoreStyle);

void CompatibleFacebookLeaderboardView::init() {
    // The panel is longer than its visible part, so that its lower rim lies below the screen.
    constexpr double BELOW = 60, TABS_FOOT = 30;
    applyComponentSkin(*this);
    const Size size{panelSize.x, panelSize.y + BELOW};
    add(OverlayBackgroundFactory{AchievementsBackgroundFactory.panel, size, size}.create(_assets));
    _board = add(make<Container>());
    _tabs = add(make<HeaderTabs>(
        _assets,
        std::vector<HeaderTabs::Tab>{{"friends", TextureId::SB_ICON_LEADERBOARD_FRIENDS, "FRIENDS"},
                                     {"world", TextureId::SB_ICON_LEADERBOARD, "WORLD"}},
        HeaderTabs::Look{double(tabWidth), tabStyle, tabOffStyle}));
    _tabs->setPosition({double(tabX), 2 * TABS_FOOT});
    _tabs->sigChosen.add(this, [this](std::size_t tab) { sigTabChosen.dispatch(LeaderboardTab(tab)); });

    auto close = add(getButton({.up = TextureId::BTN_CLOSE_GOLD, .down = TextureId::BTN_CLOSE_GOLD_OVER}));
    close->name = "close";
    close->setPosition({panelSize.x - 0.85 * close->width(), TABS_FOOT - close->height() / 2});
    close->sigClick.add(this, [this] { sigClosed.dispatch(); });
    _invite = add(getScalableButton(inviteButtonStyle, gettext("ui.inviteFriends")));
    _invite->setPosition({close->x() - _invite->width() - 16, TABS_FOOT - _invite->height() / 2});
    _invite->sigClick.add(this, [this] { sigInvite.dispatch(); });

    setPosition({_screen.x + std::floor((_screen.width - panelSize.x) / 2), _screen.y + top});
    tween(*this, MOVES).from(Prop::y, _screen.bottom()).ease(ease::cubicOut);
    open(_tab);
}

void CompatibleFacebookLeaderboardView::leave() {
    setTouchable(false);
    tween(*this, MOVES).to(Prop::y, _screen.bottom()).ease(ease::cubicIn).sigDone.add(this, [this] {
        close();
    });
}

void CompatibleFacebookLeaderboardView::open(LeaderboardTab tab) {
    _tab = tab;
    _tabs->open(std::size_t(tab));
    _invite->setVisible(tab == LeaderboardTab::FRIENDS);
    _board->removeAll();
}

void CompatibleFacebookLeaderboardView::showLeaders(const List<Leader>& leaders) {
    _board->removeAll();
    _invite->setVisible(_tab == LeaderboardTab::FRIENDS);
    for (int place : {3, 2, 1})
        if (leaders.size() >= std::size_t(place)) addStep(*leaders[std::size_t(place) - 1], place);
    addList(leaders);
}

void CompatibleFacebookLeaderboardView::addStep(const Leader& leader, int place) {
    using Id = TextureId;
    const struct {
        int column, height;
        double portrait;  // of the width
        std::uint32_t rim;
        const char *left, *middle, *right;
    } steps[] = {
        {1, goldHeight, 0.82, 0xFFC020, Id::LB_BOX_GOLD_LEFT, Id::LB_BOX_GOLD_MIDDLE, Id::LB_BOX_GOLD_RIGHT},
        {0, silverHeight, 0.64, 0xB9B9C6, Id::LB_BOX_SILVER_LEFT, Id::LB_BOX_SILVER_MIDDLE,
         Id::LB_BOX_SILVER_RIGHT},
        {2, bronzeHeight, 0.64, 0xD29A55, Id::LB_BOX_BRONZE_LEFT, Id::LB_BOX_BRONZE_MIDDLE,
         Id::LB_BOX_BRONZE_RIGHT}};
    constexpr double GAP = 8, MARGIN = 10, ROOMY = 1.5;
    constexpr Ms APART = 100_ms;
    const auto& look = steps[place - 1];
    const double width = stepWidth, rank = 1.15 * stepRankStyle.size;
    auto step = _board->add(make<Container>());
    step->add(getPanel({.ids = {look.left, look.middle, look.right}}, {width, 0}));
    step->add(addText({0, 6, width, rank}, stepRankStyle, std::to_string(place)));
    auto score = step->add(addText({MARGIN, 4 + rank, width - 2 * MARGIN, 1.3 * stepScoreStyle.size},
                                   stepScoreStyle, formatCoins(leader.Score)));
    auto star = getImage(Id::LB_STAR);
    const Rect below{0, score->bounds().bottom(), width, look.height - score->bounds().bottom()};
    if (below.height > ROOMY * star->height()) centre(*step->add(star), below);
    auto portrait = addPerson(*step, leader, look.portrait * width, look.rim);
    if (place == 1) dropCrown(*step, *portrait);
    step->setPosition({podiumX + look.column * (width + GAP), panelSize.y - look.height});
    tween(*step, 0.3_s).from(Prop::y, 2 * panelSize.y).delay((3 - place) * APART).ease(ease::cubicOut);
}

Ref<Node> CompatibleFacebookLeaderboardView::addPerson(Container& step, const Leader& leader, double size,
                                                       std::uint32_t rim) {
    constexpr double NAME = 32, LEVEL = 26, GAP = 4;
    FontStyle name = nameStyle, level = levelStyle;
    name.align = level.align = Align::center;
    const double width = stepWidth;
    step.add(addText({0, -LEVEL - GAP, width, LEVEL}, level, levelOf(leader)));
    step.add(addText({0, -LEVEL - NAME, width, NAME}, name, leader.FirstName));
    auto portrait = step.add(make<Portrait>(_assets, size, rim));
    portrait->setPosition({(width - size) / 2, -LEVEL - NAME - size - GAP});
    portrait->show(std::string(leader.ImageUrl));
    return portrait;
}

// The crown falls when all steps stand.
void CompatibleFacebookLeaderboardView::dropCrown(Container& step, const Node& portrait) {
    constexpr double OVERLAP = 9, FALL = 80, GLOW = 3;  // times the portrait
    auto glow = getImage(TextureId::POPUP_GFX_GLOW);
    glow->setScale(GLOW * portrait.width() / glow->width());
    glow->setAlpha(0.7);
    step.addAt(*glow, 0);
    centre(*glow, portrait.bounds());
    auto crown = step.add(getImage(TextureId::LB_CROWN));
    centreX(*crown, portrait.bounds());
    crown->setY(portrait.y() - crown->height() + OVERLAP);
    tween(*crown, 0.3_s)
        .from(Prop::y, crown->y() - FALL)
        .from(Prop::alpha, 0)
        .delay(0.5_s)
        .ease(ease::bounceOut);
}

void CompatibleFacebookLeaderboardView::addList(const List<Leader>& leaders) {
    constexpr std::size_t ON_STEPS = 3;
    constexpr double TOP = 80, MARGIN = 36, BAR = 16;
    if (leaders.size() <= ON_STEPS) return;
    const Size size{panelSize.x - listX - MARGIN, panelSize.y - TOP};
    auto list = _board->add(make<ListView>(
        size, rowHeight,
        [this, size] {
            return make<LeaderRow>(_assets, Size{size.width - BAR, double(rowHeight)}, *this);
        },
        [leaders](Node& view, std::size_t row) {
            static_cast<LeaderRow&>(view).setData(*leaders[row + ON_STEPS]);
        }));
    list->setPosition({double(listX), TOP});
    list->replaceRows(leaders.size() - ON_STEPS);
}

void CompatibleFacebookLeaderboardView::askForFriends() {
    constexpr double TITLE = 54, GAP = 14;
    const std::string keys = "permissions.user_friends.leaderboard";
    _board->removeAll();
    _invite->setVisible(false);
    auto group = _board->add(make<Container>());
    auto picture = group->add(getImage(TextureId::LB_FRIENDS));
    const Rect width{0, 0, picture->width(), 0};
    auto title = group->add(
        addText({0, picture->height() + GAP, picture->width(), TITLE}, titleStyle, gettext(keys + ".title")));
    auto button = group->add(getScalableButton(allowButtonStyle, gettext(keys + ".button")));
    centreX(*button, width);
    button->setY(title->bounds().bottom() + GAP);
    centre(*group, {0, 0, panelSize.x, panelSize.y});
    button->sigClick.add(this, [this] { sigAllow.dispatch(); });
}

// ---- Its mediator

namespace {

class CompatibleFacebookLeaderboardViewMediator final : public Mediator {
public:
    static constexpr const char* NAME = SlotsMediatorName::LEADERBOARD;
    CompatibleFacebookLeaderboardViewMediator(Ref<CompatibleFacebookLeaderboardView> view, Ref<Node> shade)
        : Mediator(NAME), _view(std::move(view)), _shade(std::move(shade)) {
        using Self = CompatibleFacebookLeaderboardViewMediator;
        on(NotesLeaderboard::FRIENDS_LEADERBOARD_FETCHED, &Self::showFriends);
        on(NotesLeaderboard::WORLD_LEADERBOARD_FETCHED, &Self::showWorld);
        on(NotesLeaderboard::FETCH_WORLD_LEADERBOARD, &Self::followLink);
    }
    void onRegister() override {
        fade(*_shade, 0.74, MOVES);
        _view->sigTabChosen.add(this, [this](LeaderboardTab tab) {
            send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
            open(tab);
        });
        _view->sigInvite.add(this, [this] { send(NotesLeaderboard::INVITE_FRIEND_BUTTON_CLICKED, {}); });
        _view->sigAllow.add(this,
                            [this] { asksForFriends(core(), {}, "permissions.user_friends.leaderboard"); });
        _view->sigClosed.add(this, [this] { core().removeMediator(NAME); });
        _view->sigRemoved.add(this, [this] { core().removeMediator(NAME); });  // the lobby was closed
        open(LeaderboardTab::FRIENDS);
    }
    void onRemove() override {
        if (!_view->onStage()) return;
        _view->leave();
        _shade->setTouchable(false);
        fade(*_shade, 0, MOVES).sigDone.add(_shade.get(), &Node::close);
    }

private:
    void open(LeaderboardTab tab) {
        _view->open(tab);
        if (tab == LeaderboardTab::WORLD) return send(NotesLeaderboard::FETCH_WORLD_LEADERBOARD);
        mayShowFriends() ? send(NotesLeaderboard::FETCH_FRIENDS_LEADERBOARD) : _view->askForFriends();
    }
    bool mayShowFriends() const {
        return core().proxy<mvcplugins::PlatformProxy>().currentUser()->permissions.hasPermission(
            UserPermissions::USER_FRIENDS);
    }
    void showFriends(const Notification& fetched) {
        if (_view->tab() == LeaderboardTab::FRIENDS && mayShowFriends())
            _view->showLeaders(fetched.read<List<Leader>>());
    }
    void showWorld(const Notification& fetched) {
        if (_view->tab() == LeaderboardTab::WORLD) _view->showLeaders(fetched.read<List<Leader>>());
    }
    void followLink() {  // which only asks for the leaders of the world
        if (_view->tab() != LeaderboardTab::WORLD) open(LeaderboardTab::WORLD);
    }

    const Ref<CompatibleFacebookLeaderboardView> _view;
    const Ref<Node> _shade;  // darkens the lobby
};

class ShowLeaderboardCommand : public rt::Simple<> {
    void run() override {
        auto* lobby = dynamic_cast<AbstractGameScreenMediator*>(core().mediator("LobbyScreenMediator"));
        if (!lobby || core().mediator(CompatibleFacebookLeaderboardViewMediator::NAME)) return;
        const Rect area = GpuUtils::getStageBounds(*lobby->screen);
        auto shade = lobby->screen->add(make<BackgroundGlass>(area, WINE, 0));
        auto view = lobby->screen->add(make<CompatibleFacebookLeaderboardView>(
            *core().proxy<MobileAssetsManagerProxy>().assetManager, area));
        core().add(make<CompatibleFacebookLeaderboardViewMediator>(view, shade));
    }
};

}  // namespace

void registerLeaderboards(Core& core) {
    core.bind<ShowLeaderboardCommand>(NotesLeaderboard::SHOW_LEADERBOARD);
    addToolbarButton(
        core, {.place = ToolbarPlace::LEADERBOARD,
               .icon = TextureId::SB_ICON_LEADERBOARD,
               .tapped = [](Core& core, CompatibleButton&) { core.send(NotesLeaderboard::SHOW_LEADERBOARD); },
               .isOffered = [](Core& core) { return core.proxy<MobileSessionProxy>().isFacebookUser(); }});
}

}  // namespace kelo
