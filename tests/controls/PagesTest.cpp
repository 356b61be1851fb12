/*
 * Tests pages that are turned by swiping, from a full layer with cells and dots down to the bare
 * scroll view and a page of widgets. Small delegates make the cells and note what they are told,
 * and the tests drag or tap at fixed places and compare the notes. A page turn takes time, so the
 * tests let some of it pass before they look.
 */
#include <gtest/gtest.h>

#include "engine/ui/Text.h"
#include "support/Stage.h"
#include "uiCommon/control/PagesLayer.h"

using engine::Node;
using engine::Panel;
using engine::Ref;
using engine::Size;
using engine::Vec2;
using engine::Widget;

namespace {

struct Cells : PagesLayerDelegate {
    // The name carries the index, which is how a test knows the cell that was clicked.
    Ref<Node> createCell(int index) override {
        ++made;
        auto cell = Panel::create();
        cell->setName("cell" + std::to_string(index));
        cell->setSize({120, 140});
        cell->setBackground("kit_slot_1.png", {20, 20, 56, 56});
        auto text = engine::Text::create("货" + std::to_string(index), 28);
        text->setAnchor({0.5f, 0.5f});
        text->setPosition(60, 70);
        cell->addChild(text);
        return cell;
    }
    void cellClicked(Node* cell, Vec2) override { clicked = cell->name(); }
    int made = 0;
    std::string clicked;
};

/// Remembers what a paged view tells.
struct Heard : PageScrollViewDelegate {
    // Accepts each page without filling it, since these tests need only the movement.
    bool scrollViewInitPage(Node*, int) override {
        ++pages;
        return true;
    }
    void scrollViewClick(int page) override { clicked.push_back(page); }
    void scrollViewScrollEnd(int page) override { ended.push_back(page); }
    // Counts the drags that the view passes on instead of scrolling by them.
    void scrollViewMove(int, const engine::Touch&) override { ++handedOver; }
    int pages = 0;
    std::vector<int> clicked;
    std::vector<int> ended;
    int handedOver = 0;
};

// Six cells fit on a page, so 14 make three pages of 6, 6 and 2. Columns stand 120 + 20 = 140
// apart, at x 110, 250 and 390; rows stand 140 + 20 = 160 apart, at y 270 and 110.
const Page_Data kGoods{.width = 500,
                       .height = 360,
                       .cellCount = 14,
                       .rows = 2,
                       .cols = 3,
                       .cellWidth = 120,
                       .cellHeight = 140,
                       .startX = 110,
                       .startY = 270,
                       .spaceX = 20,
                       .spaceY = 20};

}  // namespace

TEST(PagedCells, ASwipeTurnsThePageAndItsDotATapPressesACell) {
    Stage stage(engine::Window::Mode::OffScreen);
    Cells cells;
    const auto layer = PagesLayer::create(true, kGoods, &cells, false, true, 460, 360, "kit_panel.png");
    // On the stage the first cell of a page is now at (300 + 110, 140 + 270) = (410, 410) and the
    // last at (300 + 390, 140 + 110) = (690, 250), the places tapped below.
    layer->setPosition(300, 140);
    stage.show(layer);
    const PageControl* dots = nullptr;
    // The dots are looked up by their type among the layer's children.
    for (const auto& child : layer->children()) {
        if (auto* found = dynamic_cast<PageControl*>(child.get())) dots = found;
    }
    ASSERT_NE(dots, nullptr);
    // The cells of all three pages are made at once, not when their page comes up.
    EXPECT_EQ(cells.made, 14);
    stage.shot("pages-first");
    const auto tap = [&](const char* place) {
        // Cleared first, so an empty answer means that this tap reached no cell.
        cells.clicked.clear();
        stage.tap(place);
        stage.seconds(0.5);
        return cells.clicked;
    };
    EXPECT_EQ(tap("410,410"), "cell0");
    stage.drag("550,300", {-200, 0});
    stage.seconds(0.5);
    EXPECT_EQ(dots->getCurrentPage(), 1);
    EXPECT_EQ(tap("410,410"), "cell6");
    // The second page starts at cell 6, and its sixth place is cell 6 + 5 = 11.
    EXPECT_EQ(tap("690,250"), "cell11");
    stage.drag("550,300", {-200, 0});
    stage.seconds(0.5);
    stage.drag("550,300", {-200, 0});
    stage.seconds(0.5);
    EXPECT_EQ(dots->getCurrentPage(), 2) << "there is no page behind the last";
    stage.shot("pages-last");
    // The last page holds only cells 12 and 13, so its sixth place is empty.
    EXPECT_EQ(tap("690,250"), "") << "no cell there";
    layer->setTouchEnable(false);
    EXPECT_EQ(tap("410,410"), "");
    // Makes the layer take touches again after setTouchEnable(false) shut them off.
    layer->ModelLayerCloseNotification();
    EXPECT_EQ(tap("410,410"), "cell12");
}

TEST(PagedCells, OddMeasures) {
    Stage stage;
    const struct {
        int cells, rows, cols, pages;
    } cases[] = {{10, 2, 3, 2}, {0, 2, 3, 1}, {5, 2, 0, 3}, {5, -1, 2, 3}, {0, 1, 1, 1}};
    for (const auto& [count, rows, cols, pages] : cases) {
        Cells cells;
        Page_Data data = kGoods;
        data.cellCount = count;
        data.rows = rows;
        data.cols = cols;
        const auto layer = PagesLayer::create(false, data, &cells, false, false, 0, 0, "");
        const auto* view = dynamic_cast<PageScrollViewEx*>(layer->children()[0]);
        EXPECT_EQ(view->container()->children().size(), static_cast<std::size_t>(pages)) << count << " " << cols;
        EXPECT_EQ(cells.made, count);
    }
}

TEST(PagedView, SnapsToItsPages) {
    const struct {
        float width;
        Vec2 drag;
        std::vector<int> ended;
        std::vector<int> clicked;
    } cases[] = {
        {500, {-60, 0}, {1}, {}}, {500, {60, 0}, {}, {}},    {500, {-17, 0}, {}, {0}},
        {500, {0, 60}, {}, {0}},  {0.5f, {-60, 0}, {1}, {}}, {0.5f, {0, 0}, {}, {0}},
    };
    for (const auto& [width, drag, ended, clicked] : cases) {
        // A new stage and view for each case, so that it starts on the first page.
        Stage stage;
        Heard heard;
        const auto view = PageScrollView::create();
        view->setViewSize({500, 300});
        view->setDirection(engine::Direction::Horizontal);
        view->createContainer(&heard, 3, {width, 300});
        stage.show(view);
        stage.drag("250,150", drag);
        stage.seconds(1);
        const auto what = testing::Message() << width << ": " << drag.x << ", " << drag.y;
        EXPECT_EQ(heard.ended.size(), ended.size()) << what;
        EXPECT_EQ(heard.clicked, clicked) << what;
        // One page further means an offset of one page width to the left.
        EXPECT_FLOAT_EQ(view->offset().x, ended.empty() ? 0 : -width) << what;
    }
}

TEST(PagedView, TellsThePageAlsoWhenItWasCaughtOnItsWay) {
    Stage stage;
    Heard heard;
    const auto view = PageScrollView::create();
    view->setViewSize({500, 300});
    view->setDirection(engine::Direction::Horizontal);
    view->createContainer(&heard, 3, {500, 300});
    stage.show(view);
    view->scrollToPage(1);
    // Stops part of the way to page 1, where the drag then catches the view.
    stage.frames(6);
    stage.drag("250,150", {-60, 0});
    stage.seconds(0.5);
    // The drag goes on towards page 1 and must not carry the view to page 2, and the arrival must
    // still be told.
    EXPECT_EQ(view->getCurPage(), 1);
    ASSERT_FALSE(heard.ended.empty());
    EXPECT_EQ(heard.ended.back(), 1);
}

TEST(PagedView, HandsADragOutOverAndScrollsWithTheNext) {
    using namespace PAGA_SCROLLVIEW_SPACE;
    // The larger of the two parts decides, and y grows upwards: (-50, -1) is left despite the
    // small step down.
    EXPECT_EQ(PageScrollViewEx::getArea({0, 0}, {0, 50}), AREA_UP);
    EXPECT_EQ(PageScrollViewEx::getArea({0, 0}, {-50, -1}), AREA_LEFT);
    EXPECT_EQ(PageScrollViewEx::getArea({0, 0}, {50, -1}), AREA_RIGHT);
    EXPECT_EQ(PageScrollViewEx::getArea({0, 0}, {1, -50}), AREA_DOWN);

    Stage stage;
    Heard heard;
    const auto view = PageScrollViewEx::create();
    view->setViewSize({500, 300});
    view->setDirection(engine::Direction::Horizontal);
    view->createContainer(&heard, 2, {500, 300});
    // Drags upwards now belong to the delegate. The view must not move by them, and a sideways
    // drag afterwards must scroll as usual.
    view->setMode(AREA_UP);
    stage.show(view);
    stage.drag("250,150", {0, 100});
    EXPECT_EQ(heard.handedOver, 1);
    EXPECT_EQ(view->offset().x, 0);
    stage.drag("250,150", {-100, 0});
    stage.seconds(0.5);
    EXPECT_EQ(view->getCurPage(), 1);
}

TEST(PageOfWidgets, CellsAreSpreadOverThePage) {
    PageSetting setting{.pageSize = {400, 600}, .marginX = 5, .marginTop = 5, .rows = 4, .cols = 1};
    for (int i = 0; i < 3; ++i) {
        setting.cells.push_back(Widget::create());
        setting.cells.back()->setSize({390, 140});
    }
    const auto page = WidgetPageView::create(setting);
    EXPECT_EQ(page->size(), (Size{400, 600}));
    // The centre of the first cell: half the page width, and 600 less the top margin of 5 and half
    // a cell, 70.
    EXPECT_EQ(setting.cells[0]->position(), (Vec2{200, 525}));
    // Four rows of 140 leave 600 - 5 - 560 = 35, shared by three gaps. The next centre is 140 + 35
    // / 3 = 151.67 lower, at 373.33. The room is divided by the four rows of the setting although
    // only three cells are given.
    EXPECT_NEAR(setting.cells[1]->position().y, 373.33, 0.01);
    EXPECT_EQ(page->children().size(), 3u);
    // A setting without cells gives an empty page.
    EXPECT_EQ(WidgetPageView::create({})->children().size(), 0u);
}
