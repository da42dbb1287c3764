#pragma once
#include <functional>
#include <vector>

#include "runtime/display/ScrollView.hpp"

namespace rt {

class Image;

// A scrolling list with a scroll bar, whose rows all have the same height. It only has as many views as there are
// visible rows. When a row scrolls out of sight, its view is used for another row.
class ListView : public ScrollView {
public:
    using Make = std::function<Ref<Node>()>;
    using Bind = std::function<void(Node& view, std::size_t row)>;  // called when a view gets another row

    ListView(Size size, double rowHeight, Make make, Bind bind);
    void init() override;

    void replaceRows(std::size_t count);  // keeps the scroll position if it is still valid

private:
    static constexpr std::size_t NONE = -1;
    struct View {
        Ref<Node> node;
        std::size_t row;
    };

    double contentLength() const override { return _rowHeight * double(_count); }
    void update();

    const double _rowHeight;
    const Make _make;
    const Bind _bind;
    std::size_t _count = 0;
    std::vector<View> _views;
    Ref<Image> _bar;
};

}  // namespace rt
