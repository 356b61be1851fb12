#pragma once

/// The gate through which the game plays sound: it knows the player's two switches and the volumes. Files go by name;
/// a missing one plays nothing.
class AudioService {
public:
    /// Reads the switches from the settings on the first call only.
    static AudioService* sharePlayMusic();
    ~AudioService();

    void setVolume(float volume);
    void setEffectVolume(float volume);

    /// Starts a track that goes round.
    void playerMusicByType(const char* file);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();

    void playEffectByType(const char* file, bool loop = false);
    /// As fast as the battle runs: 0.5 s for a step is double speed. A skipped battle (0) is silent.
    void playEffectBySpeed(const char* file, float unitTime);
    void stopEffect();
    void stopEffect(unsigned int id);
    /// Goes on with a paused effect.
    void rewindEffect(unsigned int id);

    // The settings window flips these and stores them.
    bool bMusicOn_ = true;
    bool bEffectOn_ = true;
    float fMusicVolume_ = 0.3f;
    float fEffectVolume_ = 1;

private:
    AudioService();
};
