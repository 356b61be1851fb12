/*
 * Passes sound requests on to the engine's audio device after checking the player's switches and
 * whether the file exists. The one instance is made on first use, takes over both switches, sets
 * both volumes and goes away when the director shuts down. Starting a sound and resuming music ask
 * the switches; stopping and pausing don't, so music can still be silenced once its switch is off.
 */
#include "base/AudioService.h"

#include <memory>

#include "data/ConfigUtils.h"
#include "engine/audio/Audio.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"

using engine::Audio;

namespace {

std::unique_ptr<AudioService> instance;

// A setting without an entry counts as on; with one, the value must be exactly "on".
bool isOn(const char* setting) {
    const ConfigSt* config = ConfigUtils::shareInstance()->getConfig(setting);
    return !config || config->value == "on";
}

bool exists(const char* file) { return engine::Files::instance().exists(file); }

}  // namespace

AudioService* AudioService::sharePlayMusic() {
    if (!instance) {
        instance.reset(new AudioService);
        // Destroys the service at shutdown instead of leaving it to static destruction, since its
        // destructor still calls the audio device.
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance.get();
}

AudioService::AudioService() : bMusicOn_(isOn("is_music_on")), bEffectOn_(isOn("is_effect_on")) {
    setVolume(fMusicVolume_);
    setEffectVolume(fEffectVolume_);
}

AudioService::~AudioService() { Audio::instance().stop(); }

void AudioService::setVolume(float volume) {
    fMusicVolume_ = volume;
    Audio::instance().setMusicVolume(volume);
}

void AudioService::setEffectVolume(float volume) {
    fEffectVolume_ = volume;
    Audio::instance().setEffectsVolume(volume);
}

void AudioService::playerMusicByType(const char* file) {
    if (!bMusicOn_ || !exists(file)) return;
    // The volume field is public, so a value written straight to it reaches the device here, with
    // the next track.
    Audio::instance().setMusicVolume(fMusicVolume_);
    Audio::instance().playMusic(file, true);
}

void AudioService::stopMusic() { Audio::instance().stopMusic(); }
void AudioService::pauseMusic() { Audio::instance().pauseMusic(); }
void AudioService::resumeMusic() {
    if (bMusicOn_) Audio::instance().resumeMusic();
}

void AudioService::playEffectByType(const char* file, bool loop) {
    if (bEffectOn_ && exists(file)) Audio::instance().playEffect(file, loop);
}

void AudioService::playEffectBySpeed(const char* file, float unitTime) {
    // The test for more than 0 also guards the division: 0.25 plays at rate 4.
    if (bEffectOn_ && unitTime > 0 && exists(file)) Audio::instance().playEffect(file, false, 1 / unitTime);
}

void AudioService::stopEffect() { Audio::instance().stopAllEffects(); }
void AudioService::stopEffect(unsigned int id) { Audio::instance().stopEffect(static_cast<int>(id)); }
void AudioService::rewindEffect(unsigned int id) { Audio::instance().resumeEffect(static_cast<int>(id)); }
