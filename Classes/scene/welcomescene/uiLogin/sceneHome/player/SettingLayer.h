#pragma once

#include "engine/ui/Widget.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The settings: switches for music and effects, help, gallery, the about text, and the channel's user centre.
class SettingLayer : public UIModelLayer {
public:
    static engine::Ref<SettingLayer> create() { return built(&SettingLayer::init); }

protected:
    void onEnter() override;

private:
    struct Switch {
        engine::Found<engine::ImageView> track;
        engine::Found<engine::ImageView> knob;
        float offX;  // of the knob
    };

    bool init();
    void bindSwitch(Switch& which, const char* track, const char* knob, void (SettingLayer::*toggle)());
    static void draw(const Switch& which, bool on);
    void SwitchMusic();
    void SwitchEffect();
    void SwitchMusicTo(bool on);
    void SwitchEffectTo(bool on);
    void comingSoon();
    void about();
    void binding();

    Switch music_{{}, {}, 48};
    Switch effects_{{}, {}, 50};
    bool quiet_ = false;  // the music runs already: drawing the switch doesn't start it again
};
