#include "features/lobby/screen/Tutorial.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/app/ViewUtils.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

void TutorialArrowComponent::init() {
    constexpr double HIDDEN_TAIL = 34, MARGIN = 24;
    const char* const cards[][3] = {
        {TextureId::TT_CARD3_LEFT, TextureId::TT_CARD3_MIDDLE, TextureId::TT_CARD3_RIGHT},
        {TextureId::TT_CARD2_LEFT, TextureId::TT_CARD2_MIDDLE, TextureId::TT_CARD2_RIGHT},
        {TextureId::TT_CARD1_LEFT, TextureId::TT_CARD1_MIDDLE, TextureId::TT_CARD1_RIGHT}};
    applyComponentSkin(*this);
    auto arrow = add(getImage(TextureId::TT_TUTURIAL_ARROW));  // points up
    const double length = arrow->height();
    arrow->setPivot({arrow->width() / 2, 0});
    arrow->setRotation(-M_PI / 2);

    Rect front;
    double behind = cardsGap * (std::size(cards) - 1);
    for (const auto& [left, middle, right] : cards) {
        auto card = add(getPanel({.ids = {left, middle, right}}, {double(cardWidth), 0}));
        card->setPosition({length - HIDDEN_TAIL + behind, behind - std::floor(card->height() / 2)});
        front = card->bounds();
        behind -= cardsGap;
    }
    const double middle = front.y + 0.45 * front.height, width = front.width - 2 * MARGIN;
    auto title = add(make<Text>(Size{width, middle - front.y - MARGIN}, headerFont, _title));
    title->setPosition({front.x + MARGIN, front.y + MARGIN});
    auto label = add(make<Text>(Size{width, front.bottom() - middle - MARGIN}, bodyFont, _label));
    label->setPosition({front.x + MARGIN, middle});
    for (auto& text : {title, label}) text->setAutoScale(true);
}

void TutorialLobbyView::showTutorialArrow(const ShowTutorialVO& hint) {
    constexpr std::uint32_t WINE = 0x2E0A10;
    constexpr double BESIDE = 1.05, DOWN = 0.45, SWAY = 20;  // parts of the target's size; points
    add(make<BackgroundGlass>(GpuUtils::getStageBounds(*this), WINE, 0.8));
    add(*hint.target);
    hint.target->setPosition(fromStage(hint.target->position()));
    auto arrow = add(make<TutorialArrowComponent>(_assets, hint.title, hint.label));
    const Rect target = hint.target->bounds();
    arrow->setPosition({target.x + BESIDE * target.width, target.y + DOWN * target.height});
    tween(*arrow, 1_s).to(Prop::x, arrow->x() - SWAY).ease(ease::linear).repeat(-1).yoyo();
}

// ---- Its mediator

TutorialMediator::TutorialMediator(Ref<TutorialLobbyView> view)
    : Mediator("TutorialMediator"), _view(std::move(view)) {
    on(NotesTutorial::SHOW_TUTORIAL_ARROW, &TutorialMediator::show);
    on(NotesTutorial::RESET_TUTORIAL_STATE, &TutorialMediator::reset);
    on(NotesLobby::SLOT_ICON_SELECTED, &TutorialMediator::end);
    on(NotesLobby::LOBBY_ICONS_UPDATED, &TutorialMediator::end);
    on(NotesViewState::SET_STATE, &TutorialMediator::end);
    on(NotesMetaData::LOAD_METADATA_SERVICE, &TutorialMediator::cancel);
    on(NotesApplication::NAVIGATE_TO_PATH, &TutorialMediator::cancel);
}

void TutorialMediator::show(const ShowTutorialVO& hint) {
    if (!std::exchange(_isOver, true)) _view->showTutorialArrow(hint);
}

void TutorialMediator::cancel() {
    end();
    _isOver = true;
}

}  // namespace kelo
