#pragma once

#include <string>

#include "engine/node/Sprite.h"

namespace engine {
class Text;
}

/// A general's portrait in a frame, his name below it, crossed out when he has fallen. No screen shows it so far.
class GeneralWarAvantar : public engine::Sprite {
public:
    /// Null without the frame's picture. The last number makes no difference.
    static engine::Ref<GeneralWarAvantar> create(int generalCode, const std::string& name, int = 0);
    /// Another general; the cross stays as it is.
    void resetAvantar(int generalCode, const std::string& name);
    /// The portrait blinks, then the cross shows.
    void doDead();
    /// Takes the cross away, also one that is still to come.
    void reset();

private:
    void initAvatar(int generalCode, const std::string& name);
    void doVisible() { cross_->setVisible(true); }
    void doShow() { cross_->setVisible(false); }

    engine::Found<engine::NineSlice> portrait_;
    engine::Found<engine::Text> nameLabel_;
    engine::Found<engine::Sprite> cross_;
};
