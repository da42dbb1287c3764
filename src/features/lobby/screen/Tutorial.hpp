#pragma once
#include <set>

#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

enum class TutorialType { FIRST_SLOT, COLLECT_BONUS };

// A hint for a new player.
struct ShowTutorialVO {
    TutorialType type;
    std::string title, label;
    // The only thing that stays bright. Its position is in stage coordinates.
    rt::Ref<rt::Node> target;
    rt::Signal<>* sigTapped;  // of the target; also sent by a tap on the hint
};

// Knows which hints the player may still see: each only once in a session, and none after the lobby has changed or the
// player has followed a link.
class TutorialProxy final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "TutorialProxy";
    bool mayShow(TutorialType hint) const { return !isCancelled && !shown.contains(hint); }

    std::set<TutorialType> shown;
    bool isCancelled = false;
};

// An arrow, and a stack of cards with the hint's text. Its origin is the arrow's tip.
class TutorialArrowComponent final : public BaseComponent, public Skinned {
public:
    enum class Direction { LEFT, DOWN };
    TutorialArrowComponent(const CompatibleAssetsManager& assets, Direction direction, std::string title,
                           std::string label)
        : BaseComponent(assets), _direction(direction), _title(std::move(title)), _label(std::move(label)) {}
    void init() override;

    int cardWidth = 0, cardsGap = 0;
    FontStyle headerFont, bodyFont;

private:
    const Direction _direction;
    const std::string _title, _label;
};

// Lies over the lobby and its bars, under the pop-ups. While a hint shows, nothing else below can be touched.
class TutorialLobbyView final : public BaseComponent {
public:
    using BaseComponent::BaseComponent;
    void showTutorialArrow(const ShowTutorialVO& hint);
};

// Shows the hints, but not while a pop-up is open: they would shine through it. A hint ends when something happens that
// may remove its target or open something below it.
class TutorialMediator final : public rt::Mediator {
public:
    explicit TutorialMediator(rt::Ref<TutorialLobbyView> view);

private:
    void show(const ShowTutorialVO& hint);
    void hide() { _view->setVisible(false); }
    void unhide() { _view->setVisible(true); }
    void end() { _view->removeAll(); }
    void bonusCollected();
    void cancel();

    const rt::Ref<TutorialLobbyView> _view;
};

}  // namespace kelo
