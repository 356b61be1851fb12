/*
 * Checks a list that packs its items into groups, which are rows in a vertical list and columns in
 * a horizontal one. A helper builds a window with cards, callbacks, a scroll bar and two hints,
 * and the first test taps and drags in it. The others build bare lists and compare positions,
 * counts and bar sizes with numbers worked out by hand. Positions have their origin at the lower
 * left, so the top of the content is at the high end.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"
#include "support/Mistakes.h"
#include "support/Stage.h"
#include "uiCommon/control/myListView.h"

using engine::Button;
using engine::Direction;
using engine::ImageView;
using engine::Node;
using engine::Panel;
using engine::Ref;
using engine::Size;
using engine::Text;
using engine::TouchCode;
using engine::Vec2;
using engine::Widget;

namespace {

// The button bears the name by which tests tap a card and look up its number, so names must differ
// within a list. The caption is added after the button and is drawn over it.
Ref<Widget> card(int number, Size size = {150, 120}) {
    auto card = Panel::create();
    card->setSize(size);
    card->setBackground("kit_row.png", {20, 20, 40, 40});
    auto button = Button::create("kit_btn_small_gold.png", "kit_btn_small_gold_d.png");
    button->setName("card" + std::to_string(number));
    button->setPosition(size.width / 2, size.height / 2);
    card->addChild(button);
    auto text = Text::create("第" + std::to_string(number) + "张", 22);
    text->setAnchor({0.5f, 0.5f});
    text->setPosition(size.width / 2, size.height / 2);
    card->addChild(text);
    return card;
}

/// Rows of four cards with a bar and two hints.
struct Cards {
    // The callbacks below capture this, so a Cards object must stay where it was built and outlive
    // the touches on its list.
    explicit Cards(Stage& stage, int count = 40) {
        window->setSize({700, 420});
        window->setPosition(200, 100);
        window->setBackground("kit_panel.png", {40, 40, 80, 80});
        list->setSize({630, 360});
        list->setPosition(45, 30);
        list->setItemModel(card(0));
        list->MySetItemMargin(8, 6);
        // Works out the cards in a row from the list's width, the model and the margin, so these
        // come first. Four cards take 4 * 150 + 3 * 8 = 624 of the 630; a fifth doesn't fit.
        list->autoMaxNumInListGroup();
        window->addChild(list);
        for (int i = 0; i < count; ++i) {
            list->MyPushBackCustonItem(card(i));
            list->addItemButtonCallBack(i, "card" + std::to_string(i), [this](Widget*, TouchCode code) {
                // Adds one where the comparison holds: a tap raises both counters, a drag only the
                // one for touches that began.
                pressed += code == TouchCode::Ended;
                began += code == TouchCode::Began;
            });
        }
        list->addMyListEventListener([this](Widget* sender, int event) {
            EXPECT_EQ(event, 1);
            heard = sender->name();
        });
        // Comes after the list has its parent, since a list without one gets no bar.
        GlobalFunction::addScrollBar(list);
        for (const auto& [hint, y] : {std::pair{up, 400.0f}, {down, 20.0f}}) {
            hint->setPosition(350, y);
            // Both hints use the same left arrow; the height decides which way it is turned.
            hint->setRotation(y > 100 ? 90 : -90);
            window->addChild(hint, 5);
        }
        list->setTransitionImage(up, down);
        stage.show(window);
    }
    // The list is the window's first child and the bar's track the second, as the hints are added
    // later. Another child added before the bar would break this.
    Node* track() const { return window->children()[1]; }

    Ref<Panel> window = Panel::create();
    Ref<CMyListView> list = CMyListView::create();
    Ref<ImageView> up = ImageView::create("kit_arrow_left.png");
    Ref<ImageView> down = ImageView::create("kit_arrow_left.png");
    int began = 0;
    int pressed = 0;
    std::string heard;
};

}  // namespace

TEST(GroupedList, FortyCardsScrollAndTellWhichOneWasPressed) {
    Stage stage(engine::Window::Mode::OffScreen);
    Cards cards(stage);
    // count() tells the rows, 40 / 4 = 10, while MyGetItemsNum() tells the cards.
    ASSERT_EQ(cards.list->count(), 10);
    ASSERT_EQ(cards.list->MyGetItemsNum(), 40);
    stage.shot("list-top");
    Node* track = cards.track();
    EXPECT_EQ(track->opacity(), 0);

    stage.tap("card5");
    EXPECT_EQ(cards.heard, "card5");
    EXPECT_EQ(cards.list->getSelectIndex(), 5);
    // With four in a row, card 5 is in row 5 / 4 = 1 and column 5 % 4 = 1, both counted from 0.
    EXPECT_EQ(cards.list->getSelectRow(), 1);
    EXPECT_EQ(cards.list->getSelectCol(), 1);
    EXPECT_EQ(cards.list->getSelectWidget("card5"), cards.list->MyGetItem(5)->find<Button>("card5"));

    stage.drag("card5", {0, 150});
    // The tap and the drag both began on the button, but only the tap ended there as a press.
    EXPECT_EQ(cards.began, 2);
    EXPECT_EQ(cards.pressed, 1) << "a drag presses nothing";
    stage.seconds(0.2);
    stage.shot("list-dragged");
    EXPECT_GT(track->opacity(), 200);
    EXPECT_GT(cards.up->opacity(), 200);
    EXPECT_EQ(cards.down->opacity(), 0);
    // The first child of the track is the bar. Its top edge was level with the track's top and
    // must be below it now.
    const float y = track->children()[0]->position().y;
    EXPECT_LT(y + track->children()[0]->size().height, track->size().height) << "it left the top with the content";

    stage.seconds(1.5);
    EXPECT_EQ(track->opacity(), 0);
    EXPECT_EQ(cards.up->opacity(), 0);

    stage.drag("card13", {0, -40});
    EXPECT_GT(track->opacity() + cards.down->opacity(), 0);
    // The bar or the hint is still showing at this moment. The Ref in cards keeps the window
    // alive, and when it is shown again nothing may be left half faded.
    cards.window->remove();  // closed at once
    stage.show(cards.window);
    EXPECT_EQ(track->opacity() + cards.down->opacity(), 0);

    // An inner position of nought brings the lower end of the content into view, and with it the
    // last row, cards 36 to 39.
    cards.list->setInnerPosition({});
    stage.tap("card39");
    EXPECT_EQ(cards.list->getSelectIndex(), 39);
    stage.drag("card37", {0, -60});
    EXPECT_GT(cards.down->opacity(), 0);
}

TEST(GroupedList, ItemsStandInTheirGroups) {
    Stage stage;
    const auto list = CMyListView::create();
    list->setSize({608, 400});
    list->setItemModel(card(0, {120, 80}));
    list->MySetItemMargin(2, 6);
    // Five cards fit exactly: 5 * 120 + 4 * 2 = 608. With a margin behind the fifth it would be
    // 610 and only four would fit.
    list->autoMaxNumInListGroup();
    for (int i = 0; i < 7; ++i) list->MyPushBackDefaultItem();
    EXPECT_EQ(list->count(), 2) << "the fifth needs no margin behind it";
    // Item 6 is the second in the second row, one card and one margin from the left: 120 + 2.
    EXPECT_EQ(list->MyGetItem(6)->position(), (Vec2{122, 0}));
    EXPECT_EQ(list->spacing(), 2);
    // Places 7 and 9 would be in the second row, which has room for 5 to 9 but holds only two; 10
    // would be in a row that doesn't exist.
    for (const int outside : {-1, -5, 7, 9, 10}) EXPECT_EQ(list->MyGetItem(outside), nullptr) << outside;
    Widget* third = list->MyGetItem(2);
    list->MyRemoveItem(1);
    EXPECT_EQ(list->MyGetItemsNum(), 6);
    // Two cards and two margins, 2 * (120 + 2), as before the removal: the gap at item 1 isn't
    // closed.
    EXPECT_EQ(third->position().x, 244) << "the others keep their places";

    const auto across = CMyListView::create();
    across->setSize({400, 200});
    across->setDirection(Direction::Horizontal);
    across->setMaxNumInListGroup(2);
    for (int i = 0; i < 3; ++i) across->MyPushBackCustonItem(card(i, {100, 90}));
    EXPECT_EQ(across->count(), 2);
    // In a horizontal list a group is a column, so the second card stands one card height, 90,
    // from the first.
    EXPECT_EQ(across->MyGetItem(1)->position(), (Vec2{0, 90}));

    // A model without a width can't tell how many fit.
    list->setItemModel(card(0, {0, 80}));
    // Without a margin, the room that one card takes is nought as well, and nothing can be divided
    // by it.
    list->MySetItemMargin(0);
    list->autoMaxNumInListGroup();
    EXPECT_EQ(takeMistakes(), 1);
    // In groups of five, item 5 is at place 0 of group 1. That the two agree shows the failed
    // count left the old one in force.
    EXPECT_EQ(list->MyGetItem(5), list->MyGetItem(0, 1)) << "still five";
}

TEST(GroupedList, TheBarIsAsLongAsWhatIsSeen) {
    Stage stage;
    const struct {
        int rows;
        float length, y;
    } cases[] = {{0, 390, 0}, {4, 390, 0}, {10, 156, 234}};
    for (const auto& [rows, length, y] : cases) {
        const auto list = CMyListView::create();
        list->setSize({200, 400});
        list->setPosition(300, 50);
        for (int i = 0; i < rows; ++i) list->MyPushBackCustonItem(card(i, {200, 100}));
        const auto bar = Node::create();
        const auto track = Node::create();
        bar->setSize({16, 64});
        track->setPosition(280, 50);
        list->setScrollBar(SCROLL_BAR_LEFT, bar, track, true, true);
        EXPECT_EQ(bar->parent(), nullptr) << "a list without a parent has no bar";
        stage.show(list);
        list->setScrollBar(SCROLL_BAR_LEFT, bar, track, true, true);
        // Moves to the top: ten rows need 400 - 1000 = -600. The frames after it let the short
        // scroll finish.
        list->scrollTo({0, 400 - list->innerSize().height}, 0.1f);
        stage.frames(10);
        EXPECT_EQ(track->size(), (Size{16, 390})) << rows;
        EXPECT_EQ(bar->size(), (Size{16, length})) << rows;
        EXPECT_EQ(bar->position(), (Vec2{0, y})) << rows;
        EXPECT_EQ(track->isVisible(), rows > 4) << rows;
        list->setScrollBar(SCROLL_BAR_LEFT, bar, track, true, true);
        EXPECT_EQ(track->parent(), stage.scene()) << "attached again";
        list->remove();
        // The track hangs on the scene and not on the list, so it has to be removed separately
        // before the next case.
        track->remove();
    }
}

TEST(GroupedList, ABarWithoutATrackStandsBesideTheList) {
    Stage stage;
    // Stands for a bar without a parent. No case expects a bar at this place, so the two can't be
    // confused.
    constexpr Vec2 kNowhere{-1, -1};
    const struct {
        Direction direction;
        ScrollBarDir dir;
        Vec2 place, afterAQuarter;
    } cases[] = {
        {Direction::Vertical, SCROLL_BAR_LEFT, {-16, 0}, {-16, 75}},
        {Direction::Vertical, SCROLL_BAR_RIGHT, {200, 0}, {200, 75}},
        {Direction::Vertical, SCROLL_BAR_UP, kNowhere, kNowhere},
        {Direction::Horizontal, SCROLL_BAR_UP, {0, 8}, {25, 8}},
        {Direction::Horizontal, SCROLL_BAR_DOWN, {0, -16}, {25, -16}},
        {Direction::Horizontal, SCROLL_BAR_LEFT, kNowhere, kNowhere},
    };
    for (const auto& [direction, dir, place, afterAQuarter] : cases) {
        const auto list = CMyListView::create();
        list->setSize({200, 200});
        list->setDirection(direction);
        for (int i = 0; i < 4; ++i) list->MyPushBackCustonItem(card(i, {100, 100}));
        stage.show(list);
        const auto bar = Node::create();
        bar->setSize({16, 8});
        list->setScrollBar(dir, bar, nullptr, true, true);
        EXPECT_EQ(bar->parent() ? bar->position() : kNowhere, place) << dir;
        // Four cards make 400, of which 200 are seen, so the content can move by 200 and a quarter
        // is 50. The bar moves by half as much as the content: -150 puts it at 75, -50 at 25.
        list->scrollTo(direction == Direction::Vertical ? Vec2{0, -150} : Vec2{-50, 0}, 0.1f);
        stage.frames(10);
        EXPECT_EQ(bar->parent() ? bar->position() : kNowhere, afterAQuarter) << dir;
        list->remove();
    }
}
