#include "features/lobby/screen/Tutorial.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

SKINNABLE(TutorialArrowComponent, Skinned, "com.kelo.mobile.slots.nox.view.tutorial::TutorialArrowComponent",
          cardWidth, cardsGap, headerFont, bodyFont);

void TutorialArrowComponent::init() {
    constexpr double HIDDEN_TAIL = 34, SIDE = 58, TOP = 16,
                     OF_LABEL = 84;  // the label's margin, which makes its two lines about equally long
    const char* const cards[][3] = {
        {TextureId::TT_CARD3_LEFT, TextureId::TT_CARD3_MIDDLE, TextureId::TT_CARD3_RIGHT},
        {TextureId::TT_CARD2_LEFT, TextureId::TT_CARD2_MIDDLE, TextureId::TT_CARD2_RIGHT},
        {TextureId::TT_CARD1_LEFT, TextureId::TT_CARD1_MIDDLE, TextureId::TT_CARD1_RIGHT}};
    applyComponentSkin(*this);
    auto arrow = add(getImage(TextureId::TT_TUTURIAL_ARROW));  // points up
    const double length = arrow->height();
    arrow->setPivot({arrow->width() / 2, 0});
    const bool isLeft = _direction == Direction::LEFT;
    arrow->setRotation(isLeft ? -M_PI / 2 : M_PI);

    Rect front;
    double behind = cardsGap * (std::size(cards) - 1);
    for (const auto& [left, middle, right] : cards) {
        auto card = add(getPanel({.ids = {left, middle, right}}, {double(cardWidth), 0}));
        const double away = length - HIDDEN_TAIL + behind;
        card->setPosition(isLeft ? Point{away, behind - std::floor(card->height() / 2)}
                                 : Point{behind - std::floor(cardWidth / 2.), -away - card->height()});
        front = card->bounds();
        behind -= cardsGap;
    }
    const double middle = front.y + 0.42 * front.height, width = front.width - 2 * SIDE;
    auto title = add(make<Text>(Size{width, middle - front.y - TOP}, headerFont, _title));
    title->setPosition({front.x + SIDE, front.y + TOP});
    auto label =
        add(make<Text>(Size{front.width - 2 * OF_LABEL, front.bottom() - middle - TOP}, bodyFont, _label));
    label->setPosition({front.x + OF_LABEL, middle});
    for (auto& text : {title, label}) text->setAutoScale(true);
}

void TutorialLobbyView::showTutorialArrow(const ShowTutorialVO& hint) {
    constexpr std::uint32_t WINE = 0x2E0A10;
    constexpr Ms PURSE = 0.4_s;  // the hint waits, since the balance below may still be counting
    using Direction = TutorialArrowComponent::Direction;
    struct Aim {
        Direction direction;
        double x, y;  // parts of the target's size
        Prop sways;
        Ms time;
    };
    constexpr double SWAY = 20;
    constexpr Aim AIMS[] = {{Direction::LEFT, 1.05, 0.45, Prop::x, 1_s},
                            {Direction::DOWN, 0.8, -0.1, Prop::y, 0.5_s}};
    const Aim& aim = AIMS[std::size_t(hint.type)];
    auto glass = add(make<BackgroundGlass>(GpuUtils::getStageBounds(*this), WINE, 0.8));
    add(*hint.target);
    hint.target->setPosition(fromStage(hint.target->position()));
    auto arrow = add(make<TutorialArrowComponent>(_assets, aim.direction, hint.title, hint.label));
    onTap(*arrow, hint.target.get(), [tapped = hint.sigTapped] { tapped->dispatch(); });
    const Rect target = hint.target->bounds();
    arrow->setPosition({target.x + aim.x * target.width, target.y + aim.y * target.height});
    for (Node* part : std::initializer_list<Node*>{glass.get(), arrow.get()})
        tween(*part, 0.25_s).from(Prop::alpha, 0).delay(PURSE);
    // The arrow rests between its sways, and moves by whole pixels. So most frames look like the one before and
    // needn't be drawn.
    constexpr double WAYS = 4, REST = 4;  // in multiples of the time for one way
    tween(*arrow, (WAYS + REST) * aim.time)
        .value("sway", 0, WAYS + REST, arrow.get(),
               [arrow = arrow.get(), sways = aim.sways, start = arrow->get(aim.sways)](double time) {
                   const double away = time < WAYS ? 1 - std::abs(1 - std::fmod(time, 2)) : 0;
                   arrow->set(sways, std::round(start - away * SWAY));
               })
        .ease(ease::linear)
        .repeat(-1);
}

// ---- Its mediator

TutorialMediator::TutorialMediator(Ref<TutorialLobbyView> view)
    : Mediator("TutorialMediator"), _view(std::move(view)) {
    on(NotesTutorial::SHOW_TUTORIAL_ARROW, &TutorialMediator::show);
    on(NotesOverlay::SEQUENCE_STARTED, &TutorialMediator::hide);
    on(NotesOverlay::SEQUENCE_COMPLETED, &TutorialMediator::unhide);
    on(NotesLobby::SLOT_ICON_SELECTED, &TutorialMediator::end);
    on(NotesLobby::LOBBY_ICONS_UPDATED, &TutorialMediator::end);
    on(NotesViewState::SET_STATE, &TutorialMediator::end);
    on(NotesBonus::BONUS_COINS_AWARDED, &TutorialMediator::bonusCollected);
    on(NotesBonus::REQUEST_ALLOCATION_ERROR, &TutorialMediator::end);
    on(NotesMetaData::LOAD_METADATA_SERVICE, &TutorialMediator::cancel);
    on(NotesLeaderboard::SHOW_LEADERBOARD, &TutorialMediator::end);
}

void TutorialMediator::show(const ShowTutorialVO& hint) {
    auto& tutorial = core().proxy<TutorialProxy>();
    if (!tutorial.mayShow(hint.type)) return;
    tutorial.shown.insert(hint.type);
    end();
    _view->showTutorialArrow(hint);
}

// The hint ends only after the coins have left its target.
void TutorialMediator::bonusCollected() {
    if (_view->children().empty()) return;
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::COIN_COLLECTION_2);
    loop().after(this, 1_ms, &TutorialMediator::end);
}

void TutorialMediator::cancel() {
    end();
    core().proxy<TutorialProxy>().isCancelled = true;
}

}  // namespace kelo
