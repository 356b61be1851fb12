#pragma once

#include <string>

#include "engine/node/Layer.h"

/// A reward on a badge, with its signed count and a caption below. No screen shows it so far.
class RewardSprite : public engine::Layer {
public:
    static engine::Ref<RewardSprite> create(const std::string& itemImage, const std::string& caption, int count);

private:
    void init(const std::string& itemImage, const std::string& caption, int count);
};
