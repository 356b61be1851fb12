/*
 * Checks how Text breaks, measures, aligns and decorates its lines, and how a TextField answers
 * taps and keys. Line breaking needs sizes alone and runs on a plain Stage; alignment, outline and
 * shadow are read from pixels, as shifts or growth against a first plain picture. The text field
 * gets its touches and keys through Input, and a listener collects its events, which are read
 * after one more frame.
 */
#include "engine_render/Canvas.h"

using namespace engine;

TEST(Text, BreaksWhereReadersExpectIt) {
    Stage stage;  // without graphics: sizes are right all the same
    struct Case {
        const char* text;
        float width;
        int lines;
        float widest;
    };
    // Latin widths depend on the font, so they are measured. The Chinese characters are 20 wide at
    // the default size.
    const float letter = Text::measure("a", {}).width, blank = Text::measure(" ", {}).width;
    // Width 0 sets no limit. With 60, three of four characters of 20 fit and the fourth starts a
    // second line. A line break at the end opens another, empty line, while an empty text has
    // none.
    const Case cases[] = {
        {"", 0, 0, 0},
        {"滚滚长江", 0, 1, 80},
        {"滚滚长江", 60, 2, 60},
        {"滚滚长江", 5, 4, 20},  // at least one a line
        {"一\r\n二\n三\r四", 0, 4, 20},
        {"一\n", 0, 2, 20},
        {"一\xEF\xB8\x8F二", 0, 1, 40},          // a variation selector draws nothing
        {"一\xE4\xBA", 0, 1, 20},                // nor does a character that was cut
        {"aaa aaa", 5 * letter, 2, 3 * letter},  // words stay whole
        {"aaaaaaa", 5 * letter, 2, 5 * letter},  // unless they don't fit a line
        {"aaa", 0, 1, 3 * letter},
        {"aaa ", 0, 1, 3 * letter + blank},  // runs of rich text add up
        {"江aaa", 20 + 2 * letter, 2, 3 * letter},
    };
    const float line = Text::measure("江", {}).height;
    for (const Case& one : cases) {
        const Ref<Text> text = Text::create(one.text);
        text->setArea({one.width, 0});
        EXPECT_EQ(text->lineCount(), one.lines) << one.text;
        // A text with an area is as wide as the area, so `widest` is compared only in the cases of
        // width 0.
        EXPECT_EQ(text->size(), (Size{one.width > 0 ? one.width : one.widest, line * static_cast<float>(one.lines)}))
            << one.text;
    }
}

TEST(Text, StandsWhereItsAlignmentSays) {
    Canvas canvas;
    const Ref<Text> text = Text::create("■");
    text->setAnchor({0, 0});
    // The fractions are deliberate: drawn there unrounded, the square would have blurred edges.
    text->setPosition(100.4f, 100.3f);
    canvas.scene()->addChild(text);
    canvas.look();
    const Rect plain = canvas.inked();
    EXPECT_EQ(canvas.at(plain.midX(), plain.midY()), kWhite) << "stands on whole pixels";
    text->setArea({200, 100});
    // The room left in the area above a single line.
    const float high = 100 - text->measure("■", {}).height;
    for (const auto& [x, y, shift] : {std::tuple{AlignX::Left, AlignY::Top, Vec2{0, high}},
                                      {AlignX::Right, AlignY::Bottom, Vec2{180, 0}},
                                      {AlignX::Center, AlignY::Center, Vec2{90, high / 2}}}) {
        text->setAlignment(x, y);
        canvas.look();
        // The square is 20 wide, so right alignment moves it by 200 - 20 = 180 and centring by
        // half of that. Comparing with the picture without an area cancels the gap between the
        // line box and the ink.
        EXPECT_EQ(canvas.inked().origin(), plain.origin() + shift);
    }
}

TEST(Text, OutlineAndShadowSurviveAChangeOfFontAndAreReplaced) {
    Canvas canvas;
    const Ref<Text> text = Text::create("一", 40);
    text->setPosition(300, 300);
    canvas.scene()->addChild(text);
    canvas.look();
    const Rect plain = canvas.inked();
    // The fraction is dropped: 2.9 draws an outline of 2, which adds 4 to the width. The height
    // grows by 4 as well, and by 20 for the shadow below.
    text->setOutline(kRed, 2.9f);
    text->setShadow(kBlue, {0, -20});
    text->setFont("STHeitiSC-Medium");
    canvas.look();
    const Rect dressed = canvas.inked();
    EXPECT_NEAR(dressed.width, plain.width + 4, 1);
    EXPECT_NEAR(dressed.height, plain.height + 24, 1);
    EXPECT_EQ(canvas.at(plain.midX(), plain.midY()), kWhite);
    EXPECT_EQ(canvas.at(plain.midX(), plain.midY() - 20), kBlue);
    // A negative width keeps the one set before, here 2, whereas 0 below takes the outline away.
    text->setOutline(kGreen, -2);  // the colour alone
    EXPECT_EQ(text->style().outlineWidth, 2);
    text->setOutline(kGreen, 0);
    text->setShadow(kBlue, {0, -10});
    canvas.look();
    // Only the new shadow adds to the height; an old one left in place would make it 20.
    EXPECT_NEAR(canvas.inked().height, plain.height + 10, 1);
}

namespace {

// Keeps events as plain numbers, so what the test expects depends on the order of the values in
// FieldEvent.
struct Listener : Object {
    std::vector<int> events;
    std::string rewrite;  // what the handler turns an insertion into
    void hear(TextField* field, FieldEvent event) {
        events.push_back(static_cast<int>(event));
        // Text set by code raises no event, so the handler doesn't call itself again.
        if (event == FieldEvent::Inserted && !rewrite.empty()) field->setText(rewrite);
    }
};

}  // namespace

TEST(TextField, APlayerTypesIntoIt) {
    Stage stage;
    const Ref<Listener> listener = make<Listener>();
    const Ref<TextField> field = TextField::create("名字");
    field->setName("field");
    field->setSize({200, 40});
    field->setPosition(300, 300);
    field->setOpacity(0);  // a field may be an invisible place to tap
    field->setMaxLength(3);
    field->onEvent(listener.get(), &Listener::hear);
    stage.show(field);
    using Events = std::vector<int>;
    // Runs a frame before reading, then hands the events over and leaves the list empty, so each
    // check sees only what is new.
    const auto heard = [&] {
        stage.frames(1);
        return std::exchange(listener->events, {});
    };
    Input& input = Input::instance();
    const auto tap = [&](Vec2 at) {
        input.touchDown(0, at);
        input.touchUp(0, at);
    };

    field->setText("abcd");
    EXPECT_EQ(heard(), Events{}) << "text set by code is silent";
    tap({300, 300});
    EXPECT_EQ(heard(), (Events{4, 0}));
    // The line break is dropped, and the two characters arrive as one insertion.
    input.typed("吕布\n");
    EXPECT_EQ(heard(), Events{2});
    EXPECT_EQ(field->text(), "abcd吕布") << "the limit has its own switch";
    field->setMaxLengthEnabled(true);
    field->setText("张");
    // One character is there and the limit is three, so two of these get in. The limit counts
    // characters, not bytes.
    input.typed("飞翼德");
    input.typed("!");
    EXPECT_EQ(heard(), Events{2}) << "nothing fits any more";
    EXPECT_EQ(field->text(), "张飞翼");
    input.keyReleased(Key::Backspace);
    EXPECT_EQ(heard(), Events{3});
    listener->rewrite = "赵云";
    // The handler replaces the text during the insertion, and its text has to be the one that
    // stays.
    input.typed("a");
    EXPECT_EQ(heard(), Events{2});
    EXPECT_EQ(field->text(), "赵云");
    tap({900, 100});
    EXPECT_EQ(heard(), (Events{1, 5}));
    // The tap outside has closed the field, so typing reaches it no longer.
    input.typed("x");
    EXPECT_EQ(heard(), Events{});

    tap({300, 300});
    heard();
    input.keyReleased(Key::Enter);
    EXPECT_EQ(heard(), (Events{1, 5}));
    field->openInput();
    heard();
    field->remove();
    EXPECT_EQ(heard(), (Events{1, 5})) << "leaving the scene ends it";
    // Outside a scene, setting the focus must not open the input.
    field->setFocused(true);
    EXPECT_FALSE(field->isOpen());
}
