#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "uiCommon/control/PageScrollView.h"

/// What stands on a page of widgets, in reading order.
struct PageSetting {
    std::vector<engine::Widget*> cells;
    engine::Size pageSize;
    float marginX = 0;  // on the left and on the right
    float marginTop = 0;
    int rows = 1;
    int cols = 1;
};

/// A page with widgets in rows and columns. Stand-in: an empty one.
class WidgetPageView : public engine::Panel {
public:
    static engine::Ref<WidgetPageView> create(const PageSetting&) {
        notBuilt("WidgetPageView::create");
        return engine::make<WidgetPageView>();
    }
};

/// Makes the cells of a `PagesLayer` and hears of taps on them.
class PagesLayerDelegate {
public:
    virtual ~PagesLayerDelegate() = default;
    virtual void cellClicked(engine::Node* /*cell*/, engine::Vec2 /*location*/) {}
    virtual engine::Ref<engine::Node> createCell(int /*index*/) { return nullptr; }
};

/// The measures of a `PagesLayer`: cells stand in rows and columns, their centres from (startX, startY).
struct Page_Data {
    int width = 0;
    int height = 0;
    int cellCount = 0;
    int rows = 1;
    int cols = 1;
    int cellWidth = 0;
    int cellHeight = 0;
    int startX = 0;
    int startY = 0;
    int spaceX = 0;
    int spaceY = 0;
};

/// Pages of cells with dots below. Stand-in: an empty layer.
class PagesLayer : public engine::Layer, public PageScrollViewDelegate {
public:
    static engine::Ref<PagesLayer> create(bool /*withDots*/, const Page_Data&, PagesLayerDelegate*, bool /*unused*/,
                                          bool /*withBackground*/, int /*backgroundWidth*/, int /*backgroundHeight*/,
                                          const std::string& /*background*/) {
        notBuilt("PagesLayer::create");
        return engine::make<PagesLayer>();
    }
    void setTouchEnable(bool) {}
};
