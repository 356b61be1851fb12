/*
 * Hands small XML tables to the text helpers and compares what comes out: split name parts,
 * replaced words, evaluated formulas, parsed colours and laid-out rich text. A Tables object is
 * set up at the start of a test, before the helper that reads from it is built or asked. Calls
 * that must fail are checked through their return value, through wasLogged(), or through the count
 * that takeMistakes() gives at the end. The rich text tests then go on from the elements to the
 * nodes of each line, which exist only after formatText().
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "support/Mistakes.h"
#include "support/Table.h"
#include "tool/FormulaCfgUtils.h"
#include "tool/RichTextCfgUtils.h"
#include "tool/RoleNameUtils.h"
#include "tool/SensitiveWordCfgUtils.h"
#include "uiCommon/control/MyRichText.h"

// The first three elements supply the three groups in order, and the fourth one, with its two
// parts, adds to none of them. A trailing comma leaves an empty last part, so '赵,钱,' counts 3,
// while an empty attribute gives no part at all and counts 0.
TEST(RoleNames, ThreeGroupsOfParts) {
    Tables tables{{"role_nameCfg.xml", "<t><a name='赵,钱,'/><b name=''/><c name='x'/><d name='y,z'/></t>"}};
    const RoleNameUtils names;
    EXPECT_EQ(names.getRoleXingSize(), 3);
    EXPECT_EQ(names.getRoleXing(1), "钱");
    EXPECT_EQ(names.getRoleShiSize(), 0);
    EXPECT_EQ(names.getRoleMingSize(), 1);
    // The indexes -1 and 1 both lie outside a group of one. Joining the two answers checks in one
    // go that each is empty.
    EXPECT_EQ(names.getRoleMing(-1) + names.getRoleMing(1), "");

    // The helpers below are built after this table is set up and so see it. Groups whose element
    // is absent have size 0.
    Tables one{{"role_nameCfg.xml", "<t><a name='x'/></t>"}};
    EXPECT_EQ(RoleNameUtils().getRoleXingSize(), 1);
    EXPECT_EQ(RoleNameUtils().getRoleMingSize(), 0);
}

TEST(SensitiveWords, AreReplacedWhereverTheyStand) {
    // 'ab' and 'abc' begin alike, and "abcd" must become "*cd", so 'ab' is the one replaced. The
    // element without a value must match nothing, or "harmless" would not come back unchanged.
    Tables tables{{"badword.xml", "<t><w value='ab'/><w value='abc'/><w value='XY'/><w value='坏人'/><w/></t>"}};
    const SensitiveWordCfgUtils words;
    // Some replacements contain a listed word themselves: "ab" becomes "aab" and "abab" becomes
    // "XYXYXYXY". Text just put in must therefore not be searched again, or the replacing would
    // never end. The last row holds only the first half of 坏人 and stays.
    const struct {
        std::string text, replacement, result;
    } cases[] = {
        {"abcd", "*", "*cd"},
        {"zzXYzz", "*", "zz*zz"},
        {"zzXY", "*", "zz*"},
        {"aXYbXY", "*", "a*b*"},
        {"XYab", "", "ab"},
        {"你坏人们", "*", "你*们"},
        {"ab", "aab", "aab"},
        {"harmless", "*", "harmless"},
        {"abab", "XYXY", "XYXYXYXY"},
        {"", "*", ""},
        {"坏", "*", "坏"},
    };
    for (const auto& [text, replacement, result] : cases) {
        std::string changed = text;
        // The return value tells whether something was replaced. Comparing text with result works
        // as the expected answer because no row replaces a word by itself.
        EXPECT_EQ(words.checkSensitiveWord(changed, replacement), text != result) << text;
        EXPECT_EQ(changed, result);
    }
    // This is the state of "aXYbXY" after its first replacement and before its second, so the log
    // shows the steps and not just the final text.
    EXPECT_TRUE(tables.wasLogged("a*bXY"));
}

TEST(Formulas, WhatTheyComeTo) {
    // Powers group from the left, (2^3)^2 = 64, and a leading minus binds tighter than a power,
    // (-2)^2 = 4. Values are given to names in the order they appear: attack*2+level with 10 and 3
    // is 23. A formula that can't be worked out, divides by zero or has more names than values
    // comes to -1, which can't be told from a true result of -1.
    const struct {
        const char* formula;
        std::vector<float> values;
        float result;
    } cases[] = {
        {"2+3*4", {}, 14},
        {"(2+3)*4", {}, 20},
        {"2^3^2", {}, 64},
        {"10-4-3", {}, 3},
        {"-2^2", {}, 4},
        {"+5", {}, -5},
        {"2--3", {}, 5},
        {"2*-3", {}, -6},
        {"1/3*3", {}, 0.999999f},
        {"attack*2+level", {10, 3}, 23},
        {"a b*2", {-3}, -6},
        {"=5", {7}, 105},  // "?*15"
        {"7/0", {}, -1},
        {"(2+3", {}, -1},
        {"2+3)", {}, -1},
        {"5+", {}, -1},
        {"", {}, -1},
        {"a+b", {1}, -1},
    };
    std::string table = "<t><r id='1' title='t'>";
    for (const auto& row : cases) table += std::string("<f formula='") + row.formula + "'/>";
    // The second entry with id 1 is empty and must not displace the first, or the formulas below
    // would not be found. Entry 2 exists without formulas, and entry 3 does not exist.
    Tables tables{{"Formula.xml", (table + "</r><r id='1'/><r id='2'/></t>").c_str()}};
    const FormulaCfgUtils formulas;
    // The counter i is the place of the formula within entry 1, so the rows must be written to the
    // table in the order they are checked.
    for (int i = 0; const auto& [formula, values, result] : cases) {
        EXPECT_FLOAT_EQ(formulas.convert(1, i++, values), result) << formula;
    }
    EXPECT_EQ(formulas.convert(2, 0, 1), -1);
    EXPECT_TRUE(tables.wasLogged("FormulaCfgUtils::convert (index 0 > max_size 0)"));
    EXPECT_EQ(formulas.convert(3, 0, 1), -1);

    // Each call gets a new operator stack and a new output, so nothing left over from one
    // expression reaches the next.
    const auto polish = [](const std::string& expression) {
        std::stack<char> operators;
        std::string out;
        FormulaCfgUtils::ChangeToPolish(&operators, &out, expression);
        return out;
    };
    // Each number is marked with @ and operators follow their operands. A sign is written as !
    // right behind its number, which is why it takes effect before the power in the next check.
    EXPECT_EQ(polish("(2+3)*4"), "@2@3+@4*");
    EXPECT_EQ(polish("-2^2"), "@2!@2^");
    // % yields the whole part of the quotient and not a remainder: 7.9 / 2.5 = 3.16 comes to 3,
    // and -7 / 2 = -3.5 comes to -3, cut towards zero.
    EXPECT_EQ(FormulaCfgUtils::convertPolish(polish("7.9%2.5")), 3);
    EXPECT_EQ(FormulaCfgUtils::convertPolish(polish("-7%2")), -3);
    EXPECT_EQ(FormulaCfgUtils::convertPolish(polish("7%0")), -1);
    EXPECT_EQ(takeMistakes(), 1);
}

TEST(RichTexts, Colours) {
    Tables tables;
    // Digits are read in pairs, with or without 0x. Missing colour parts are 0 and a missing alpha
    // is 255, a pair that isn't hexadecimal counts as 0, and pairs after the fourth are ignored.
    // An odd number of digits or an empty text is refused.
    const struct {
        const char* text;
        bool read;
        std::vector<int> parts;
    } cases[] = {
        {"FF8000", true, {255, 128, 0, 255}}, {"0xFF800080", true, {255, 128, 0, 128}},
        {"FF", true, {255, 0, 0, 255}},       {"ZZ", true, {0, 0, 0, 255}},
        {"0x0102030405", true, {1, 2, 3, 4}}, {"ABC", false, {0, 0, 0, 255}},
        {"0xABC", false, {0, 0, 0, 255}},     {"", false, {0, 0, 0, 255}},
    };
    for (const auto& [text, read, parts] : cases) {
        // These are left unset on purpose of the check below: parseRGB() has to fill all four even
        // when it returns false, and then gives opaque black.
        std::uint8_t r, g, b, a;
        EXPECT_EQ(RichTextCfgUtils::parseRGB(text, r, g, b, a), read) << text;
        EXPECT_EQ((std::vector<int>{r, g, b, a}), parts) << text;
    }
    EXPECT_EQ(takeMistakes(), 3);
}

TEST(RichTexts, ANoticeFromTheServer) {
    Tables tables;
    RichTextCfgUtils texts;
    // An element without a colour is white, escaped brackets are decoded, and the empty element
    // still counts as the third.
    const auto notice = texts.createRichTextByXml("<n><t c=\"FF0000\">恭喜 </t><t>&lt;赵云&gt;</t><t/></n>");
    ASSERT_TRUE(notice);
    ASSERT_EQ(notice->count(), 3);
    EXPECT_EQ(notice->getElement(0)->color, engine::Color(255, 0, 0));
    EXPECT_EQ(notice->getElement(0)->text, "恭喜 ");
    EXPECT_EQ(notice->getElement(1)->color, engine::Color(255, 255, 255));
    EXPECT_EQ(notice->getElement(1)->text, "<赵云>");
    // The size belongs to the text made last. Setting exactly this width must keep everything on
    // one line, so a rounding down here would show as a second line.
    const engine::Size size = texts.getRichTextRenderSize();
    notice->setSize(size);
    notice->formatText();
    EXPECT_EQ(notice->getElementRender().size(), 1u);  // exactly wide enough

    // The t element is not closed, so nothing is built. Its %s and %n would act as directives if
    // the message were itself used as a printf format.
    EXPECT_EQ(texts.createRichTextByXml("<n><t>%s%n</n>"), nullptr);
    EXPECT_EQ(texts.createRichTextByXml(""), nullptr);
    EXPECT_TRUE(tables.wasLogged("createRichTextByXml parse error!"));
    // Failed attempts leave the size of the last good text as it was.
    EXPECT_EQ(texts.getRichTextRenderSize(), size);
}

TEST(RichTexts, PartsOfAnEntry) {
    // The part of type 3 yields no element, and is_return adds a break behind its part. The
    // second, empty help must not displace the first.
    Tables tables{
        {"richTextCfg.xml",
         "<t><help max_width='300' max_height='200' return_space='10'>"
         "<p name='a' type='1' color='FF0000' is_return='1'><text font_size='20' font_name='no.ttf'>一</text></p>"
         "<p name='x' type='3' color='FFFFFF'/>"
         "<p name='b' type='1' color='00FF0080'><text font_size='20'>二</text></p></help><help/></t>"}};
    RichTextCfgUtils texts;
    EXPECT_EQ(texts.createRichTextByCfg("none", {}), nullptr);
    EXPECT_TRUE(tables.wasLogged("Vorin-not find rich text info by key none"));
    EXPECT_EQ(texts.createRichTextByCfg("help", {0, 0})->size(), engine::Size(0, 0));
    // With a height of 0 the table's max_width and max_height are taken in place of both sides,
    // whereas a size of 0 by 0 above stays as it is.
    EXPECT_EQ(texts.createRichTextByCfg("help", {400, 0})->size(), engine::Size(300, 200));
    const auto help = texts.createRichTextByCfg("help", {400, 300});
    EXPECT_EQ(help->size(), engine::Size(400, 300));
    ASSERT_EQ(help->count(), 3);  // two texts and a line break
    // The table asks for no.ttf, and the element ends up with this font in its place.
    EXPECT_EQ(help->getElement(0)->style.font, "zhunyuan.ttf");
    EXPECT_EQ(help->getElement(2)->tag, 1);
    EXPECT_EQ(help->getElement(2)->color.a, 128);

    help->formatText();
    const auto& lines = help->getElementRender();
    // The break is a line of its own, as wide as the text and return_space high. formatText()
    // replaces the height of 300 by the sum of the lines: two text lines plus 10.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[1][0]->size(), engine::Size(400, 10));
    EXPECT_EQ(help->size().height, lines[0][0]->size().height * 2 + 10);
    EXPECT_EQ(takeMistakes(), 3);
}

TEST(RichTexts, ElementsByPlaceAndNodesByName) {
    Tables tables;
    const RICH_TEXT_INFO* info = RichTextCfgUtils::getInstance()->getRichText("arenaHelp");
    // The names of the first two entries are compared further down, so the test must stop here if
    // they are absent.
    ASSERT_TRUE(info && info->vectorContent.size() >= 2);
    const auto text = [](const char* line) { return engine::RichElement::ofText(0, {}, line, "", 20); };
    const auto rich = MyRichText::create();
    rich->setSize({400, 0});
    const auto twice = text("二");
    // The same element is put in twice on purpose: the order becomes 一, 二, 二. Looking it up gives
    // the later place, 2, and removing it below takes out both.
    rich->pushBackElement(twice);
    rich->insertElement(text("一"), 0);
    rich->pushBackElement(twice);
    EXPECT_EQ(rich->getElementIndex(twice), 2);
    // With three elements, -1 and 4 are no places to insert at or remove from, and both calls must
    // leave the list alone.
    for (int outside : {-1, 4}) {
        rich->insertElement(text("x"), outside);
        rich->removeElement(outside);
    }
    EXPECT_EQ(rich->count(), 3);
    rich->removeElement(twice);
    EXPECT_EQ(rich->getElementIndex(twice), -1);
    EXPECT_EQ(rich->getElement(1), nullptr);

    rich->pushBackReturn(10, -1);
    rich->pushBackElement(text("三"));
    rich->formatText("arenaHelp");
    const auto& lines = rich->getElementRender();
    ASSERT_EQ(lines.size(), 3u);
    // Names are handed out from the last line upwards. The break between the texts gets none and
    // uses none up, so the first line receives the second name.
    EXPECT_EQ(lines[2][0]->name(), info->vectorContent[0].name);  // from the end
    EXPECT_EQ(lines[1][0]->name(), "");
    EXPECT_EQ(lines[0][0]->name(), info->vectorContent[1].name);

    rich->clearElement();
    rich->pushBackSpace(200, -1);
    rich->setPositionByAnchor({10, 20}, {0, 1});
    EXPECT_EQ(rich->position(), engine::Vec2(210, 20));
}

TEST(RichTexts, ALongTextScrollsFromItsFirstLineToTheLast) {
    Tables tables;
    // Forty lines are far higher than the view of 400 and have to scroll, while two fit into it
    // with room to spare.
    for (int lines : {40, 2}) {
        const auto view = engine::ScrollView::create();
        view->setSize({300, 400});
        const auto rich = MyRichText::create();
        rich->updatePositionInScrollView();  // has none yet
        rich->setScrollTarget(view);
        for (int i = 0; i < lines; ++i) {
            rich->pushBackElement(engine::RichElement::ofText(i, {}, "兵力充足", "", 30));
            rich->pushBackReturn(5, -1);
        }
        view->addItem(rich);
        rich->updatePositionInScrollView();
        tables.show(view);
        // Goes through world coordinates, so the answer holds wherever the view has scrolled the
        // node to.
        const auto top = [&](const engine::Node* node) {
            return view->toLocal(node->toWorld({0, node->size().height})).y;
        };
        if (lines == 2) {
            EXPECT_FLOAT_EQ(top(rich), 200 + rich->size().height / 2);  // short ones stand in the middle
            break;
        }
        // The top of the first line meets the top edge of the view, at 400. With the inner
        // position at zero the view is at its other end, where the bottom of the text meets 0.
        EXPECT_FLOAT_EQ(top(rich->getElementRender().front()[0]), 400);
        view->setInnerPosition({});
        EXPECT_FLOAT_EQ(view->toLocal(rich->toWorld({0, 0})).y, 0);
    }
}
