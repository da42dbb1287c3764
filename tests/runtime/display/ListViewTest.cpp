/*
 * Checks that a list binds only the rows near its view and reuses their nodes while it scrolls.
 * The fixture records the binding calls and reads the positions from the nodes themselves.
 */
#include "runtime/display/ListView.hpp"

#include "kit/World.hpp"

using namespace rt;

namespace {

// A list with rows of 62 points in a view of 294. visibleRows() writes each row as `row@y`, and bindings() tells
// which rows were bound since the last call.
struct ListViewTest : testing::Test {
    std::string bindings() { return std::exchange(bound, ""); }
    std::string visibleRows() {
        std::vector<std::string> rows;
        for (auto& view : list->content().children())
            if (view->visible()) rows.push_back(view->name + "@" + std::to_string(int(view->y())));
        // Nodes are reused, so their order says nothing about the rows. The sorting is by text and
        // would put 10 before 2.
        std::sort(rows.begin(), rows.end());
        std::string all;
        for (auto& row : rows) all += row + " ";
        return all;
    }

    kit::World world;
    std::string bound;
    Ref<ListView> list = make<ListView>(
        Size{300, 294}, 62, [] { return make<Node>(); },
        [this](Node& view, std::size_t row) {
            view.name = std::to_string(row);
            bound += view.name + " ";
        });
};

}  // namespace

TEST_F(ListViewTest, BindsEachRowOnceWhileItIsInSight) {
    list->replaceRows(100);
    // Five rows touch the view, and one more is kept ready. So a scroll of less than a row, as by
    // 61, binds nothing.
    EXPECT_EQ(bindings(), "0 1 2 3 4 5 ");
    list->scrollTo(61);
    EXPECT_EQ(bindings(), "");
    list->scrollTo(62 * 2 + 1);
    EXPECT_EQ(bindings(), "6 7 ");
    EXPECT_EQ(visibleRows(), "2@124 3@186 4@248 5@310 6@372 7@434 ");
    list->scrollTo(0);
    EXPECT_EQ(bindings(), "0 1 ");
    list->scrollTo(1e9);
    // The position is limited to 6200 - 294 = 5906, which lies in row 95. There is no spare row
    // after 99.
    EXPECT_EQ(bindings(), "95 96 97 98 99 ");
    EXPECT_EQ(list->scrollPosition(), 6200 - 294);
}

TEST_F(ListViewTest, NewRowsKeepThePositionWhereItFits) {
    list->replaceRows(100);
    list->scrollTo(620);
    bindings();
    list->replaceRows(50);
    // Row 10 starts at 620. The same row numbers are bound again, since their content may differ.
    EXPECT_EQ(bindings(), "10 11 12 13 14 15 ");
    EXPECT_EQ(list->scrollPosition(), 620);
    // Two rows are shorter than the view, so the list goes back to its top.
    list->replaceRows(2);
    EXPECT_EQ(visibleRows(), "0@0 1@62 ");
    list->replaceRows(0);
    EXPECT_EQ(visibleRows(), "");
}
