#pragma once
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// Tabs that stand on the upper rim of a panel. The open one is lit. A tap on another one dispatches sigChosen, whose
// receiver calls open().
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

    void open(std::size_t tab);  // also builds the tabs, whose lower edge is at y = 0

    rt::Signal<std::size_t> sigChosen;  // in the next frame, since open() removes the tapped button

private:
    void addTab(std::size_t tab, bool isOpen);

    const std::vector<Tab> _tabs;
    const Look _look;
};

}  // namespace kelo
