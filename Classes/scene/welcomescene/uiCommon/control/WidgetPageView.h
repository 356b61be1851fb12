#pragma once

#include <vector>

#include "engine/ui/Widget.h"

/// What stands on a page of widgets, in reading order.
struct PageSetting {
    std::vector<engine::Ref<engine::Widget>> cells;
    engine::Size pageSize;
    float marginX = 0;  // on the left and on the right
    float marginTop = 0;
    int rows = 1;
    int cols = 1;
};

/// A page with widgets spread evenly in rows and columns, for the engine's page view. Cells are placed by their
/// centres.
class WidgetPageView : public engine::Panel {
public:
    static engine::Ref<WidgetPageView> create(const PageSetting& setting);

private:
    bool init(const PageSetting& setting);
};

/// Makes the cells of a `PagesLayer` and hears of taps on them.
class PagesLayerDelegate {
public:
    virtual ~PagesLayerDelegate() = default;
    virtual void cellClicked(engine::Node* /*cell*/, engine::Vec2 /*location*/) {}
    virtual engine::Ref<engine::Node> createCell(int /*index*/) { return nullptr; }
};
