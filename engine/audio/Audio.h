#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// Plays one music track and any number of effects. Missing files play nothing.
class Audio {
public:
    static Audio& instance();

    /// Replaces the track and starts at its beginning.
    void playMusic(std::string_view file, bool loop);
    void stopMusic();
    void pauseMusic();
    /// Only what was paused.
    void resumeMusic();
    bool isMusicPlaying() const;
    /// 0 to 1, kept for later tracks.
    void setMusicVolume(float volume);
    float musicVolume() const;

    /// Gives the effect's id, -1 when nothing plays. Any pitch is accepted; one that can't be played is silent.
    int playEffect(std::string_view file, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
    void stopEffect(int id);
    void stopAllEffects();
    /// Effects started later play normally. They may take the place of a paused one, which is gone then.
    void pauseAllEffects();
    void resumeEffect(int id);
    void setEffectsVolume(float volume);

    /// Hears every sound that is asked for; tests record with it.
    struct Played {
        std::string file;
        bool music;
        bool loop;
        float pitch;
    };
    void setRecorder(std::function<void(const Played&)> recorder);
    /// Closes the device; for shut-down.
    void stop();
};

}  // namespace engine
