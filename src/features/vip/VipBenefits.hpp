#pragma once
#include "features/vip/VipPages.hpp"

// A table of the tiers' benefits, with a column for each tier.

namespace kelo {

class VipDataGrid : public BaseComponent, public Skinned {
public:
    VipDataGrid(const CompatibleAssetsManager& assets, const VipFacts& facts, std::size_t first,
                std::size_t count)
        : BaseComponent(assets), _facts(facts), _first(first), _count(count) {}
    void init() override;

    rt::Point labelSize, cellSize;  // cells of the first column; cells of the others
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
    virtual void addFrame(const rt::Rect& column);  // around the column of the player's tier
    virtual void addValue(const Column& column, std::size_t row, const rt::Rect& area, std::string_view text);

    void write(const rt::Rect& area, const FontStyle& style, std::string_view text);
    void addCell(const rt::Rect& area, double alpha = 1);
    double rowY(std::size_t row) const { return headerHeight + gap.y + double(row) * (cellSize.y + gap.y); }

    const VipFacts _facts;

private:
    void addColumn(const Column& column);

    const std::size_t _first, _count;
};

// The same table with the values of plus mode, and a help button for each benefit.
class PlusModeVipDataGrid final : public VipDataGrid {
public:
    using VipDataGrid::VipDataGrid;

    rt::Signal<std::size_t, rt::Point> sigOnHelpClicked;  // the benefit's row, and its place on the stage

    rt::Point plusLabelSize;
    FontStyle plusStyle, ownPlusStyle;

private:
    void addHeaderCell(const rt::Rect& area, bool isOwn) override;
    void addLabel(std::size_t row, const rt::Rect& area, std::string_view text) override;
    void addFrame(const rt::Rect& column) override;
    void addValue(const Column& column, std::size_t row, const rt::Rect& area,
                  std::string_view text) override;
};

// The page for players who aren't offered plus mode.
class VipBenefitsContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect gridBox;
};

class PlusModeVipBenefitsContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect gridBox;  // the area in which the grid scrolls
    rt::Point tooltipBackgroundSize;
    FontStyle tooltipStyle;

private:
    void toggleTooltip(std::size_t benefit, rt::Point onStage);
    void closeTooltip();

    rt::Ref<rt::ScrollView> _scroll;
    rt::Ref<rt::PointerTracker> _taps;  // on the grid
    rt::Ref<rt::Container> _tooltip;
    std::size_t _explained = 0;  // the row that the tooltip explains
};

}  // namespace kelo
