#pragma once

#include <string>

#include "engine/ui/Text.h"
#include "net/Message.h"
#include "uiCommon/control/EditBoxCreate.h"
#include "uiLogin/LoginProgress.h"

/// What a figure brings with it.
struct PROF_INFO {
    int second = 0;  // as the request wants it: 4 soldier, 1 merchant
    std::string name;
    int first = 0;  // 1 soldier, 2 merchant
    std::string description;
};

/// How many characters a name has; -1 when one of them can't be in a name. Letters, digits and Chinese can.
int check_utf8_chinese(const char* bytes, int length);

/// Where a new player chooses a figure and a name. Once the server has made the role, the loading bar shows here.
class RoleSelectionLayer : public LoginProgress, public EditBoxCreate {
public:
    static engine::Ref<engine::Scene> scene();
    static engine::Ref<RoleSelectionLayer> create();

    // For text fields that report their events: the screen makes room for the keyboard.
    void clickTextName(engine::TextField* field, engine::FieldEvent event);
    void clickPushDownText();
    void clickReleaseText();
    void changeInputCharEvent();
    static bool includeValiedChar(const std::string& text);
    static bool checkNameLength(const std::string&) { return true; }

private:
    bool init();
    void clickRole(engine::Widget* sender, engine::TouchCode code);
    void clickBuildName(engine::Widget* sender, engine::TouchCode code);
    void clickCreateRole(engine::Widget* sender, engine::TouchCode code);
    void revCreateGameRole(engine::Node*, const FullMessage& reply);
    /// Why the name can't be taken, or null.
    static const char* faultOf(std::string name);
    void showProgress();

    int chosen_ = 1;  // 1 soldier, 2 merchant
    PROF_INFO profession_;
    engine::WeakRef<engine::TextField> name_;
};
