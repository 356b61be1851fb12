/*
 * Builds MyRichText controls from two sources. Texts from "richTextCfg.xml" are read once into
 * `mapRichText_` by the constructor, and createRichTextByCfg turns their parts into elements on
 * each call. Markup given as a string is parsed and built in one go by createRichTextByXml, which
 * also adds up the size that getRichTextRenderSize returns. Both ways get their colours through
 * parseRGB.
 */
#include "tool/RichTextCfgUtils.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "uiCommon/control/MyRichText.h"
#include "uiLogin/NoticeLayer.h"

namespace {

constexpr const char* kFont = "zhunyuan.ttf";
constexpr float kNoticeFontSize = 24;

RICH_TEXT_CONTENT readPart(XmlRow row) {
    RICH_TEXT_CONTENT part;
    part.name = row.text("name");
    part.is_return = row.flag("is_return");
    part.type = static_cast<std::int8_t>(row.number("type"));
    // The result can be ignored: without a valid colour the part becomes opaque black, not the
    // white of the struct's defaults.
    RichTextCfgUtils::parseRGB(row.text("color"), part.r, part.g, part.b, part.a);
    part.image = row.child("image").text();
    // A part without this child, such as an image, keeps the default font size and an empty text.
    if (const XmlRow text = row.child("text")) {
        part.font_size = text.number("font_size");
        part.font_name = text.text("font_name");
        part.text = text.text();
    }
    // Falls back when no font is named and also when the named file isn't there.
    if (part.font_name.empty() || !engine::Files::instance().exists(part.font_name)) part.font_name = kFont;
    return part;
}

// Gives null for a type other than 1 or 2; the caller then leaves the element out.
engine::Ref<engine::RichElement> elementOf(const RICH_TEXT_CONTENT& part, int tag) {
    const engine::Color color{part.r, part.g, part.b, part.a};
    switch (part.type) {
        case 1:
            return engine::RichElement::ofText(tag, color, part.text, part.font_name,
                                               static_cast<float>(part.font_size));
        case 2:
            return engine::RichElement::ofImage(tag, color, part.image);
    }
    engine::expect(false, "RichTextCfgUtils::createRichTextByCfg", "not support rich_text type !");
    return nullptr;
}

}  // namespace

RichTextCfgUtils* RichTextCfgUtils::getInstance() { return shared<RichTextCfgUtils>(); }

bool RichTextCfgUtils::_initConfig() {
    return readRows("richTextCfg.xml", [this](XmlRow row) {
        RICH_TEXT_INFO info{.vertical_space = row.decimal("vertical_space"),
                            .return_space = row.decimal("return_space"),
                            .max_width = row.decimal("max_width"),
                            .max_height = row.decimal("max_height")};
        for (XmlRow part : row) info.vectorContent.push_back(readPart(part));
        // The row's element name is the key, so it must be unique: a second row of that name is
        // dropped.
        mapRichText_.emplace(row.name(), std::move(info));
    });
}

bool RichTextCfgUtils::parseRGB(const std::string& text, std::uint8_t& r, std::uint8_t& g, std::uint8_t& b,
                                std::uint8_t& a) {
    // Set before the checks, so the outputs are opaque black on each failure, and parts that the
    // text lacks keep these values.
    r = g = b = 0;
    a = 255;
    if (!engine::expect(!text.empty(), "RichTextCfgUtils::parseRGB", "strRGB is empty!")) return false;
    if (!engine::expect(text.size() % 2 == 0, "RichTextCfgUtils::parseRGB", "strRGB size is error!")) return false;
    // Skips the prefix. "0xFF8000" is read from 2 as FF, 80 and 00, giving 255, 128 and 0; then
    // `at` is 8, the end of the text, and the opacity stays 255.
    std::size_t at = text.starts_with("0x") ? 2 : 0;
    for (std::uint8_t* part : {&r, &g, &b, &a}) {
        if (at >= text.size()) break;
        *part = static_cast<std::uint8_t>(std::strtol(text.substr(at, 2).c_str(), nullptr, 16));
        engine::log("%d", *part);
        at += 2;
    }
    return true;
}

engine::Ref<MyRichText> RichTextCfgUtils::createRichTextByCfg(const std::string& key, engine::Size size) {
    const RICH_TEXT_INFO* info = getRichText(key);
    if (!info) {
        engine::log("Vorin-not find rich text info by key %s", key.c_str());
        return nullptr;
    }
    auto rich = MyRichText::create();
    // False only for a width without a height: {300, 0} takes the table's size, while {300, 200}
    // and {0, 0} are passed on as they are.
    const bool sized = size.width == 0 || size.height != 0;
    rich->setSize(sized ? size : engine::Size{info->max_width, info->max_height});
    rich->setLineSpacing(info->vertical_space);
    int tag = 0;
    for (const RICH_TEXT_CONTENT& part : info->vectorContent) {
        if (const auto element = elementOf(part, tag)) {
            rich->pushBackElement(element);
            // Counts only the elements that were made, so the tags run on without gaps when a part
            // is left out.
            ++tag;
        }
        // Stands outside the check above, so a part whose element is missing still breaks the
        // line.
        if (part.is_return) rich->pushBackReturn(info->return_space, -1);
    }
    return rich;
}

engine::Ref<MyRichText> RichTextCfgUtils::createRichTextByXml(const std::string& xml) {
    engine::log("%s", xml.c_str());
    if (!parseXml(xml)) {
        engine::log("createRichTextByXml parse error!");
        return nullptr;
    }
    auto rich = MyRichText::create();
    rich->setSize(NoticeLayer::getInstance()->getTargetRect().size());
    // Starts the sum afresh for this text. Markup that can't be parsed returns earlier and leaves
    // the size of the text before.
    richTextRenderSize_ = {};
    for (XmlRow run : root()) {
        engine::Color color;
        // A run without "c" keeps the default colour; calling parseRGB with an empty text would
        // make it black.
        if (run.has("c")) parseRGB(run.text("c"), color.r, color.g, color.b, color.a);
        const auto element = engine::RichElement::ofText(-1, color, run.text(), kFont, kNoticeFontSize);
        rich->pushBackElement(element);
        const engine::Size size = engine::Text::measure(element->text, element->style);
        // Widths add up as if the runs stood side by side, whatever width the control has.
        richTextRenderSize_.width += size.width;
        richTextRenderSize_.height += size.height;
    }
    deleDocXml();
    return rich;
}
