#pragma once

#include <vector>

#include "data/TopModule.h"
#include "engine/ui/Table.h"
#include "uiCommon/control/myListView.h"
#include "uiCommon/modelwindow/Screen.h"

/// The rows of one ranking. It can feed a table view as well.
class CTopListView : public engine::Layer, public engine::TableSource, public engine::TableDelegate {
public:
    static engine::Ref<CTopListView> create(engine::Size size) { return built(&CTopListView::init, size); }
    /// Shows the list of that kind; the rows are made once the view is on the screen.
    void setData(const TopModule* rankings, int kind);
    CMyListView* getListView() const { return list_; }

    int cellCount(engine::TableView&) override { return static_cast<int>(rows().size()); }
    engine::Size cellSize(engine::TableView&, int) override { return rowSize_; }
    engine::Ref<engine::Node> cell(engine::TableView& table, int index) override;

protected:
    void onEnter() override;

private:
    bool init(engine::Size size);
    const std::vector<LOAD_TOP::DOWN_DATA>& rows() const;
    /// Drops the rows beyond so many.
    void resetData(int items);
    void initList();

    engine::Ref<CMyListView> list_;
    const TopModule* rankings_ = nullptr;  // the store's
    int kind_ = -1;
    engine::Size rowSize_;
};
