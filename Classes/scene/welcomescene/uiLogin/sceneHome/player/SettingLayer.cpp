/*
 * Draws the switches for music and effects and wires the buttons of the settings window. The audio
 * service's two flags are the live state: a toggle flips its flag, redraws the switch from it and
 * stores it as "on" or "off". Entering the layer draws both switches again from the flags, and
 * quiet_ keeps that redraw from starting the music a second time.
 */
#include "uiLogin/sceneHome/player/SettingLayer.h"

#include "base/AudioService.h"
#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "data/ConfigUtils.h"
#include "platform/PlatFormSdk.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;
using engine::Text;

namespace {

AudioService* audio() { return AudioService::sharePlayMusic(); }
void store(const char* setting, bool on) { ConfigUtils::shareInstance()->setValue(setting, on ? "on" : "off"); }

}  // namespace

bool SettingLayer::init() {
    if (!loadLayout("Setting.csb")) return false;
    bindSwitch(music_, "ImageView_MusicBG", "ImageView_MusicBtn", &SettingLayer::SwitchMusic);
    bindSwitch(effects_, "ImageView_SoundBG", "ImageView_SoundBtn", &SettingLayer::SwitchEffect);

    find("TextButton_BangDing")->find<Text>("text")->setText("帐号注销");
    const struct {
        const char* name;
        void (SettingLayer::*action)();
    } buttons[] = {
        {"TextButton_Help", &SettingLayer::comingSoon},
        {"TextButton_TuJian", &SettingLayer::comingSoon},
        {"TextButton_About", &SettingLayer::about},
        {"TextButton_BangDing", &SettingLayer::binding},
    };
    for (const auto& [name, action] : buttons) {
        onReleased(name, action);
        TextEffect::caption(find(name)->find<Text>("text"), TextEffect::kBold);
    }

    // quiet_ is still false here, so with music on the next call starts home.mp3 anew. Setting
    // quiet_ any earlier would leave the window silent after this stop.
    audio()->stopMusic();
    SwitchMusicTo(audio()->bMusicOn_);  // from its beginning
    quiet_ = true;
    return true;
}

// Track and knob both take touches and run the same toggle, so a tap on either one works.
void SettingLayer::bindSwitch(Switch& which, const char* track, const char* knob, void (SettingLayer::*toggle)()) {
    which.track = find<ImageView>(track);
    which.knob = find<ImageView>(knob);
    for (const char* name : {track, knob}) {
        find<ImageView>(name)->setTouchEnabled(true);
        onReleased(name, toggle);
    }
}

void SettingLayer::onEnter() {
    UIModelLayer::onEnter();
    SwitchMusicTo(audio()->bMusicOn_);
    SwitchEffectTo(audio()->bEffectOn_);
}

void SettingLayer::draw(const Switch& which, bool on) {
    which.track->setPicture(on ? "v1_gonglue_music_btn_on_1.png" : "v1_gonglue_music_btn_off_1.png");
    which.knob->setPicture(on ? "v1_gonglue_music_btn_on.png" : "v1_gonglue_music_btn_off.png");
    // Off, the music knob stands at 48 and the effects knob at 50; on, both go to 110.
    which.knob->setX(on ? 110 : which.offX);
}

void SettingLayer::SwitchMusic() {
    audio()->bMusicOn_ = !audio()->bMusicOn_;
    // Lifts the hold set by init, or switching the music back on would start nothing.
    quiet_ = false;
    SwitchMusicTo(audio()->bMusicOn_);
}

// Stores the setting on init and onEnter too, where the flag hasn't changed. For effects,
// SwitchEffect does the storing.
void SettingLayer::SwitchMusicTo(bool on) {
    draw(music_, on);
    if (!on) {
        audio()->stopMusic();
    } else if (!quiet_) {
        audio()->playerMusicByType("home.mp3");
    }
    store("is_music_on", on);
}

void SettingLayer::SwitchEffect() {
    audio()->bEffectOn_ = !audio()->bEffectOn_;
    SwitchEffectTo(audio()->bEffectOn_);
    store("is_effect_on", audio()->bEffectOn_);
}

void SettingLayer::SwitchEffectTo(bool on) { draw(effects_, on); }

void SettingLayer::comingSoon() { GlobalFunction::showMsg("敬请期待"); }

void SettingLayer::about() {
    GlobalFunction::showMsg("官方客服:\nQQ群:" + GameSettings::get().chat_group + "\n版本号：V" +
                                ConfigUtils::shareInstance()->getValue("version"),
                            nullptr, 3);
}

void SettingLayer::binding() { PlatFormSdk::getInstance()->showCenter(); }
