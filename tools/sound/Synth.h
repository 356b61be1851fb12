// Instruments and noises made from nothing, and the buffer they are mixed in.
#pragma once

#include <string>
#include <vector>

namespace sound {

inline constexpr int kRate = 44100;

/// Plays one instrument: pitch in Hz, length in seconds. The result may ring on. Throws when nobody knows it.
std::vector<float> play(const std::string& instrument, double pitch, double length, unsigned seed);

/// Two channels that grow as needed.
class Mix {
public:
    /// `pan` from -1 (left) to 1 (right).
    void add(const std::vector<float>& mono, double at, double gain, double pan);
    /// A small hall; `wet` is its share.
    void reverb(double wet);
    /// Cuts at `length` seconds and lets what rings on sound at the start, so that the tune goes round.
    void loop(double length);
    /// Makes the loudest moment `peak` loud; throws when nothing is to be heard.
    void level(double peak);
    /// Cuts the silence at the end.
    void trim();
    /// Stereo as Ogg Vorbis, mono as WAV, whatever the name ends in: players go by content.
    void write(const std::string& file, bool stereo) const;

private:
    std::vector<float> side_[2];
};

}  // namespace sound
