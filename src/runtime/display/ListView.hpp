#pragma once
#include <functional>
#include <vector>

#include "runtime/display/ScrollView.hpp"

namespace rt {

class Image;

// A column of equally high rows with a scroll bar. Has only as many row views as are in sight and gives them other
// rows as it moves; each keeps its row until then.
class ListView : public ScrollView {
public:
    using Make = std::function<Ref<Node>()>;
    using Bind = std::function<void(Node& view, std::size_t row)>;  // once for each change of row

    ListView(Size size, double rowHeight, Make make, Bind bind);
    void init() override;

    void replaceRows(std::size_t count);  // keeps the position where it still fits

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
