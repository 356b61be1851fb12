#pragma once

#include "data/GeneralModule.h"
#include "engine/ui/Widget.h"

/// A general's card in the list beside a formation: frame by his rank, portrait and level. It takes no touches.
class GeneralAvatar : public engine::Widget {
public:
    static constexpr const char* kLayout = "buzhen_wjItem.csb";

    /// The general is a record of the data store. The flag is unused.
    static engine::Ref<GeneralAvatar> create(GeneralModule* general, bool = false);

    GeneralModule* getModule() const { return general_; }
    void showLevel();
    /// Selected: he stands in the formation or is in the player's hand, and his portrait is grey.
    void setSelectMode(bool selected);
    bool GetSelectMode() const { return selected_; }
    /// What he calls when he is put into a formation.
    void embattleSound() const;

private:
    bool initAvatar(GeneralModule* general);

    GeneralModule* general_ = nullptr;
    engine::Found<engine::ImageView> portrait_;
    bool selected_ = false;
};
