#pragma once

#include <string>
#include <vector>

#include "engine/ui/Table.h"

/// Mixed into screens with typed input. The layout's own text fields do the typing, so nothing needs to be made here.
class EditBoxCreate : public engine::EditBoxDelegate {
public:
    void createEditBox(const std::vector<engine::TextField*>&, engine::Size = {}, const std::string& = {}) {}
};
