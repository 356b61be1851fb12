/*
 * Plays one music track and many short effects through OpenAL, from sound files decoded by
 * libsndfile. The play calls first tell the recorder, if one is set, then go to a single player
 * that holds the device, the track, the effects and a cache of decoded ones. Effects are decoded
 * whole before they sound, while music is decoded in pieces that a feeder thread keeps queued,
 * under a mutex shared with the callers. The first sound that needs the device opens it.
 */
#include "engine/audio/Audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <condition_variable>
#include <cstdint>
#include <list>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/base/Log.h"
#include "engine/io/Files.h"

namespace engine {
namespace {

constexpr std::size_t kMaxEffects = 48;                // at once; further ones are not heard
constexpr std::size_t kMaxEffectSamples = 16'000'000;  // three minutes of stereo
constexpr std::size_t kKeptSamples = 2'000'000;        // decoded effects kept for the next time
// At 44,100 frames a second the four hold one second of music, which is how late the feeder may
// come before the track runs dry.
constexpr int kMusicBuffers = 4;
constexpr int kMusicFrames = 11025;  // a quarter of a second each

/// False when a sound file says itself that its end is missing; decoders would play what is there.
bool isWhole(const std::vector<std::uint8_t>& data) {
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    const auto bigEndian = [&](std::size_t at) {
        return std::size_t{data[at]} << 24 | data[at + 1] << 16 | data[at + 2] << 8 | data[at + 3];
    };
    if (text.starts_with("RIFF") && data.size() > 8) {
        // RIFF counts what follows its first 8 bytes, lowest byte first: a file of 1,044 bytes
        // says 1,036 and passes, while a copy cut to 1,000 fails.
        const std::size_t length = data[4] | data[5] << 8 | data[6] << 16 | std::size_t{data[7]} << 24;
        return length + 8 <= data.size();
    }
    if (text.starts_with("OggS")) {  // the last page is marked as such, and complete
        const std::size_t page = text.rfind("OggS");
        if (page + 27 > data.size() || !(data[page + 5] & 4)) return false;
        // Byte 26 of the page counts the table entries after the header, and each entry is the
        // length of a piece of content. With entries of 255 and 10 the table ends at 29 and the
        // page at 294. The table must lie within the data before the loop reads it; `last` keeps
        // its end while `end` grows.
        std::size_t end = page + 27 + data[page + 26];
        if (end > data.size()) return false;
        for (std::size_t i = page + 27, last = end; i < last; ++i) end += data[i];
        return end <= data.size();
    }
    const std::string_view head = text.substr(0, 4096);  // an MPEG stream may give its length in its first frame
    const std::size_t info = std::min(head.find("Info"), head.find("Xing"));
    if (info == std::string_view::npos || info + 16 > data.size()) return true;
    const std::size_t flags = bigEndian(info + 4);
    // Flag 2 says that a byte count is given. It lies 8 bytes after the tag's start, or 12 when
    // flag 1 puts a frame count before it, hence the 16 bytes asked for above.
    return !(flags & 2) || bigEndian(info + (flags & 1 ? 12 : 8)) <= data.size();
}

/// An encoded sound in memory, decoded piece by piece. What it is shows its content, not its name.
class Decoder {
public:
    static std::unique_ptr<Decoder> open(std::string_view file) {
        auto decoder = std::make_unique<Decoder>();
        if (!Files::instance().read(file, decoder->data_)) return nullptr;
        // libsndfile hands the decoder's address to these callbacks each time, so the decoder must
        // stay where it is: it lives on the heap and can't be copied.
        SF_VIRTUAL_IO io{length, seek, read, write, tell};
        if (isWhole(decoder->data_)) decoder->sound_ = sf_open_virtual(&io, SFM_READ, &decoder->info_, decoder.get());
        const SF_INFO& info = decoder->info_;
        if (!decoder->sound_ || info.channels < 1 || info.channels > 2 || info.samplerate < 1000 ||
            info.samplerate > 192000) {
            log("Audio: \"%.*s\" is broken or no sound", static_cast<int>(file.size()), file.data());
            return nullptr;
        }
        return decoder;
    }
    Decoder() = default;
    Decoder(const Decoder&) = delete;
    Decoder& operator=(const Decoder&) = delete;
    ~Decoder() {
        if (sound_) sf_close(sound_);
    }

    ALenum format() const { return info_.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16; }
    int rate() const { return info_.samplerate; }
    int channels() const { return info_.channels; }
    /// Appends up to `frames` and gives how many there were.
    int decode(std::vector<std::int16_t>& samples, int frames) {
        // Room is made for the full request and cut back to what came: 11025 stereo frames need
        // 22050 samples, and if 4000 frames are left, 8000 stay. An error counts as no frames,
        // like the end.
        const std::size_t before = samples.size();
        samples.resize(before + static_cast<std::size_t>(frames) * info_.channels);
        const auto got = std::max<sf_count_t>(0, sf_readf_short(sound_, samples.data() + before, frames));
        samples.resize(before + got * info_.channels);
        return static_cast<int>(got);
    }
    bool rewind() { return sf_seek(sound_, 0, SEEK_SET) == 0; }

private:
    static Decoder& self(void* user) { return *static_cast<Decoder*>(user); }
    static sf_count_t length(void* user) { return static_cast<sf_count_t>(self(user).data_.size()); }
    static sf_count_t seek(sf_count_t offset, int whence, void* user) {
        Decoder& d = self(user);
        // Targets out of range are clamped, which keeps `position_` between 0 and the length;
        // `read` relies on this for its pointer and count.
        const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? d.position_ : length(user);
        return d.position_ = std::clamp<sf_count_t>(base + offset, 0, length(user));
    }
    static sf_count_t read(void* to, sf_count_t count, void* user) {
        Decoder& d = self(user);
        count = std::clamp<sf_count_t>(count, 0, length(user) - d.position_);
        std::copy_n(d.data_.data() + d.position_, count, static_cast<std::uint8_t*>(to));
        d.position_ += count;
        return count;
    }
    static sf_count_t write(const void*, sf_count_t, void*) { return 0; }
    static sf_count_t tell(void* user) { return self(user).position_; }

    std::vector<std::uint8_t> data_;
    sf_count_t position_ = 0;
    SNDFILE* sound_ = nullptr;
    SF_INFO info_{};
};

/// The device with everything that sounds. Without a device it keeps the same books in silence.
class Player {
public:
    static Player& instance() {
        static Player player;
        return player;
    }
    ~Player() { close(); }

    void playMusic(std::string_view file, bool loop) {
        // Opened before the lock is taken, so that reading the file doesn't hold up the feeder.
        // The old track ends even when the new one can't be opened.
        auto decoder = Decoder::open(file);
        std::lock_guard lock(mutex_);
        dropMusic();
        if (!decoder) return;
        music_ = std::move(decoder);
        musicLoops_ = loop;
        musicPaused_ = false;
        // Without a device the track stays in `music_`, so `isMusicPlaying`, pausing and resuming
        // still answer as if it sounded.
        if (!open()) return;
        alGenSources(1, &musicSource_);
        alGenBuffers(kMusicBuffers, musicBuffers_.data());
        alSourcei(musicSource_, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(musicSource_, AL_GAIN, musicVolume_);
        int queued = 0;
        for (const ALuint buffer : musicBuffers_) {
            if (!fill(buffer)) break;
            alSourceQueueBuffers(musicSource_, 1, &buffer);
            ++queued;
        }
        if (queued == 0) {
            log("Audio: \"%.*s\" is empty or broken", static_cast<int>(file.size()), file.data());
            return dropMusic();
        }
        alSourcePlay(musicSource_);
        if (!feeder_.joinable()) feeder_ = std::thread([this] { feed(); });
    }
    void stopMusic() {
        std::lock_guard lock(mutex_);
        dropMusic();
    }
    void pauseMusic() {
        std::lock_guard lock(mutex_);
        if (!music_) return;
        musicPaused_ = true;
        if (musicSource_) alSourcePause(musicSource_);
    }
    void resumeMusic() {
        std::lock_guard lock(mutex_);
        if (!music_ || !musicPaused_) return;
        musicPaused_ = false;
        if (musicSource_) alSourcePlay(musicSource_);
    }
    bool isMusicPlaying() {
        std::lock_guard lock(mutex_);
        return music_ && !musicPaused_;
    }
    void setMusicVolume(float volume) {
        std::lock_guard lock(mutex_);
        musicVolume_ = volume;
        if (musicSource_) alSourcef(musicSource_, AL_GAIN, volume);
    }
    float musicVolume() const { return musicVolume_; }

    int playEffect(std::string_view file, bool loop, float pitch, float pan, float gain) {
        if (!(pitch > 0) || !std::isfinite(pitch)) return -1;
        std::lock_guard lock(mutex_);
        const ALuint buffer = effectBuffer(file);
        if (!buffer) return -1;
        // An ended effect keeps its source and buffer until the next effect is played and clears
        // it away here. Looping ones don't stop by themselves.
        effects_.remove_if([](const Effect& effect) {
            ALint state = 0;
            alGetSourcei(effect.source, AL_SOURCE_STATE, &state);
            if (state == AL_STOPPED) alDeleteSources(1, &effect.source);
            return state == AL_STOPPED;
        });
        if (effects_.size() >= kMaxEffects) {
            // Nobody may ever go on with a paused one; the oldest makes room.
            const auto paused = std::ranges::find(effects_, AL_PAUSED, &Player::stateOf);
            // New effects go to the back of the list, so the first paused one is the oldest. If
            // none is paused, the new effect is refused.
            if (paused == effects_.end()) return -1;
            alDeleteSources(1, &paused->source);
            effects_.erase(paused);
        }
        Effect effect{++lastId_, 0, std::clamp(std::isfinite(gain) ? gain : 1.0f, 0.0f, 1.0f)};
        alGenSources(1, &effect.source);
        if (alGetError() != AL_NO_ERROR) return -1;
        alSourcei(effect.source, AL_BUFFER, static_cast<ALint>(buffer));
        alSourcei(effect.source, AL_LOOPING, loop);
        alSourcei(effect.source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(effect.source, AL_PITCH, std::clamp(pitch, 0.05f, 16.0f));
        alSourcef(effect.source, AL_GAIN, effect.gain * effectsVolume_);
        if (pan != 0 && std::isfinite(pan)) {
            // The point lies on the unit circle before the listener, so its distance is 1 at any
            // pan. A pan of 0.6 gives x = 0.6 and z = -sqrt(1 - 0.36) = -0.8.
            const float x = std::clamp(pan, -1.0f, 1.0f);
            alSource3f(effect.source, AL_POSITION, x, 0, -std::sqrt(1 - x * x));
        }
        alSourcePlay(effect.source);
        effects_.push_back(effect);
        return effect.id;
    }
    void stopEffect(int id) {
        std::lock_guard lock(mutex_);
        effects_.remove_if([id](const Effect& effect) {
            if (effect.id == id) alDeleteSources(1, &effect.source);
            return effect.id == id;
        });
    }
    void stopAllEffects() {
        std::lock_guard lock(mutex_);
        dropEffects();
    }
    void pauseAllEffects() {
        std::lock_guard lock(mutex_);
        for (const Effect& effect : effects_) {
            if (stateOf(effect) == AL_PLAYING) alSourcePause(effect.source);
        }
    }
    void resumeEffect(int id) {
        std::lock_guard lock(mutex_);
        for (const Effect& effect : effects_) {
            // OpenAL starts a source that is already playing again from its beginning, and would
            // replay an ended one; only a paused one goes on from where it was.
            if (effect.id == id && stateOf(effect) == AL_PAUSED) alSourcePlay(effect.source);
        }
    }
    void setEffectsVolume(float volume) {
        std::lock_guard lock(mutex_);
        effectsVolume_ = volume;
        // Each effect keeps its own gain, so changing the common volume doesn't lose it: 0.5 at a
        // volume of 0.4 sounds at 0.2.
        for (const Effect& effect : effects_) alSourcef(effect.source, AL_GAIN, effect.gain * volume);
    }

    void close() {
        {
            std::lock_guard lock(mutex_);
            // Effects go before the cached buffers, because `dropBuffers` spares those that an
            // effect still uses, and all go while their context exists.
            dropMusic();
            dropEffects();
            dropBuffers();
            closing_ = true;
            wake_.notify_all();
        }
        // Joined outside the lock, as the feeder needs the mutex to wake up and see `closing_`.
        // The flags are then reset, so that a later sound can open the device anew.
        if (feeder_.joinable()) feeder_.join();
        feeder_ = {};
        closing_ = false;
        tried_ = false;
        if (context_) {
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context_);
        }
        if (device_) alcCloseDevice(device_);
        context_ = nullptr;
        device_ = nullptr;
    }

private:
    struct Effect {
        int id;
        ALuint source;
        float gain;
    };
    struct Decoded {
        ALuint buffer;
        std::size_t samples;
    };

    static ALint stateOf(const Effect& effect) {
        ALint state = 0;
        alGetSourcei(effect.source, AL_SOURCE_STATE, &state);
        return state;
    }

    bool open() {
        // A device that couldn't be had isn't asked for again with each sound; `close` allows
        // another try.
        if (tried_) return context_;
        tried_ = true;
        device_ = alcOpenDevice(nullptr);
        if (device_) context_ = alcCreateContext(device_, nullptr);
        if (!context_ || !alcMakeContextCurrent(context_)) log("Audio: no sound device, the game is silent");
        return context_;
    }

    /// The decoded effect by the path it has now: a new package may bring another file of that name.
    ALuint effectBuffer(std::string_view file) {
        const std::string path = Files::instance().fullPath(file);
        const auto kept = buffers_.find(path);
        if (kept != buffers_.end()) return kept->second.buffer;
        const auto decoder = Decoder::open(file);
        if (!decoder || !open()) return 0;
        std::vector<std::int16_t> samples;
        // The limit is checked between pieces of 32768 frames, so a sound may pass it a little:
        // long stereo is cut after 245 pieces, at 16,056,320 samples.
        while (samples.size() < kMaxEffectSamples && decoder->decode(samples, 1 << 15) > 0) {
        }
        if (samples.empty()) {
            log("Audio: \"%s\" is empty or broken", path.c_str());
            return 0;
        }
        // All cached effects not in use go at once: with 1,800,000 samples kept, a new one of
        // 300,000 would make 2,100,000 and clears them. An effect larger than the limit is stored
        // all the same.
        if (keptSamples_ + samples.size() > kKeptSamples) dropBuffers();
        Decoded decoded{0, samples.size()};
        alGenBuffers(1, &decoded.buffer);
        alBufferData(decoded.buffer, decoder->format(), samples.data(), static_cast<ALsizei>(samples.size() * 2),
                     decoder->rate());
        keptSamples_ += samples.size();
        buffers_[path] = decoded;
        return decoded.buffer;
    }

    void dropEffects() {
        for (const Effect& effect : effects_) alDeleteSources(1, &effect.source);
        effects_.clear();
    }
    /// All but those of the effects that are still there.
    void dropBuffers() {
        std::erase_if(buffers_, [this](const auto& entry) {
            const Decoded& decoded = entry.second;
            for (const Effect& effect : effects_) {
                ALint sounding = 0;
                // OpenAL refuses to delete a buffer that a source still holds, even an ended one
                // that `playEffect` hasn't cleared yet; without its entry the buffer would be
                // lost.
                alGetSourcei(effect.source, AL_BUFFER, &sounding);
                if (static_cast<ALuint>(sounding) == decoded.buffer) return false;
            }
            alDeleteBuffers(1, &decoded.buffer);
            keptSamples_ -= decoded.samples;
            return true;
        });
    }
    void dropMusic() {
        music_.reset();
        if (!musicSource_) return;
        // The source goes first, as buffers in its queue couldn't be deleted. A `musicSource_` of
        // 0 then tells the other methods that there is none to act on.
        alDeleteSources(1, &musicSource_);
        alDeleteBuffers(kMusicBuffers, musicBuffers_.data());
        musicSource_ = 0;
    }

    /// Puts the next piece of the track into a buffer; false at its end.
    bool fill(ALuint buffer) {
        samples_.clear();
        int frames = music_->decode(samples_, kMusicFrames);
        // A looping track goes on within the same buffer: one of 3000 frames gives 3000 three
        // times and then 2025, to make 11025. If nothing comes after rewinding, the break keeps
        // this from running forever.
        while (musicLoops_ && frames < kMusicFrames && music_->rewind()) {
            const int more = music_->decode(samples_, kMusicFrames - frames);
            if (more == 0) break;
            frames += more;
        }
        if (frames == 0) return false;
        alBufferData(buffer, music_->format(), samples_.data(), static_cast<ALsizei>(samples_.size() * 2),
                     music_->rate());
        return true;
    }

    /// Runs on its own thread: keeps the track's buffers filled.
    void feed() {
        for (std::unique_lock lock(mutex_); !closing_;) {
            // Callers get the mutex while this waits. Waking early does no harm, as each round
            // looks at the track's state afresh.
            wake_.wait_for(lock, std::chrono::milliseconds(50));
            if (closing_ || !musicSource_ || musicPaused_) continue;
            ALint done = 0;
            alGetSourcei(musicSource_, AL_BUFFERS_PROCESSED, &done);
            for (; done > 0; --done) {
                ALuint buffer = 0;
                alSourceUnqueueBuffers(musicSource_, 1, &buffer);
                // At the end of the track `fill` fails and the buffer stays out, so the queue
                // shrinks until it is empty and the track is dropped below.
                if (fill(buffer)) alSourceQueueBuffers(musicSource_, 1, &buffer);
            }
            ALint queued = 0;
            ALint state = 0;
            alGetSourcei(musicSource_, AL_BUFFERS_QUEUED, &queued);
            alGetSourcei(musicSource_, AL_SOURCE_STATE, &state);
            if (queued == 0) {
                dropMusic();
            } else if (state == AL_STOPPED) {
                alSourcePlay(musicSource_);  // it had run dry
            }
        }
    }

    // The private helpers that touch the track, the effects or the cache are called with this held
    // and must not lock it again, as it isn't recursive.
    std::mutex mutex_;
    std::condition_variable wake_;
    std::thread feeder_;
    bool closing_ = false;
    bool tried_ = false;
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;

    std::unique_ptr<Decoder> music_;
    std::vector<std::int16_t> samples_;
    ALuint musicSource_ = 0;
    std::array<ALuint, kMusicBuffers> musicBuffers_{};
    bool musicLoops_ = false;
    bool musicPaused_ = false;
    float musicVolume_ = 1;

    std::list<Effect> effects_;
    std::unordered_map<std::string, Decoded> buffers_;
    std::size_t keptSamples_ = 0;
    int lastId_ = 0;
    float effectsVolume_ = 1;
};

std::function<void(const Audio::Played&)>& recorder() {
    static std::function<void(const Audio::Played&)> theRecorder;
    return theRecorder;
}

float asVolume(float volume) { return std::isfinite(volume) ? std::clamp(volume, 0.0f, 1.0f) : 1.0f; }

}  // namespace

Audio& Audio::instance() {
    static Audio audio;
    return audio;
}

void Audio::playMusic(std::string_view file, bool loop) {
    if (recorder()) recorder()({std::string(file), true, loop, 1});
    Player::instance().playMusic(file, loop);
}
void Audio::stopMusic() { Player::instance().stopMusic(); }
void Audio::pauseMusic() { Player::instance().pauseMusic(); }
void Audio::resumeMusic() { Player::instance().resumeMusic(); }
bool Audio::isMusicPlaying() const { return Player::instance().isMusicPlaying(); }
void Audio::setMusicVolume(float volume) { Player::instance().setMusicVolume(asVolume(volume)); }
float Audio::musicVolume() const { return Player::instance().musicVolume(); }

int Audio::playEffect(std::string_view file, bool loop, float pitch, float pan, float gain) {
    // Told before the player tries, so a refused effect is recorded as well, with the pitch as
    // asked for and not as clamped.
    if (recorder()) recorder()({std::string(file), false, loop, pitch});
    return Player::instance().playEffect(file, loop, pitch, pan, gain);
}
void Audio::stopEffect(int id) { Player::instance().stopEffect(id); }
void Audio::stopAllEffects() { Player::instance().stopAllEffects(); }
void Audio::pauseAllEffects() { Player::instance().pauseAllEffects(); }
void Audio::resumeEffect(int id) { Player::instance().resumeEffect(id); }
void Audio::setEffectsVolume(float volume) { Player::instance().setEffectsVolume(asVolume(volume)); }

void Audio::setRecorder(std::function<void(const Played&)> newRecorder) { recorder() = std::move(newRecorder); }
// The volumes outlive this, and a later play call opens the device again with them.
void Audio::stop() { Player::instance().close(); }

}  // namespace engine
