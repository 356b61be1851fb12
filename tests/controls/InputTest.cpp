/*
 * Drives four small controls on a stage and checks what they show: a text field with a drawn
 * cursor, a slider, a tab switch and text effects. Input arrives as taps, typed text or raw
 * touches, and frames must pass in between for the controls to react. The expected values are
 * worked out from the sizes and positions that each test sets itself.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "support/Stage.h"
#include "uiCommon/control/CursorTextField.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/control/ThumbSlider.h"

using engine::Button;
using engine::ImageView;
using engine::Layer;
using engine::Ref;
using engine::Text;
using engine::TextField;
using engine::Vec2;

namespace {

/// A letter form: what is typed into the hidden field shows in the other one.
struct Letter : Layer, CursorTextField {
    // Both fields get the same size and place. A tap on the visible text therefore lands on the
    // transparent field, which is added last and carries the name that the test taps.
    Letter() {
        for (const auto& field : {shown, typed}) {
            field->setStyle({.size = 30});
            field->setSize({400, 50});
            field->setPosition(568, 320);
            addChild(field);
        }
        typed->setName("letter");
        typed->setOpacity(0);
        typed->onEvent(this, &Letter::clickText);
        setTextField(shown);
        setTextFieldBack(typed);
    }
    // The cursor is kept up to date from here, before the layer is drawn, so its blinking advances
    // only as frames pass.
    void beforeDraw() override { CursorTextField::visit(); }
    // Member initializers run before the constructor's body, so both fields exist by the time it
    // lays them out.
    Ref<TextField> shown = TextField::create();
    Ref<TextField> typed = TextField::create();
};

}  // namespace

TEST(TypedText, ShowsWithABlinkingCursor) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto letter = engine::make<Letter>();
    stage.show(letter);
    EXPECT_EQ(letter->shown->text(), "");
    stage.tap("letter");
    ASSERT_TRUE(stage.waitUntil([&] { return letter->shown->text() == "|"; }));
    stage.type("你好");
    EXPECT_EQ(letter->shown->text(), "你好") << "at once, without the cursor";
    // Typing hides the cursor for the moment. It is back after 45 frames and gone again 40 frames
    // later.
    stage.frames(45);
    EXPECT_EQ(letter->shown->text(), "你好|");
    stage.shot("letter");
    stage.frames(40);
    EXPECT_EQ(letter->shown->text(), "你好");
    stage.frames(40);
    stage.driver.key(engine::Key::Enter);
    EXPECT_EQ(letter->shown->text(), "你好");
    // Over twice the 45 frames that brought the cursor back earlier, so Enter has ended the
    // blinking and not just hidden the cursor once.
    stage.frames(100);
    EXPECT_EQ(letter->shown->text(), "你好");
}

TEST(Slider, MovesByItsThumbOnly) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto slider = ThumbSlider::create("v1_wujiang_wujiangxiangqing_shuxing_jiadiantiao.png", "empty.png",
                                            "v1_wujiang_erjikuang_btn02_normal.png");
    ASSERT_EQ(slider->size(), (engine::Size{260, 44}));
    slider->setAnchor({0, 0});
    // With its anchor at the lower left the slider covers x 400 to 660 and y 300 to 344. At the
    // value 0.5 its middle is at (530, 322), where the second drag takes hold.
    slider->setPosition(400, 300);
    int released = 0;
    std::vector<float> values;
    slider->onReleased([&](ThumbSlider*) { ++released; });
    stage.show(slider);
    slider->setValue(0.5f);
    // Connected after setValue, so that first change isn't among the recorded values.
    slider->onChanged([&](ThumbSlider* sender) { values.push_back(sender->value()); });
    stage.shot("slider");

    // One finger goes down, moves and lifts, with a frame after each so that the slider sees three
    // separate steps.
    const auto drag = [&](Vec2 from, Vec2 way) {
        engine::Input::instance().touchDown(0, from);
        stage.frames(1);
        engine::Input::instance().touchMove(0, from + way);
        stage.frames(1);
        engine::Input::instance().touchUp(0, from + way);
        stage.frames(1);
    };
    // Starts 90 to the right of the middle. Adding both counts checks in one go that neither
    // callback came.
    drag({620, 322}, {-100, 0});
    EXPECT_EQ(values.size() + static_cast<std::size_t>(released), 0u) << "beside the thumb";
    // 65 of 260 is a quarter, so 0.5 becomes 0.75. The 200 upwards takes the finger far off the
    // slider, and the release must still be told.
    drag({530, 322}, {65, 200});
    ASSERT_GE(values.size(), 2u);
    EXPECT_EQ(values[1], 0.75f);
    EXPECT_EQ(released, 1) << "also off the slider";
    slider->setMaximumAllowedValue(0.8f);
    // Takes hold at 595, where the last drag left the thumb, and pulls past the right end; the
    // maximum has to hold it back.
    drag({400 + 0.75f * 260, 322}, {300, 0});
    EXPECT_LE(slider->value(), 0.8f);

    slider->setMaximumAllowedValue(1);
    // Places count from the slider's left edge. The value reaches its ends 22 inside the edges, at
    // 22 and 238, and stays there for places further out.
    for (const auto& [x, value] : {std::pair{22.0f, 0.0f}, {130, 0.5f}, {238, 1}, {-50, 0}, {900, 1}}) {
        EXPECT_EQ(slider->valueForLocation({x, 0}), value) << x;
    }

    // The range has no width now, so a share of it would be nought divided by nought. Both ways to
    // a value must give 1.
    slider->setMinimumValue(1);  // 1 to 1
    drag({422, 322}, {100, 0});
    EXPECT_EQ(slider->value(), 1);
    EXPECT_EQ(slider->valueForLocation({130, 0}), 1);
}

TEST(Tabs, TheChosenOneStandsOut) {
    Stage stage(engine::Window::Mode::OffScreen);
    TabSwitch tabs;
    std::vector<Ref<Button>> buttons;
    std::vector<Ref<ImageView>> titles;
    for (int i = 0; i < 3; ++i) {
        buttons.push_back(Button::create("v1_tanchu_tab_normal.png"));
        buttons.back()->setPosition(400 + 140.0f * static_cast<float>(i), 300);
        titles.push_back(ImageView::create("v1_chengjiu_meiri_normal.png"));
        titles.back()->setPosition(75, 28);
        buttons.back()->addChild(titles.back());
        stage.show(buttons.back());
    }
    // Three buttons but only two titles: the third tab has to work without a title of its own.
    tabs.initTabBtn({buttons[0], buttons[1], buttons[2]}, {titles[0], titles[1]}, "v1_tanchu_tab_normal.png",
                    "v1_tanchu_tab_press.png");
    const std::string off = "v1_chengjiu_meiri_normal.png", on = "v1_chengjiu_meiri_press.png";
    tabs.initTabName({off, off}, {on, on});
    // Collects the frame pointers of the titles, so two looks are equal only if the same pictures
    // are shown.
    const auto look = [&] {
        std::vector<engine::SpriteFrame*> frames;
        for (const auto& title : titles) frames.push_back(title->frame());
        return frames;
    };
    const auto none = look();
    tabs.switchTab(1);
    stage.frames(1);
    stage.shot("tabs");
    const auto second = look();
    EXPECT_EQ(buttons[1]->z(), 1);
    EXPECT_NE(second[1], none[1]);
    // The nearest numbers on either side of the tabs 0 to 2. They are ignored and the second tab
    // stays chosen.
    for (const int outside : {-1, 3}) {
        tabs.switchTab(outside);
        EXPECT_EQ(look(), second);
        EXPECT_EQ(buttons[1]->z(), 1);
    }
    // The tab chosen before has to drop back to 0, or two buttons would stand in front.
    tabs.switchTab(2);
    EXPECT_EQ(buttons[1]->z(), 0);
    EXPECT_EQ(buttons[2]->z(), 1);
}

TEST(TextEffects, ALabelTakesTheTextsPlace) {
    Stage stage;
    const auto text = Text::create("银币", 24);
    text->setAlignment(engine::AlignX::Right);
    text->setArea({200, 40});
    stage.show(text);
    const Text* label = TextEffect::createLabel(text, {255, 0, 0}, "zhunyuan.ttf", {1, -1}, 2);
    EXPECT_EQ(text->opacity(), 0);
    EXPECT_EQ(label->opacity(), 255);
    // Right alignment in an area of 200 x 40 puts the label at the right edge, 200, and half the
    // height, 20. The shift of (1, -1) makes that (201, 19).
    EXPECT_EQ(label->position(), (Vec2{201, 19}));
    EXPECT_EQ(engine::Driver::textOf(label), "银币");

    const engine::TextStyle before = text->style();
    // A shadow without a shift leaves the whole style alone, even though another font is named.
    TextEffect::enableShadowText(text, "other.ttf", {}, {0, 0});
    EXPECT_EQ(text->style(), before);
    TextEffect::textAddStroke(text, {}, "zhunyuan.ttf", 2.9f);
    // The width is cut to a whole number, not rounded: 2.9 gives 2.
    EXPECT_EQ(text->style().outlineWidth, 2);
}
