#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "tool/XmlUtils.h"

class MyRichText;

/// One part of a rich text.
struct RICH_TEXT_CONTENT {
    std::string name;  // its node gets this name
    bool is_return = false;
    std::int8_t type = 1;  // 1 text, 2 image
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;
    std::string image;
    std::string text;
    std::string font_name;
    int font_size = 20;
};

struct RICH_TEXT_INFO {
    float vertical_space = 0;  // between lines
    float return_space = 0;    // height of a line break
    float max_width = 100;
    float max_height = 100;
    std::vector<RICH_TEXT_CONTENT> vectorContent;
};

/// Coloured texts with pictures, by key ("richTextCfg.xml"), and the notices of the server.
class RichTextCfgUtils : public XmlUtils {
public:
    RichTextCfgUtils() { _initConfig(); }
    static RichTextCfgUtils* getInstance();
    /// Null for a key that the table lacks.
    const RICH_TEXT_INFO* getRichText(const std::string& key) const { return findKey(mapRichText_, key); }
    /// With a width but no height it gets the size from the table.
    engine::Ref<MyRichText> createRichTextByCfg(const std::string& key, engine::Size size);
    /// From the server's markup: <n><t c="FF0000">red</t><t>white</t></n>. Null when it can't be read.
    engine::Ref<MyRichText> createRichTextByXml(const std::string& xml);
    /// The size of the last text made from markup, all in one line.
    engine::Size getRichTextRenderSize() const { return richTextRenderSize_; }
    /// "FF8000", "0xFF8000" or with the opacity behind it.
    static bool parseRGB(const std::string& text, std::uint8_t& r, std::uint8_t& g, std::uint8_t& b, std::uint8_t& a);

private:
    bool _initConfig();

    std::map<std::string, RICH_TEXT_INFO> mapRichText_;
    engine::Size richTextRenderSize_;
};
