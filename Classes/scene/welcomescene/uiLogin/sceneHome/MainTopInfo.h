#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "game/NotBuilt.h"

/// The bar with level, silver, gold, stamina and orders. Stand-in: an empty layer.
class MainTopInfo : public engine::Layer {
public:
    static engine::Ref<MainTopInfo> create() { return engine::make<MainTopInfo>(); }
    void readJson(const std::string& /*layout*/) { notBuilt("MainTopInfo::readJson"); }
    /// Leaves only what the street needs.
    void hideButtn() {}
};
