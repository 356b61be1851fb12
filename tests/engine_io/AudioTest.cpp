/*
 * Plays short sounds made on the spot and checks what the audio singleton reports: whether music
 * plays, and which number an effect gets, with -1 for none. wave() and compress() make the whole
 * files, and the tests cut or garble these to get broken ones. Music ends while runUntil() lets
 * time pass.
 */
#include <sndfile.h>

#include <cmath>
#include <limits>

#include "Sandbox.h"
#include "engine/audio/Audio.h"

using engine::Audio;

namespace {

std::string wave(double seconds) {
    // Takes the first bytes of the value as they lie in memory, which gives the low ones on a
    // little-endian machine, as the format wants.
    const auto number = [](std::uint32_t value, int bytes) {
        return std::string(reinterpret_cast<const char*>(&value), bytes);
    };
    const int samples = static_cast<int>(8000 * seconds);
    std::string data;
    // The value wraps round at 65536, about every 131 samples, which makes a sawtooth.
    for (int i = 0; i < samples; ++i) data += number(static_cast<std::uint16_t>(i * 500), 2);
    // One channel of 16 bits at 8000 samples a second. The first size leaves out its own 8 bytes,
    // so 0.2 seconds give 3200 bytes of data and 3236 here.
    return "RIFF" + number(36 + data.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(8000, 4) + number(16000, 4) + number(2, 2) + number(16, 2) + "data" + number(data.size(), 4) + data;
}

/// The same as a compressed file.
void compress(const std::string& path, int format) {
    SF_INFO info{.frames = 0, .samplerate = 22050, .channels = 1, .format = format, .sections = 0, .seekable = 0};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    // As many samples as the rate, so one second.
    std::vector<short> samples(22050);
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<short>(8000 * std::sin(i * 0.1));
    sf_writef_short(file, samples.data(), samples.size());
    sf_close(file);
}

}  // namespace

struct AudioTest : Sandbox {
    Audio& audio = Audio::instance();
    AudioTest() {
        // OpenAL's null driver needs no sound device.
        setenv("ALSOFT_DRIVERS", "null", 1);
        write("tone.mp3", wave(0.2));  // what a sound is shows its content, not its name
    }
    // The singleton outlives the test, so it is stopped before the base removes the folder with
    // the sounds.
    ~AudioTest() override { audio.stop(); }
};

TEST_F(AudioTest, MusicIsReplacedPausedAndEndsByItself) {
    audio.playMusic("missing.mp3", true);
    EXPECT_FALSE(audio.isMusicPlaying());
    audio.playMusic("tone.mp3", true);
    audio.pauseMusic();
    EXPECT_FALSE(audio.isMusicPlaying());
    audio.resumeMusic();
    EXPECT_TRUE(audio.isMusicPlaying());
    // Three times the length of the tone, so without looping it would have ended.
    EXPECT_FALSE(runUntil([&] { return !audio.isMusicPlaying(); }, 0.6));  // it loops

    audio.playMusic("tone.mp3", false);
    EXPECT_TRUE(runUntil([&] { return !audio.isMusicPlaying(); }, 3));
    // Resuming doesn't start again what has come to its end.
    audio.resumeMusic();
    EXPECT_FALSE(audio.isMusicPlaying());
}

TEST_F(AudioTest, EffectsThatWerePausedMakeRoomForNewOnes) {
    // Looping effects keep their places, so the loop ends when none is free. The limit of 1000
    // keeps it from running on for good.
    const auto fillUp = [this] {
        int started = 0;
        while (started < 1000 && audio.playEffect("tone.mp3", true) >= 0) ++started;
        return started;
    };
    const int places = fillUp();
    EXPECT_EQ(fillUp(), 0);
    audio.pauseAllEffects();
    // The second round got nothing while all were sounding. Once they are paused, the same number
    // fits in again.
    EXPECT_EQ(fillUp(), places);
}

TEST_F(AudioTest, EffectsTakeAnyPitchAndBrokenFilesPlayNothing) {
    const int first = audio.playEffect("tone.mp3");
    audio.pauseAllEffects();
    const int second = audio.playEffect("tone.mp3", true, 1000, -5, 7);
    EXPECT_GE(first, 0);
    // The first is only paused, and the new one still gets a higher number.
    EXPECT_GT(second, first);
    audio.resumeEffect(first);
    audio.stopEffect(second);
    for (const float pitch : {0.0f, -1.0f, std::numeric_limits<float>::infinity(), std::nanf("")}) {
        EXPECT_EQ(audio.playEffect("tone.mp3", false, pitch), -1) << pitch;
    }
    const std::string whole = wave(0.1);
    std::string garbled = whole;
    // Overwrites the format, the channels and both rates, but leaves the frame around them as it
    // was.
    garbled.replace(20, 12, 12, '\xff');
    write("empty.mp3", "");
    // Ends within the format block, before any data.
    write("head.mp3", whole.substr(0, 30));
    write("garbled.mp3", garbled);
    write("text.mp3", "no sound at all");
    for (const auto& [name, format] : {std::pair{"ogg.mp3", SF_FORMAT_OGG | SF_FORMAT_VORBIS},
                                       std::pair{"mpeg.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III}}) {
        compress(folder + name, format);
        // Shows that the whole file plays, so the refusal of its first two thirds below is due to
        // the cut.
        EXPECT_GE(audio.playEffect(name), 0) << name;
        std::ifstream in(folder + name, std::ios::binary);
        const std::string all{std::istreambuf_iterator<char>(in), {}};
        write(std::string("cut ") + name, all.substr(0, all.size() * 2 / 3));
    }
    for (const char* name :
         {"missing.mp3", "empty.mp3", "head.mp3", "garbled.mp3", "text.mp3", "cut ogg.mp3", "cut mpeg.mp3"}) {
        EXPECT_EQ(audio.playEffect(name), -1) << name;
        audio.playMusic(name, true);
        EXPECT_FALSE(audio.isMusicPlaying()) << name;
    }
}
