#pragma once

#include "engine/ui/Text.h"

/// A text in one of the system's fonts.
class SystemLabel : public engine::Text {
public:
    static engine::Ref<SystemLabel> createWithSystemFont(const std::string& text, const std::string& font, float size,
                                                         engine::Size area = {},
                                                         engine::AlignX x = engine::AlignX::Left,
                                                         engine::AlignY y = engine::AlignY::Top) {
        auto label = engine::make<SystemLabel>();
        label->setStyle({.font = font, .size = size, .alignX = x, .alignY = y, .area = area});
        label->setText(text);
        return label;
    }

protected:
    engine::Ref<engine::Widget> createClone() const override { return engine::make<SystemLabel>(); }
    void copyTo(engine::Widget& copy) const override { Text::copyTo(copy); }
};
