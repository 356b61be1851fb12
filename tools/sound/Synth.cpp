/*
 * Computes the samples of notes and sound effects, mixes them into two channels and writes the
 * result as a sound file. play finds an instrument by name, runs its function and scales the
 * result to a common peak. The instruments describe a wave as a function of time, which make calls
 * once per sample. Mix places such samples on two channels of equal length. reverb lengthens them,
 * so it belongs before loop, which folds the excess back to the start, or trim, which cuts the
 * quiet end. level sets the peak of the finished mix before write.
 */
#include "Synth.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <stdexcept>

namespace sound {
namespace {

using Samples = std::vector<float>;
constexpr double kTurn = 2 * M_PI;

// A linear congruential generator, so equal states give equal noise. The product wraps round as
// unsigned numbers do. The upper 24 bits, 0 to 16777215, are brought to the range from -1 to just
// below 1.
struct Noise {
    unsigned state;
    double next() {
        state = state * 1664525u + 1013904223u;
        return (state >> 8) / 8388608.0 - 1;
    }
};

/// A resonator: lets one band through.
struct Band {
    // y1 and y2 are the last two outputs. They are fed back through b and c, so the filter rings
    // on after its input stops and must get its samples in order.
    double a, b, c, y1 = 0, y2 = 0;
    Band(double pitch, double width) {
        // r is what remains of the ringing after each sample. A wider band makes it smaller and
        // the ring shorter; width must be positive to keep r below 1, or the ringing wouldn't die
        // away.
        double r = std::exp(-M_PI * width / kRate);
        a = 1 - r;
        b = 2 * r * std::cos(kTurn * pitch / kRate);
        c = -r * r;
    }
    double operator()(double x) {
        double y = a * x + b * y1 + c * y2;
        y2 = y1;
        y1 = y;
        return y;
    }
};

// The instruments that use noise take the note by value, so each draws from its own copy.
struct Note {
    double pitch, length;
    Noise noise;
};

// Calls wave in order of time, which waves with state of their own depend on. They may refer to
// the caller's locals, as wave isn't kept after the return. The last hundredth of a second is
// faded to exactly 0, so that the end doesn't click.
Samples make(double seconds, const std::function<double(double)>& wave) {
    Samples out(static_cast<std::size_t>(seconds * kRate));
    for (std::size_t i = 0; i < out.size(); ++i) out[i] = static_cast<float>(wave(static_cast<double>(i) / kRate));
    std::size_t fade = std::min<std::size_t>(out.size(), kRate / 100);
    for (std::size_t i = 0; i < fade; ++i) out[out.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    return out;
}

/// A plucked string: noise running round a delay line that dulls it.
Samples string(Note n, double ring, double bright) {
    // The loop must last one period. Averaging two neighbours further down delays by half a
    // sample, which is taken off here. A period of 100.2 samples leaves 99.7: size 99, part 0.7.
    double exact = kRate / n.pitch - 0.5;
    std::size_t size = static_cast<std::size_t>(exact);
    double part = exact - static_cast<double>(size), last = 0, soft = 0;
    Samples line(size + 1);
    for (float& s : line) {
        // soft follows the noise at the rate bright: near 1 the pluck stays sharp, near 0 it is
        // smoothed and dull.
        soft += bright * (n.noise.next() - soft);
        s = static_cast<float>(soft);
    }
    // The loss for one trip round the line. After ring seconds there have been ring * pitch trips,
    // which leave a thousandth: for 2 seconds at pitch 100 that is 200 trips at about 0.966.
    double keep = std::pow(0.001, 1 / (ring * n.pitch));
    std::size_t at = 0;
    return make(ring, [&](double t) {
        // line[at] is size + 1 samples old and its neighbour size, so the weights give the broken
        // delay: 0.7 * 100 + 0.3 * 99 = 99.7.
        double now = line[at] * part + line[(at + 1) % line.size()] * (1 - part), out = (now + last) / 2 * keep;
        last = now;
        line[at] = static_cast<float>(out);
        at = (at + 1) % line.size();
        return out * 1.6 * std::min(1.0, t * 900);
    });
}

/// Partials of struck metal: {times the pitch, loudness, seconds to die away}.
Samples metal(const Note& n, const std::vector<std::array<double, 3>>& partials, double seconds) {
    return make(seconds, [&](double t) {
        // When t reaches ring, a partial has fallen to exp(-5), less than a hundredth of its
        // loudness.
        double sum = 0;
        for (auto [times, loud, ring] : partials)
            sum += loud * std::exp(-t * 5 / ring) * std::sin(kTurn * n.pitch * times * t);
        return sum * std::min(1.0, t * 1200);
    });
}

Samples zheng(Note n) { return string(n, 2.6, 0.45); }
Samples pipa(Note n) { return string(n, 0.9, 0.85); }
Samples bass(Note n) { return string(n, 2.2, 0.18); }

Samples flute(Note n) {
    Band breath(n.pitch * 2, 900);
    double phase = 0;
    return make(n.length + 0.12, [&](double t) {
        // Opens within 0.07 seconds, begins to close 0.02 before the note's length and is shut 0.1
        // after it, just before the samples end.
        double on = std::min(1.0, t / 0.07) * std::clamp((n.length + 0.1 - t) / 0.12, 0.0, 1.0);
        // The vibrato sets in after 0.25 seconds and takes a third of a second to reach its full
        // 0.6 percent.
        double shake = std::min(1.0, std::max(0.0, t - 0.25) * 3) * 0.006 * std::sin(kTurn * 5.2 * t);
        // The phase is summed up step by step, so a changing pitch bends the wave without a jump.
        // The note starts 1.5 percent flat and slides up.
        phase += kTurn * n.pitch * (1 + shake - 0.015 * std::exp(-t * 30)) / kRate;
        return on * (0.5 * std::sin(phase) + 0.2 * std::sin(2 * phase) + 0.07 * std::sin(3 * phase) +
                     0.35 * breath(n.noise.next()));
    });
}

Samples horn(Note n) {
    double phase = 0;
    return make(n.length + 0.2, [&](double t) {
        double on = std::min(1.0, t / 0.09) * std::clamp((n.length + 0.15 - t) / 0.2, 0.0, 1.0), sum = 0;
        phase += kTurn * n.pitch * (1 + 0.003 * std::sin(kTurn * 5 * t)) / kRate;
        // Higher partials gain more as on rises, so the tone brightens as it swells: the eighth is
        // damped by exp(-4.4) near silence and by exp(-2) at full strength.
        for (int k = 1; k < 9; ++k) sum += std::sin(k * phase) / k * std::exp(-k * (0.55 - 0.3 * on));
        return on * sum;
    });
}

Samples bell(Note n) { return metal(n, {{1, 0.5, 1.6}, {2.76, 0.25, 0.9}, {5.4, 0.12, 0.5}, {8.9, 0.05, 0.3}}, 1.6); }
Samples coin(Note n) { return metal(n, {{1, 0.4, 0.5}, {1.51, 0.3, 0.4}, {2.63, 0.15, 0.2}}, 0.5); }
Samples gong(Note n) {
    return metal(
        n, {{1, 0.5, 5}, {1.48, 0.3, 4}, {1.97, 0.25, 3.2}, {2.71, 0.2, 2.2}, {3.9, 0.12, 1.4}, {5.3, 0.08, 0.8}}, 3.5);
}
Samples clang(Note n) {
    Samples out =
        metal(n, {{1, 0.3, 0.5}, {1.83, 0.3, 0.4}, {2.41, 0.25, 0.35}, {3.97, 0.2, 0.25}, {5.2, 0.15, 0.15}}, 0.5);
    // The noise of the blow is added after metal has shaped its start, so it comes in at full
    // strength. The loop relies on at least 900 samples.
    for (std::size_t i = 0; i < 900; ++i) out[i] += static_cast<float>(0.5 * n.noise.next() * (1 - i / 900.0));
    return out;
}

Samples drum(Note n) {
    double phase = 0;
    return make(0.7, [&](double t) {
        // The pitch drops from 2.4 times its value to the value itself, nearly all of it in the
        // first tenth of a second.
        phase += kTurn * n.pitch * (1 + 1.4 * std::exp(-t * 32)) / kRate;
        return 0.95 * std::exp(-t * 8) * std::sin(phase) + 0.25 * std::exp(-t * 90) * n.noise.next();
    });
}
Samples wood(Note n) {
    Band body(n.pitch, 60);
    // Noise strikes the resonator for 2 milliseconds only; the rest is the resonator ringing out.
    return make(0.18, [&](double t) { return 9 * body(t < 0.002 ? n.noise.next() : 0) * std::exp(-t * 22); });
}
Samples cymbal(Note n) {
    double last = 0;
    return make(0.8, [&](double t) {
        // The difference between successive noise values weakens the low frequencies and leaves
        // the hiss.
        double x = n.noise.next(), high = x - last;
        last = x;
        return 0.35 * high * std::exp(-t * 7);
    });
}
/// Air past a blade: a band of noise that rises and falls.
Samples swish(Note n) {
    double low = 0, mid = 0, length = std::max(0.16, n.length);
    return make(length, [&](double t) {
        // The centre of the band moves from 0.4 times the pitch to 1.3 times at half the length
        // and back, but not above 6500.
        double u = t / length,
               f = 2 * std::sin(M_PI * std::min(6500.0, n.pitch * (0.4 + 0.9 * std::sin(M_PI * u))) / kRate);
        // low and mid carry the filter from sample to sample. high needs their old values, and low
        // takes the new mid, so the order of these lines matters.
        double high = n.noise.next() - low - 0.5 * mid;
        mid += f * high;
        low += f * mid;
        return 0.7 * mid * std::pow(std::sin(M_PI * u), 1.5);
    });
}
Samples thud(Note n) {
    double soft = 0;
    return make(0.3, [&](double t) {
        soft += 0.12 * (n.noise.next() - soft);
        // t * (1 - t) makes the pitch sink by the factor 1 - 2t, to 0.4 of its start after 0.3
        // seconds.
        return std::exp(-t * 16) * (0.8 * std::sin(kTurn * n.pitch * t * (1 - t)) + 1.6 * soft);
    });
}
Samples fire(Note n) {
    double soft = 0, crack = 0, length = std::max(0.7, n.length);
    return make(length, [&](double t) {
        soft += 0.06 * (n.noise.next() - soft);
        // About one sample in 1300 starts a crackle of random strength, which halves in some 46
        // samples.
        if (n.noise.next() > 0.9985) crack = n.noise.next();
        crack *= 0.985;
        return std::sin(M_PI * std::sqrt(t / length)) * (1.8 * soft + 0.5 * crack);
    });
}
Samples rustle(Note n) {
    double last = 0;
    return make(0.14, [&](double t) {
        double x = n.noise.next(), high = x - 0.7 * last;
        last = x;
        return 0.3 * high * std::sin(M_PI * t / 0.14) * (0.6 + 0.4 * std::sin(kTurn * 60 * t));
    });
}

/// A short shout on an open vowel.
Samples shout(Note n) {
    // Three resonators give the vowel its colour; pitches above 180 get the higher pair.
    Band first(n.pitch > 180 ? 950 : 780, 110), second(n.pitch > 180 ? 1450 : 1180, 130), third(2700, 220);
    double phase = 0, length = std::max(0.32, n.length);
    return make(length, [&](double t) {
        double u = t / length, on = std::min(1.0, t / 0.03) * std::pow(1 - u, 0.7);
        // phase counts turns, not radians, and is kept below 1. The pitch rises to about 1.23
        // times its value after a quarter of the length and ends at 0.8.
        phase = std::fmod(phase + n.pitch * (1 + 0.28 * std::sin(M_PI * std::sqrt(u)) - 0.2 * u) / kRate, 1.0);
        // The throat is open for 55 percent of each turn. The half sine averages 2 / pi * 0.55 =
        // 0.35 over a turn, so subtracting 0.35 centres the wave on zero.
        double throat = (phase < 0.55 ? std::sin(M_PI * phase / 0.55) : 0) - 0.35 + 0.14 * n.noise.next();
        return on * (3.2 * first(throat) + 2.2 * second(throat) + 1.2 * third(throat));
    });
}
Samples bark(Note n) {
    n.length = 0.14;
    Samples out = shout(n);
    // Squashes loud samples towards 1 and roughens the voice: 0.2 becomes 0.54, and 0.8 becomes
    // 0.98.
    for (float& s : out) s = std::tanh(3 * s);
    return out;
}

}  // namespace

std::vector<float> play(const std::string& instrument, double pitch, double length, unsigned seed) {
    static const std::map<std::string, Samples (*)(Note)> all = {
        {"zheng", zheng}, {"pipa", pipa}, {"bass", bass},   {"flute", flute}, {"horn", horn}, {"bell", bell},
        {"coin", coin},   {"gong", gong}, {"clang", clang}, {"drum", drum},   {"wood", wood}, {"cymbal", cymbal},
        {"swish", swish}, {"thud", thud}, {"fire", fire},   {"shout", shout}, {"bark", bark}, {"rustle", rustle}};
    auto found = all.find(instrument);
    if (found == all.end()) throw std::runtime_error("no such instrument: " + instrument);
    Samples out = found->second({pitch, length, {seed * 2654435761u + 12345}});
    // The small start value keeps a silent result from being divided by zero.
    float top = 1e-6f;
    for (float s : out) top = std::max(top, std::abs(s));
    for (float& s : out) s /= top;  // equally loud at every pitch
    return out;
}

void Mix::add(const std::vector<float>& mono, double at, double gain, double pan) {
    std::size_t start = static_cast<std::size_t>(at * kRate);
    for (int i : {0, 1}) {
        if (side_[i].size() < start + mono.size()) side_[i].resize(start + mono.size());
        // Equal power at each position: pan 0 gives both sides the plain gain, pan 1 gives side 1
        // gain * 1.41 and side 0 nothing. pan must stay within -1 and 1, or the root has no real
        // value.
        float loud = static_cast<float>(gain * std::sqrt((1 + (i ? pan : -pan)) / 2) * M_SQRT2);
        for (std::size_t n = 0; n < mono.size(); ++n) side_[i][start + n] += loud * mono[n];
    }
}

void Mix::reverb(double wet) {
    if (wet <= 0) return;
    for (int i : {0, 1}) {
        Samples dry = side_[i];
        // One more second gives the echoes room to die away.
        dry.resize(dry.size() + kRate);
        Samples sum(dry.size());
        // Six echo loops run side by side, each returning 0.8 of its smoothed past, so later
        // echoes are duller. Side 1 gets delays 23 samples longer, which makes the two sides
        // differ.
        for (std::size_t delay : {1557u, 1617u, 1491u, 1422u, 1277u, 1356u}) {
            delay += static_cast<std::size_t>(i) * 23;
            Samples echo = dry;
            float dull = 0;
            for (std::size_t n = delay; n < echo.size(); ++n) {
                dull += 0.6f * (echo[n - delay] - dull);
                echo[n] += 0.8f * dull;
            }
            for (std::size_t n = delay; n < sum.size(); ++n) sum[n] += echo[n - delay] / 6;
        }
        // Two all-pass stages in turn blur the echoes without favouring a pitch. The samples
        // before each delay are left as they are; they are silent, since the shortest echo above
        // comes later.
        for (std::size_t delay : {556u, 225u}) {
            Samples line = sum;
            for (std::size_t n = delay; n < sum.size(); ++n) {
                line[n] = sum[n] + 0.5f * line[n - delay];
                sum[n] = line[n - delay] - 0.5f * line[n];
            }
        }
        for (std::size_t n = 0; n < dry.size(); ++n) dry[n] += static_cast<float>(wet) * sum[n];
        side_[i] = std::move(dry);
    }
}

void Mix::loop(double length) {
    std::size_t end = static_cast<std::size_t>(length * kRate);
    for (Samples& side : side_) {
        // Tails past the end are added to the start, so they ring on across the seam: with an end
        // of 1000, sample 2300 goes to 300. length must cover at least one sample.
        for (std::size_t n = end; n < side.size(); ++n) side[n % end] += side[n];
        side.resize(end);
    }
}

void Mix::trim() {
    // The limit is absolute, so what counts as quiet depends on whether level has run before.
    std::size_t end = std::min(side_[0].size(), side_[1].size());
    while (end > 0 && std::abs(side_[0][end - 1]) + std::abs(side_[1][end - 1]) < 0.004f) --end;
    for (Samples& side : side_) side.resize(end);
}

void Mix::level(double peak) {
    // One sample that isn't finite makes top infinite for good, so it is caught below just like
    // silence or an empty mix.
    float top = 0;
    for (const Samples& side : side_)
        for (float s : side) top = std::isfinite(s) ? std::max(top, std::abs(s)) : INFINITY;
    if (top < 1e-4f || top > 1e4f) throw std::runtime_error("silent or broken sound");
    for (Samples& side : side_)
        for (float& s : side) s *= static_cast<float>(peak) / top;
}

void Mix::write(const std::string& file, bool stereo) const {
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = stereo ? 2 : 1;
    // An effect is decoded in the frame that first plays it, and Vorbis would take several milliseconds of that.
    info.format = stereo ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!out) throw std::runtime_error("cannot write " + file + ": " + sf_strerror(nullptr));
    double quality = 0.3;
    if (stereo) sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    Samples block;
    // Goes through the mix in blocks of 4096 frames and reads side 1 by the length of side 0,
    // which the other methods keep equal.
    for (std::size_t n = 0; n < side_[0].size();) {
        block.clear();
        for (std::size_t end = std::min(n + 4096, side_[0].size()); n < end; ++n) {
            if (stereo)
                block.insert(block.end(), {side_[0][n], side_[1][n]});
            else
                block.push_back((side_[0][n] + side_[1][n]) / 2);
        }
        // The count is in frames, not values: a full stereo block holds 8192 values but 4096
        // frames.
        sf_writef_float(out, block.data(), static_cast<sf_count_t>(block.size()) / info.channels);
    }
    sf_close(out);
}

}  // namespace sound
