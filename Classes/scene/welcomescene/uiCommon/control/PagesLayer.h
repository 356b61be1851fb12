#pragma once

#include <string>

#include "uiCommon/control/PageScrollView.h"
#include "uiCommon/control/WidgetPageView.h"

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

/// Pages of cells with dots below.
class PagesLayer : public engine::Layer, public PageScrollViewDelegate {
public:
    /// The background is a picture with borders of 60 points. `cells` isn't held: it outlives the layer.
    static engine::Ref<PagesLayer> create(bool withDots, const Page_Data& data, PagesLayerDelegate* cells,
                                          bool /*unused*/, bool withBackground, int backgroundWidth,
                                          int backgroundHeight, const std::string& background);
    void setTouchEnable(bool enabled);
    /// The window that a cell opened has closed.
    void ModelLayerCloseNotification() { setTouchEnable(true); }

protected:
    bool scrollViewInitPage(engine::Node* page, int index) override;
    void scrollViewClickEx(int page, const engine::Touch& touch) override;
    void scrollViewScrollEnd(int page) override;

private:
    void initBk(int width, int height, const std::string& picture);

    Page_Data data_;
    PagesLayerDelegate* cells_ = nullptr;
    engine::Ref<PageScrollViewEx> view_;
    engine::Ref<PageControl> dots_;  // or none
};
