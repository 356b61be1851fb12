/*
 * Checks the static helpers of GlobalFunction: node geometry, text splitting, touch handling,
 * battle pace, picture sequences, toasts and marks. The pure ones are compared by value, while
 * those that add nodes run on a Stage, where time is advanced until the nodes have faded or gone.
 * Some helpers keep static state between calls, such as the pace and the start of a touch, so the
 * order of calls matters there.
 */
#include <gtest/gtest.h>

#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/input/Touch.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Text.h"
#include "support/Stage.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::TouchCode;
using engine::Vec2;
using engine::Widget;
using G = GlobalFunction;

namespace {

// T is Widget where a helper asks for widgets. The anchor is the centre unless given, so the
// position is then the middle of the node.
template <class T = Node>
Ref<T> nodeOf(Size size, Vec2 position, Vec2 anchor = {0.5f, 0.5f}) {
    const auto node = engine::make<T>();
    node->setSize(size);
    node->setAnchor(anchor);
    node->setPosition(position);
    return node;
}

}  // namespace

TEST(ScreenHelpers, WhereANodeLies) {
    Stage stage;
    // The parent has no size and only shifts its child by 1000, so local and world results differ
    // in x alone.
    const auto parent = nodeOf({0, 0}, {1000, 0}, {0, 0});
    const auto node = nodeOf({100, 40}, {200, 300});
    parent->addChild(node);
    stage.show(parent);
    // The position is the middle: 200 - 50 = 150 and 300 - 20 = 280 give the lower left corner.
    EXPECT_EQ(G::getRect(node), (Rect{150, 280, 100, 40}));
    EXPECT_EQ(G::getRectByWorld(node), (Rect{1150, 280, 100, 40}));
    EXPECT_EQ(G::getCenter(node, false), (Vec2{50, 20}));
    EXPECT_EQ(G::getCenter(node, true), (Vec2{250, 320}));
    EXPECT_EQ(G::getPositionByAnchor(node, {1, 1}), (Vec2{250, 320}));
    EXPECT_EQ(G::getWorldPosition(node), (Vec2{1200, 300}));
}

TEST(ScreenHelpers, ARowIsCentredUpToItsFirstHiddenWidget) {
    // moveToCenter() changes the positions, so each case begins with a new row.
    const auto row = [] {
        return std::vector{nodeOf<Widget>({10, 10}, {0, 0}), nodeOf<Widget>({10, 10}, {100, 0}),
                           nodeOf<Widget>({10, 10}, {200, 0})};
    };
    const auto centre = [](const std::vector<Ref<Widget>>& widgets) {
        G::moveToCenter({widgets[0], widgets[1], widgets[2]}, {500, 0});
        return widgets[0]->position().x;
    };
    auto widgets = row();
    // The three middles lie at 0, 100 and 200. Bringing the middle of the row, 100, to 500 shifts
    // all by 400.
    EXPECT_EQ(centre(widgets), 400);
    widgets = row();
    widgets[1]->setVisible(false);
    // Only the widgets before the hidden one count, here the first alone, which lands on 500
    // itself. The ones behind are still shifted by the same 500, so the third goes from 200 to
    // 700.
    EXPECT_EQ(centre(widgets), 500);
    EXPECT_EQ(widgets[2]->position().x, 700);
    widgets[0]->setVisible(false);
    // With the first one hidden there is nothing to centre, and it stays where the previous call
    // left it.
    EXPECT_EQ(centre(widgets), 500);
    G::moveToCenter({}, {});
}

TEST(ScreenHelpers, Texts) {
    const auto replaced = [](std::string text, const char* from, const char* to) {
        G::string_replace(text, from, to);
        return text;
    };
    // Inserted text is not searched again, or replacing a by aa would never end. An empty search
    // text changes nothing.
    EXPECT_EQ(replaced("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(replaced("abc", "", "x"), "abc");
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(G::splitEx("a&&b", "&"), (Pieces{"a", "", "b"}));
    // An empty piece is kept at the start and in the middle but dropped at the end. An empty text
    // gives no pieces, and an empty separator gives the text whole.
    EXPECT_EQ(G::splitEx("&a&", "&"), (Pieces{"", "a"}));
    EXPECT_EQ(G::splitEx("", "&"), Pieces{});
    EXPECT_EQ(G::splitEx("a&b", ""), Pieces{"a&b"});
}

TEST(ScreenHelpers, ATapMovesLessThanAPoint) {
    engine::Touch touch{.location = {10, 10}};
    G::onTouchBegan(touch);
    // Each axis is judged by itself: 0.9 and 0.5 are both below 1, though the straight distance is
    // about 1.03. A shift of exactly 1 already counts as a move.
    touch.location = {10.9f, 10.5f};
    EXPECT_FALSE(G::onTouchMoved(touch));
    touch.location = {11, 10};
    EXPECT_TRUE(G::onTouchMoved(touch));
}

TEST(ScreenHelpers, ThePaceOfBattles) {
    // Factors 1, 2 and 4 give 1 / factor seconds, and the others tried here give 0. The pace is
    // static, so the row with 1 comes last and leaves it at one second.
    for (const auto& [factor, seconds] :
         std::initializer_list<std::pair<int, float>>{{2, 0.5f}, {4, 0.25f}, {3, 0.f}, {0, 0.f}, {1, 1.f}}) {
        G::setCurFightingUnitTime(factor);
        G::setCurSettleUnitTime(factor);
        EXPECT_EQ(G::getCurFightingUnitTime(), seconds);
        EXPECT_EQ(G::getCurSettleUnitTime(), seconds);
    }
}

TEST(ScreenHelpers, NumberedPicturesRunUpToTheFirstMissingOne) {
    Stage stage;
    // The pictures run from 01 to 06, so starting at 1 gives 6 * 0.1 seconds and starting at 4
    // gives 3 * 0.1. If not even the first one exists there is no action.
    EXPECT_NEAR(G::CreateIntervalAction("guanyuRun%02d.png", 1, 0.1f)->duration(), 0.6f, 1e-4);
    EXPECT_NEAR(G::CreateIntervalAction("guanyuRun%02d.png", 4, 0.1f)->duration(), 0.3f, 1e-4);
    EXPECT_FALSE(G::CreateIntervalActionByPlist("no_such_frame_%d.png", 1, 0.1f));

    G::runIntervalAction(stage.scene(), "guanyuRun%02d.png", {300, 300});
    G::showNum(stage.scene(), {300, 300}, 250);
    // Both calls add one node, and both nodes must remove themselves when they are done.
    EXPECT_EQ(stage.scene()->children().size(), 2u);
    EXPECT_TRUE(stage.wasPlayed("huo_bi_change.mp3"));
    stage.seconds(1.6);
    EXPECT_TRUE(stage.scene()->children().empty());

    // With nowhere to look for files, the rider must still be a node that can be shown and drawn.
    engine::Files::instance().setSearchPaths({});
    stage.show(G::CreateGuanyuRun());
    stage.frames(3);
}

TEST(ScreenHelpers, ANewToastReplacesTheOldOne) {
    Stage stage;
    // Asks the scene anew each time, because the strip is another node after the second toast.
    const auto strip = [&] { return stage.scene()->children()[0]; };
    G::showMsg("短");
    EXPECT_EQ(strip()->size().width, 600);
    const std::string text = "这是一段很长很长很长很长很长很长很长很长很长很长很长很长的话";
    G::showMsg(text);
    EXPECT_EQ(stage.scene()->children().size(), 1u);
    // The strip is at least 600 wide. A longer text widens it to its own width, cut to whole
    // points, plus 50.
    EXPECT_EQ(strip()->size().width, std::trunc(engine::Text::create(text, 26)->size().width) + 50);
    stage.seconds(1.1);
    EXPECT_EQ(strip()->opacity(), 0);
    EXPECT_EQ(strip()->children()[0]->opacity(), 0);

    const auto list = nodeOf({400, 200}, {100, 100}, {0, 0});
    stage.show(list);
    G::addPromptMsg(list, "暂无好友");
    G::addPromptMsg(list, "暂无邮件!");
    // Unlike a toast, a prompt that is already there stays, and the later one is not shown.
    EXPECT_EQ(list->children().size(), 1u);
    EXPECT_EQ(engine::Driver::textOf(list->children()[0]), "暂无好友");
    EXPECT_EQ(list->children()[0]->position(), (Vec2{300, 200}));
}

TEST(ScreenHelpers, AButtonGrowsUnderTheFinger) {
    Stage stage;
    const auto button = engine::Button::create("kit_btn_red.png");
    button->setPosition(300, 300);
    std::vector<std::pair<TouchCode, float>> seen;
    int releases = 0;
    button->onTouch([&](Widget* sender, TouchCode code) {
        // isTouchEnded() also sets the scale, so it has to run before the scale is noted on the
        // next line.
        releases += G::isTouchEnded(sender, code);
        seen.emplace_back(code, sender->scale());
    });
    stage.show(button);
    stage.tap("300,300");
    stage.drag("300,300", {300, 200});
    // The tap counts as one release. The drag leaves the button and ends as Cancelled, which
    // restores the scale but is no release.
    EXPECT_EQ(releases, 1);
    EXPECT_EQ(seen.front(), (std::pair{TouchCode::Began, 1.2f}));
    EXPECT_EQ(seen.back(), (std::pair{TouchCode::Cancelled, 1.f}));
    EXPECT_FALSE(G::isTouchEnded(nullptr, TouchCode::Ended));

    Node* dot = G::addRedPoitMark(button, {-1, -1});
    // An offset of -1, -1 stands for the upper right corner. A button has one mark at most, so
    // asking again returns the same node whatever the offset.
    EXPECT_EQ(dot->position(), (Vec2{button->size().width, button->size().height}));
    EXPECT_EQ(G::addRedPoitMark(button, {5, 5}), dot);
    G::removeRedPoitMark(button);
    EXPECT_TRUE(button->children().empty());
}
