#pragma once
#include "shell/growl/GrowlProxy.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// Comes and begins to count down when it joins the stage; goes after its time or a tap.
class BaseSlotsGrowlView : public BaseComponent, public Skinned {
public:
    explicit BaseSlotsGrowlView(const CompatibleAssetsManager& assets, bool hasCloseButton = true)
        : BaseComponent(assets), _hasCloseButton(hasCloseButton) {}
    void init() override;
    virtual void hide();
    virtual void placeWithin(const rt::Rect& area);  // by default at its upper right corner

    std::optional<double> slidesFrom;  // an x beyond the edge; none: it fades in
    rt::Signal<> sigClosed;

    rt::Point bgDimension;  // its width and height; 0: of the pictures
    int reach = 0;          // how far down it may hang, to leave a game its upper edge; 0: as far as it likes

protected:
    virtual rt::Ref<rt::Node> createBackground();
    virtual void onShowCompleted() {}
    void startCountdown();

    rt::Ref<rt::Node> _background;
    rt::Ref<CompatibleButton> _closeButton;

private:
    void appear();

    const bool _hasCloseButton;
    rt::Id _countdown = 0;
};

class BaseGrowlMediator : public rt::Mediator {
public:
    explicit BaseGrowlMediator(rt::Ref<BaseSlotsGrowlView> view, std::string name = uniqueMediatorName());
    void onRegister() override;
    void onRemove() override { view->close(); }

    const rt::Ref<BaseSlotsGrowlView> view;

private:
    static std::string uniqueMediatorName();
};

// The layer of the growls: one is on it, the others wait in the order in which they came.
class GrowlContainerView final : public rt::Container {
public:
    explicit GrowlContainerView(const rt::Rect& area) : _area(area) {}
    void addGrowl(const rt::Ref<BaseSlotsGrowlView>& growl);
    void removeGrowl(const rt::Ref<BaseSlotsGrowlView>& growl);

private:
    void showFirst();

    const rt::Rect _area;
    std::vector<rt::Ref<BaseSlotsGrowlView>> _growls;
};

class GrowlContainerMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "GrowlContainerMediator";
    explicit GrowlContainerMediator(rt::Ref<GrowlContainerView> view);

private:
    void add(const GrowlVO& growl) { _view->addGrowl(growl->view); }
    void remove(const GrowlVO& growl) { _view->removeGrowl(growl->view); }

    rt::Ref<GrowlContainerView> _view;
};

}  // namespace kelo
