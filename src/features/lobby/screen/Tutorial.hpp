#pragma once
#include <set>

#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

enum class TutorialType { FIRST_SLOT, COLLECT_BONUS };

// A hint for somebody who is new here.
struct ShowTutorialVO {
    TutorialType type;
    std::string title, label;
    rt::Ref<rt::Node> target;  // alone stays bright and can be tapped; placed in the stage's space
};

// An arrow, and a stack of cards behind it. Its origin is the arrow's tip.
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

// Shows each hint once in a session, unless the lobby has changed before. It ends with whatever may take its target away.
class TutorialMediator final : public rt::Mediator {
public:
    explicit TutorialMediator(rt::Ref<TutorialLobbyView> view);

private:
    void show(const ShowTutorialVO& hint);
    void end() { _view->removeAll(); }
    void bonusCollected();
    void cancel();
    void reset();

    const rt::Ref<TutorialLobbyView> _view;
    std::set<TutorialType> _shown;
    bool _isCancelled = false;
};

}  // namespace kelo
