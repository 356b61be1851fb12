#pragma once

#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"

namespace engine {

// What windows offer to a table that makes cells only for the rows in view, and to an input box of the system. Nothing
// in the engine drives these yet.

class TableView {
public:
    virtual ~TableView() = default;
    /// A cell that has scrolled out of view, to be filled again; null when a new one is needed.
    virtual Ref<Node> spareCell() = 0;
};

class TableSource {
public:
    virtual ~TableSource() = default;
    virtual int cellCount(TableView& table) = 0;
    virtual Size cellSize(TableView& table, int index) = 0;
    virtual Ref<Node> cell(TableView& table, int index) = 0;
};

class TableDelegate : public ScrollDelegate {
public:
    virtual void cellTouched(TableView& /*table*/, Node* /*cell*/) {}
};

class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(TextField* /*box*/) {}
    virtual void editBoxEditingDidEnd(TextField* /*box*/) {}
    virtual void editBoxTextChanged(TextField* /*box*/, const std::string& /*text*/) {}
    virtual void editBoxReturn(TextField* /*box*/) {}
};

}  // namespace engine
