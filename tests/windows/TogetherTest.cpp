// Windows as the player meets them: with lists and fields in them, on top of each other, and with a failing network.
#include <gtest/gtest.h>

#include "base/GlobalFunction.h"
#include "support/Stage.h"
#include "uiCommon/control/CursorTextField.h"
#include "uiCommon/control/myListView.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using engine::Ref;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

/// A window with a panel of 600 x 400 in the middle.
struct Window : UIModelLayer {
    explicit Window(const char* layout = "Confirm.csb") { initJson(layout); }
};

// Joins a window to a text field with a drawn cursor. Typing goes to msgInfo_back, and msgInfo
// shows the same text with the cursor behind it.
struct Letter : Window, CursorTextField {
    // The Window base is built first and loads the layout, so find() already has the fields to
    // give out here.
    Letter() : Window("msg_send.csb") {
        setTextField(find<engine::TextField>("msgInfo"));
        setTextFieldBack(find<engine::TextField>("msgInfo_back"));
        find<engine::TextField>("msgInfo_back")->onEvent(this, &Letter::clickText);
    }
    // The shown text is brought up to date from here, so it follows the typed one only while the
    // window is being drawn.
    void beforeDraw() override { CursorTextField::visit(); }
};

Ref<Widget> row(int number) {
    auto row = engine::Panel::create();
    row->setSize({400, 70});
    // The name lets a test tap the row without knowing where the list has scrolled it to.
    row->setName("row" + std::to_string(number));
    row->setBackground("kit_row.png", {20, 20, 40, 40});
    auto text = Text::create("第" + std::to_string(number) + "封信", 26);
    text->setPosition(200, 35);
    row->addChild(text);
    row->setTouchEnabled(true);
    return row;
}

}  // namespace

TEST(WindowsTogether, OnlyTheUpperOneHearsATap) {
    Stage stage;
    const auto lower = engine::make<Window>();
    const auto upper = engine::make<Window>();
    int presses = 0;
    lower->find<Widget>("ok")->onTouch([&](Widget*, TouchCode) { ++presses; });
    // Both windows have the same layout and so an "ok" at the same place. The one opened last lies
    // on top and must take the tap.
    for (UIModelLayer* window : {lower.get(), upper.get()}) openOnScene(window, 1);
    stage.seconds(0.3);
    stage.tap("ok");
    EXPECT_EQ(presses, 0);
    // One tap beside the panels closes one window, the upper.
    stage.tap("100,100");
    EXPECT_FALSE(upper->parent());
    EXPECT_TRUE(lower->parent());

    openOnScene(lower, 2);  // one that is kept is asked for again while it is open
    EXPECT_EQ(stage.scene()->children().size(), 1u);
    stage.seconds(0.3);
    stage.tap("close");
    EXPECT_FALSE(lower->parent());
}

TEST(WindowsTogether, AListInAWindowScrollsAndLeavesItOpen) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto window = engine::make<Window>();
    const auto list = CMyListView::create();
    list->setSize({400, 200});
    list->setPosition(368, 240);
    int presses = 0;
    // Twelve rows of 70 make 840 points in a list 200 high, so there is something to scroll.
    for (int i = 0; i < 12; ++i) {
        list->MyPushBackCustonItem(row(i));
        list->addItemButtonCallBack(i, "", [&](Widget*, TouchCode code) { presses += code == TouchCode::Ended; });
    }
    window->find("root")->addChild(list);
    GlobalFunction::addScrollBar(list);
    openOnScene(window);
    stage.seconds(0.3);
    // The finger is lifted outside the panel, where a tap would close the window. Since it came
    // from the list, it must neither close the window nor press a row.
    stage.drag("568,300", {0, 330});  // from the list to beside the panel
    EXPECT_TRUE(window->parent());
    EXPECT_EQ(presses, 0);
    stage.shot("window_list");
    // Lets the list come to rest, so that its own movement can't shift the position set next.
    stage.seconds(2);
    // Scrolls to the far end, where the last row, 11, comes into view and can be tapped.
    list->setInnerPosition({});
    stage.tap("row11");
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(list->getSelectIndex(), 11);
}

TEST(WindowsTogether, AChineseLetterIsTypedIntoAWindow) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto window = engine::make<Letter>();
    openOnScene(window);
    stage.seconds(0.3);
    stage.tap("subjectInput");
    stage.type("桃园结义");
    stage.tap("msgInfo_back");
    stage.type("念刘备、关羽、张飞，虽然异姓，既结为兄弟，则同心协力，救困扶危；上报国家，下安黎庶。");
    const auto text = [&](const char* field) { return window->find<engine::TextField>(field)->text(); };
    // Waits for the match and doesn't compare once, because the shown text is only updated as
    // frames pass.
    EXPECT_TRUE(stage.waitUntil([&] { return text("msgInfo") == text("msgInfo_back") + "|"; }));
    stage.shot("window_typing");
    EXPECT_EQ(text("subjectInput"), "桃园结义");
    EXPECT_TRUE(window->parent());
}

TEST(WindowsTogether, AMessageBoxStandsAReconnect) {
    Stage stage(engine::Window::Mode::OffScreen);
    int answers = 0;
    GlobalFunction::createUML("花费50元宝？", 102,
                              [&](Widget*, TouchCode code) { answers += code == TouchCode::Ended; });
    WaitingLayer::ShowConnectLayer();
    stage.frames(2);
    stage.shot("window_reconnecting");
    // The tap below is meant to fail, and the driver would otherwise spend its usual time looking
    // for a button it can reach.
    stage.driver.timeout = 0.2;
    // The box is still open, but the waiting layer above it keeps its button out of reach.
    EXPECT_FALSE(stage.driver.tap("ok"));
    WaitingLayer::CloseConncetLayer();
    ReConnectLayer::showLayer();
    stage.frames(1);
    stage.shot("window_reconnect_over_box");
    // Both dialogs have an "ok". This tap goes to the reconnect dialog, which asks for a log-out,
    // and the next one reaches the message box, whose callback must have survived all this.
    stage.tap("ok");
    EXPECT_EQ(answers, 0) << "the dialog lies above";
    EXPECT_TRUE(stage.wasPosted(news::kLogOut));
    stage.tap("ok");
    EXPECT_EQ(answers, 1);
}
