#pragma once
#include "shell/growl/GrowlProxy.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// A growl appears when it is added to the stage, and disappears after five seconds or when the player taps it.
class BaseSlotsGrowlView : public BaseComponent, public Skinned {
public:
    explicit BaseSlotsGrowlView(const CompatibleAssetsManager& assets, bool hasCloseButton = true)
        : BaseComponent(assets), _hasCloseButton(hasCloseButton) {}
    void init() override;
    virtual void hide();
    virtual void placeWithin(const rt::Rect& area);  // by default in its upper right corner

    bool slides = false;  // in and out over the screen's right edge; otherwise the growl fades
    rt::Signal<> sigClosed;

    rt::Point bgDimension;  // width and height of the background; 0: those of its pictures
    int reach = 0;  // a taller growl is scaled down to this height, to cover less of a game; 0: no limit

protected:
    virtual rt::Ref<rt::Node> createBackground();
    virtual void onShowCompleted() {}

    rt::Ref<rt::Node> _background;
    rt::Ref<CompatibleButton> _closeButton;

private:
    void appear();

    const bool _hasCloseButton;
    double _edge = 0;  // x of the screen's right edge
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

// The layer that shows the growls, one at a time, in the order in which they were added.
class GrowlContainerView final : public rt::Container {
public:
    explicit GrowlContainerView(const rt::Rect& area) : _area(area) {}
    void addGrowl(const rt::Ref<BaseSlotsGrowlView>& growl) { _growls.push_back(growl); }
    void removeGrowl(const rt::Ref<BaseSlotsGrowlView>& growl) { std::erase(_growls, growl); }
    void showFirst();

private:
    const rt::Rect _area;
    std::vector<rt::Ref<BaseSlotsGrowlView>> _growls;
};

class GrowlContainerMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "GrowlContainerMediator";
    explicit GrowlContainerMediator(rt::Ref<GrowlContainerView> view);

private:
    void add(const GrowlVO& growl);
    void remove(const GrowlVO& growl);
    void showNext();

    rt::Ref<GrowlContainerView> _view;
};

}  // namespace kelo
