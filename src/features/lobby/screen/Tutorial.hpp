#pragma once
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// A hint for somebody who is new here.
struct ShowTutorialVO {
    std::string title, label;
    rt::Ref<rt::Node> target;  // alone stays bright and can be tapped; placed in the stage's space
};

// An arrow that points to the left, and a stack of cards behind it. Its origin is the arrow's tip.
class TutorialArrowComponent final : public BaseComponent, public Skinned {
public:
    TutorialArrowComponent(const CompatibleAssetsManager& assets, std::string title, std::string label)
        : BaseComponent(assets), _title(std::move(title)), _label(std::move(label)) {}
    void init() override;

    int cardWidth = 0, cardsGap = 0;
    FontStyle headerFont, bodyFont;

private:
    const std::string _title, _label;
};

// Lies over the lobby and its bars, under the pop-ups. While a hint shows, nothing else below can be touched.
class TutorialLobbyView final : public BaseComponent {
public:
    using BaseComponent::BaseComponent;
    void showTutorialArrow(const ShowTutorialVO& hint);
};

// Shows one hint in each session, unless the lobby has changed before. It ends with whatever may take its target away.
class TutorialMediator final : public rt::Mediator {
public:
    explicit TutorialMediator(rt::Ref<TutorialLobbyView> view);

private:
    void show(const ShowTutorialVO& hint);
    void end() { _view->removeAll(); }
    void cancel();
    void reset() { _isOver = false; }

    const rt::Ref<TutorialLobbyView> _view;
    bool _isOver = false;
};

}  // namespace kelo
