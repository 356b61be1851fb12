#include "uiCommon/control/WidgetPageView.h"

#include <algorithm>

#include "uiCommon/modelwindow/Screen.h"

engine::Ref<WidgetPageView> WidgetPageView::create(const PageSetting& setting) {
    return built(&WidgetPageView::init, setting);
}

bool WidgetPageView::init(const PageSetting& setting) {
    setSize(setting.pageSize);
    if (setting.cells.empty() || !setting.cells.front()) return true;
    const engine::Size first = setting.cells.front()->size();
    const int rows = std::max(setting.rows, 1);
    const int cols = std::max(setting.cols, 1);
    const auto gap = [](float room, float cell, int count) {
        return count > 1 ? (room - cell * static_cast<float>(count)) / static_cast<float>(count - 1) : 0;
    };
    const float columnGap = gap(setting.pageSize.width - 2 * setting.marginX, first.width, cols);
    const float rowGap = gap(setting.pageSize.height - setting.marginTop, first.height, rows);

    const int count = std::min(static_cast<int>(setting.cells.size()), rows * cols);
    for (int i = 0; i < count; ++i) {
        engine::Widget* cell = setting.cells[static_cast<std::size_t>(i)];
        if (!cell) continue;
        const engine::Size s = cell->size();
        const auto column = static_cast<float>(i % cols);
        const auto row = static_cast<float>(i / cols);
        cell->setPosition(setting.marginX + column * (columnGap + s.width) + s.width / 2,
                          setting.pageSize.height - setting.marginTop - s.height / 2 - (rowGap + s.height) * row);
        addChild(cell);
    }
    return true;
}
