#pragma once

#include <cmath>
#include <string>

#include "engine/ui/Text.h"

/// Outlines and shadows for the texts of a layout; a missing text is skipped.
class TextEffect {
public:
    static constexpr const char* kMedium = "STHeitiSC-Medium";
    static constexpr const char* kLight = "STHeitiSC-Light";
    static constexpr const char* kBold = "Helvetica-Bold";

    /// The look of most captions: a white shadow below the letters.
    static void caption(engine::Text* text, const std::string& font = kMedium) {
        enableShadowText(text, font, {255, 255, 255}, {0, -2});
    }
    /// The width is cut to whole points.
    static void textAddStroke(engine::Text* text, engine::Color outline, const std::string& font, float width) {
        if (!text) return;
        text->setFont(font);
        text->setOutline(outline, std::trunc(width));
    }
    /// An offset of (0, 0) changes nothing at all. The last argument is unused.
    static void enableShadowText(engine::Text* text, const std::string& font, engine::Color shadow, engine::Vec2 offset,
                                 int = 0) {
        if (!text || offset == engine::Vec2{}) return;
        text->setFont(font);
        text->setShadow(shadow, offset);
    }
    static void enableOutlineShadowText(engine::Text* text, engine::Color outline, const std::string& font, float width,
                                        bool hasShadow, engine::Color shadow, engine::Vec2 offset, int = 0) {
        textAddStroke(text, outline, font, width);
        if (hasShadow) enableShadowText(text, font, shadow, offset);
    }
    /// A new label, coloured and in another font, in place of what the text shows; a child of it, moved by the offset.
    static engine::Text* createLabel(engine::Text* text, engine::Color color, const std::string& font,
                                     engine::Vec2 offset, int z) {
        if (!text) return nullptr;
        const engine::AlignX align = text->style().alignX;
        const float side = align == engine::AlignX::Right ? 1 : align == engine::AlignX::Center ? 0.5f : 0;
        auto label = engine::Text::create(text->text(), text->fontSize(), font);
        label->setAlignment(align, text->style().alignY);
        label->setColor(color);
        label->setAnchor({side, 0.5f});
        label->setPosition(engine::Vec2{side * text->size().width, text->size().height / 2} + offset);
        text->setOpacity(0);
        text->addChild(label, z);
        return label;
    }
};
