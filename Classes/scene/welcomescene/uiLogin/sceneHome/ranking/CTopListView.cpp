/*
 * Shows the rows of one ranking, taken straight from the store's data without a copy. setData may
 * come before the view is on the screen; the rows are then built by onEnter. Row widgets are
 * reused when the data changes, and the table callbacks offer the same rows through recycled
 * cells.
 */
#include "uiLogin/sceneHome/ranking/CTopListView.h"

#include "uiLogin/sceneHome/ranking/RankItemWidget.h"

namespace {
constexpr int kRowTag = 10;
}

bool CTopListView::init(engine::Size size) {
    setSize(size);
    list_ = CMyListView::create();
    list_->setSize(size);
    addChild(list_);
    return true;
}

void CTopListView::setData(const TopModule* rankings, int kind) {
    rankings_ = rankings;
    kind_ = kind;
    if (isEntered()) initList();
}

void CTopListView::onEnter() {
    Layer::onEnter();
    initList();
}

const std::vector<LOAD_TOP::DOWN_DATA>& CTopListView::rows() const {
    // The result is a reference, so the empty case needs a list that outlives the call.
    static const std::vector<LOAD_TOP::DOWN_DATA> kNone;
    if (!rankings_) return kNone;
    const auto list = std::ranges::find(rankings_->lists, kind_, &TopInfo::kind);
    return list == rankings_->lists.end() ? kNone : list->rows;
}

void CTopListView::resetData(int items) {
    while (list_->count() > items) list_->removeLast();
}

// Refills what is there and adds only what is missing. Going from 5 rows to 3 drops the last two;
// from 5 to 7 makes two new ones, at i = 5 and 6.
void CTopListView::initList() {
    const auto& shown = rows();
    resetData(static_cast<int>(shown.size()));
    for (int i = 0; i < std::ssize(shown); ++i) {
        if (i == list_->count()) {
            const auto row = RankItemWidget::create();
            if (!row) return;
            row->setTag(kRowTag);
            rowSize_ = row->size();
            list_->append(row);
        }
        static_cast<RankItemWidget*>(list_->at(i))->initItem(i + 1, shown[i]);
    }
}

engine::Ref<engine::Node> CTopListView::cell(engine::TableView& table, int index) {
    if (index < 0 || index >= cellCount(table)) return nullptr;
    engine::Ref<engine::Node> cell = table.spareCell();
    if (!cell) {
        const auto row = RankItemWidget::create();
        if (!row) return nullptr;
        row->setAnchor({0, 0});
        // cellSize reports this, so it holds the default size until a row has been made.
        rowSize_ = row->size();
        cell = engine::Node::create();
        cell->addChild(row, 0, kRowTag);
    }
    if (auto* row = dynamic_cast<RankItemWidget*>(cell->child(kRowTag))) row->initItem(index + 1, rows()[index]);
    return cell;
}
