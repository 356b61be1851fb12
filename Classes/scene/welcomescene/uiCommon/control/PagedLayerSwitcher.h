/*
 * Builds a layer switcher from a list of pages, added in the order given, and lets callers count
 * and fetch them.
 */
#pragma once

#include <initializer_list>

#include "engine/ui/Scroll.h"

/// Holds the pages of a tabbed window and shows one of them.
class PagedLayerSwitcher : public engine::LayerSwitcher {
public:
    static engine::Ref<PagedLayerSwitcher> create(std::initializer_list<engine::Node*> pages) {
        auto switcher = engine::make<PagedLayerSwitcher>();
        for (engine::Node* page : pages) switcher->addLayer(page);
        return switcher;
    }
    // The braces make a list of one, so a single page goes the same way as several.
    static engine::Ref<PagedLayerSwitcher> createWithLayer(engine::Node* page) { return create({page}); }
    int getLayerPages() const { return layerCount(); }
    engine::Node* getLayer(int index) const { return layer(index); }
};
