#pragma once
#include "features/vip/VipPages.hpp"

// What each tier gives, as a table with a column for each.

namespace kelo {

class VipDataGrid : public BaseComponent, public Skinned {
public:
    VipDataGrid(const CompatibleAssetsManager& assets, const VipFacts& facts, std::size_t first,
                std::size_t count)
        : BaseComponent(assets), _facts(facts), _first(first), _count(count) {}
    void init() override;

    rt::Point labelSize, cellSize;  // of the first column's cells, and of the others
    rt::Point gap;
    int headerHeight = 0;
    FontStyle firstHeaderStyle, firstBodyStyle, otherHeaderStyle, ownHeaderStyle, otherBodyStyle,
        ownBodyStyle, nonExtraStyle;

protected:
    struct Column {
        const VipTierModel& tier;
        double x;
        bool isOwn;
    };
    virtual void addHeaderCell(const rt::Rect& area, bool isOwn);
    virtual void addLabel(std::size_t row, const rt::Rect& area, std::string_view text);
    virtual void addFrame(const rt::Rect& column);  // around the player's
    virtual void addValue(const Column& column, std::size_t row, const rt::Rect& area, std::string_view text);

    void write(const rt::Rect& area, const FontStyle& style, std::string_view text);
    void addCell(const rt::Rect& area, double alpha = 1);
    double rowY(std::size_t row) const { return headerHeight + gap.y + double(row) * (cellSize.y + gap.y); }

    const VipFacts _facts;

private:
    void addColumn(const Column& column);

    const std::size_t _first, _count;
};

// With what plus mode adds, and a word on each benefit.
class PlusModeVipDataGrid final : public VipDataGrid {
public:
    using VipDataGrid::VipDataGrid;

    rt::Signal<std::size_t, rt::Rect> sigOnHelpClicked;  // the benefit, and the cell of its name

    rt::Point plusLabelSize;
    FontStyle plusStyle, ownPlusStyle;

private:
    void addHeaderCell(const rt::Rect& area, bool isOwn) override;
    void addLabel(std::size_t row, const rt::Rect& area, std::string_view text) override;
    void addFrame(const rt::Rect& column) override;
    void addValue(const Column& column, std::size_t row, const rt::Rect& area,
                  std::string_view text) override;
};

// Without plus mode.
class VipBenefitsContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    int gridY = 0;
};

class PlusModeVipBenefitsContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect gridBox;  // in which it scrolls
    rt::Point tooltipBackgroundSize;
    FontStyle tooltipStyle;

private:
    void toggleTooltip(std::size_t benefit, const rt::Rect& cell);
    void closeTooltip();

    rt::Ref<rt::ScrollView> _scroll;
    rt::Ref<rt::Container> _tooltip;
    std::size_t _explained = 0;  // the benefit
};

}  // namespace kelo
