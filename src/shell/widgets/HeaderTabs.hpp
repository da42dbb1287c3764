#pragma once
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// Tabs that stand on the upper rim of a panel. The open one is lit and higher; a tap on another one asks for it.
class HeaderTabs final : public BaseComponent {
public:
    struct Tab {
        std::string name, icon, label;
    };
    struct Look {
        double width;
        rt::TextStyle on, off;
    };
    HeaderTabs(const CompatibleAssetsManager& assets, std::vector<Tab> tabs, Look look)
        : BaseComponent(assets), _tabs(std::move(tabs)), _look(std::move(look)) {}

    void open(std::size_t tab);  // they stand on y = 0

    rt::Signal<std::size_t> sigChosen;  // on a later turn, so that the tab may go

private:
    void addTab(std::size_t tab, bool isOpen);

    const std::vector<Tab> _tabs;
    const Look _look;
};

}  // namespace kelo
