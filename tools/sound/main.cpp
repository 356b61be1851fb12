// Makes the game's sounds from lists: sound --out DIR [--names FILE] LIST...
// resources/sounds/README.md describes the lists.
#include <atomic>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Synth.h"

namespace fs = std::filesystem;

namespace {

using Words = std::vector<std::string>;

// One line of a tune: `notes` holds the words in playing order with the bars already unfolded, and
// addTrack reads `gain` and `pan` for each note.
struct Track {
    std::string instrument;
    double gain = 1, pan = 0;
    Words notes;
};

// Whether `tracks` is empty decides in make() if this is an effect or a tune. `shift` counts only
// for effects, since addTrack gets the bare `key`.
struct Sound {
    std::string file;    // with its folder
    std::string events;  // an effect: everything that sounds
    double beat = 0;     // a tune: seconds of one beat
    int key = 60;        // the "1" of the notes
    double shift = 0;    // half tones added to everything
    std::vector<Track> tracks;
};

Words split(const std::string& line) {
    std::istringstream in(line);
    Words words;
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}

/// Numbered notation: 1 to 7, ' an octave up, comma an octave down.
double pitchOf(const std::string& note, double key) {
    // Half tones of a major scale above the key, for 1 to 7.
    static const int steps[] = {0, 2, 4, 5, 7, 9, 11};
    if (note.empty() || note[0] < '1' || note[0] > '7') throw std::runtime_error("no such note: " + note);
    double half = key + steps[note[0] - '1'];
    // Every other character adds nothing, so addTrack can pass a note with its length marks on.
    // With key 60, "6" gives 60 + 9 = 69, which is 440 Hz, and "6'" gives 81, which is 880 Hz.
    for (char c : note) half += c == '\'' ? 12 : c == ',' ? -12 : 0;
    return 440 * std::pow(2, (half - 69) / 12);
}

/// "clang:3'@0.1*0.5~0.4": instrument, note, start, loudness, length; all but the first may be missing.
void addEvent(sound::Mix& mix, const std::string& event, double key, unsigned seed) {
    // Text gathers under the mark last seen, and what stands before the first mark, the
    // instrument, under the blank. "clang:3'@0.1" becomes ' ' = clang, ':' = 3' and '@' = 0.1, so
    // the marked parts may come in any order.
    std::map<char, std::string> part;
    char now = ' ';
    for (char c : event) {
        if (c == ':' || c == '@' || c == '*' || c == '~')
            now = c;
        else
            part[now] += c;
    }
    auto number = [&](char key, double otherwise) { return part.count(key) ? std::stod(part[key]) : otherwise; };
    double pitch = pitchOf(part.count(':') ? part[':'] : "1", key);
    mix.add(sound::play(part[' '], pitch, number('~', 0.3), seed), number('@', 0), number('*', 1), 0);
}

/// A note lasts a beat; "_" halves and "=" quarters it, "." adds half, "-" holds the one before, "0" is silence.
double addTrack(sound::Mix& mix, const Track& track, double beat, double key) {
    double at = 0;
    for (std::size_t i = 0; i < track.notes.size(); ++i) {
        auto length = [&](const std::string& note) {
            double beats = 1;
            // Marks multiply, so "3_." lasts 0.5 * 1.5 = 0.75 beats.
            for (char c : note) beats *= c == '_' ? 0.5 : c == '=' ? 0.25 : c == '.' ? 1.5 : 1;
            return beats * beat;
        };
        const std::string& note = track.notes[i];
        // How long the note sounds, together with the "-" entries right behind it. With a beat of
        // 0.5 s, "5 - 3_" plays 5 for 1 s, less the 4 percent cut below, then 3 at 1 s.
        double held = length(note);
        for (std::size_t n = i + 1; n < track.notes.size() && track.notes[n][0] == '-'; ++n)
            held += length(track.notes[n]);
        if (note[0] != '-' && note[0] != '0') {
            // Notes that start on beat 0, 4, 8 and so on, counted from the start of the track, are
            // 12 percent louder.
            double accent = std::fmod(at / beat, 4) < 0.01 ? 1.12 : 1;
            mix.add(sound::play(track.instrument, pitchOf(note, key), held * 0.96, static_cast<unsigned>(i)), at,
                    track.gain * accent, track.pan);
        }
        // Moves on by the note's own length, not by `held`: each "-" adds its share on its own
        // turn and would otherwise count twice.
        at += length(note);
    }
    return at;
}

void make(const Sound& sound, const std::string& out) {
    sound::Mix mix;
    unsigned seed = 0;
    // The seed comes from the file name, so it depends neither on the place in the list nor on the
    // thread that makes the sound. Overflow just wraps, as the number is unsigned.
    for (char c : sound.file) seed = seed * 31 + static_cast<unsigned char>(c);
    if (sound.tracks.empty()) {
        for (const std::string& event : split(sound.events)) addEvent(mix, event, sound.key + sound.shift, ++seed);
        mix.reverb(0.18);
        mix.level(0.8);
        mix.trim();
    } else {
        double length = 0;
        for (const Track& track : sound.tracks) {
            double ends = addTrack(mix, track, sound.beat, sound.key);
            // The tune goes round as a whole, so its tracks must end together, within 0.01 s. With
            // a beat of 0.5 s, 16 beats end at 8 s and 15.5 at 7.75 s, which throws. The first
            // track has nothing to be compared with.
            if (length > 0 && std::abs(ends - length) > 0.01)
                throw std::runtime_error(track.instrument + " lasts " + std::to_string(ends / sound.beat) +
                                         " beats, not " + std::to_string(length / sound.beat));
            length = ends;
        }
        // The hall comes before the loop so that its echo, too, rings on into the start. The level
        // comes last because the folded end adds to the start and can raise the peak.
        mix.reverb(0.3);
        mix.loop(length);
        mix.level(0.75);
    }
    fs::path file = out + "/" + sound.file;
    fs::create_directories(file.parent_path());
    mix.write(file, !sound.tracks.empty());
}

/// What the voices of the generals are made of, by kind and sex: "voice jn-man FOLDER EVENTS".
struct Voice {
    std::string folder, events;
};

// Adds to `sounds` and `voices`, which all lists share; `folder` and `bars` begin afresh with each
// list. A line works with what stands above it: its folder, its tune and its bars.
void readList(const std::string& name, std::vector<Sound>& sounds, std::map<std::string, Voice>& voices) {
    std::ifstream in(name);
    std::string line, folder;
    std::map<std::string, Words> bars;
    for (int number = 1; std::getline(in, line); ++number) try {
            Words words = split(line);
            if (words.empty() || words[0][0] == '#') continue;
            std::string rest = line.substr(line.find(words[0]) + words[0].size());
            if (words[0] == "folder") {
                folder = words.at(1);
            } else if (words[0] == "voice") {
                // The events stay unsplit text, as for an effect, and make() splits them. A later
                // line for the same kind replaces the earlier one.
                voices[words.at(1)] = {words.at(2), rest.substr(rest.find(words[2]) + words[2].size())};
            } else if (words[0] == "tune") {  // tune FILE KEY BEATS-A-MINUTE
                Sound tune;
                tune.file = folder + "/" + words.at(1);
                tune.key = std::stoi(words.at(2));
                tune.beat = 60 / std::stod(words.at(3));
                sounds.push_back(tune);
                // Bars belong to one tune, so the next may use the same names again.
                bars.clear();
            } else if (words[0] == "bar") {
                bars[words.at(1)] = Words(words.begin() + 2, words.end());
            } else if (line[0] == ' ') {  // INSTRUMENT LOUDNESS SIDE NOTES: a track of the tune above
                Track track{words[0], std::stod(words.at(1)), std::stod(words.at(2)), {}};
                for (std::size_t i = 3; i < words.size(); ++i) {
                    if (words[i] == "|") continue;
                    // A bar's name goes before a note: a bar called "5" would take the place of
                    // the note 5. A bar's content is copied as it stands, so bars inside bars
                    // aren't unfolded.
                    if (auto bar = bars.find(words[i]); bar != bars.end())
                        track.notes.insert(track.notes.end(), bar->second.begin(), bar->second.end());
                    else
                        track.notes.push_back(words[i]);
                }
                sounds.back().tracks.push_back(track);
            } else {
                Sound effect;
                effect.file = folder + "/" + words[0];
                effect.events = rest;
                sounds.push_back(effect);
            }
        } catch (const std::exception& e) {
            // Puts list and line number before the message; main then stops before any sound is
            // made.
            throw std::runtime_error(name + ":" + std::to_string(number) + ": " + e.what());
        }
}

/// The voices that the game tables name, each a little higher or lower than the next.
void readNames(const std::string& name, const std::map<std::string, Voice>& voices, std::vector<Sound>& sounds) {
    std::ifstream in(name);
    for (std::string line; std::getline(in, line);) {
        // The name is what stands before the first tab, and its part up to the first "_" is the
        // kind: "jn_x" with sex=0 looks up "jn-woman". A kind without a voice throws.
        std::string file = line.substr(0, line.find('\t')), sex = line.find("sex=0") == line.npos ? "man" : "woman";
        if (line.find("\tvoice\t") == line.npos) continue;
        const Voice& voice = voices.at(file.substr(0, file.find('_')) + "-" + sex);
        Sound sound;
        sound.file = voice.folder + "/" + file;
        sound.events = voice.events;
        unsigned lot = 7;
        for (char c : file) lot = lot * 33 + static_cast<unsigned char>(c);
        // `lot % 9` is 0 to 8, so the shift runs from -4 to 4. The 4.0 matters: with a whole 4 the
        // unsigned difference would wrap below zero. The same name gets the same shift on every
        // run.
        sound.shift = lot % 9 - 4.0;
        sounds.push_back(sound);
    }
}

}  // namespace

int main(int argc, char** argv) try {
    std::string out, names;
    std::vector<Sound> sounds;
    std::map<std::string, Voice> voices;
    for (int i = 1; i < argc; ++i) {
        std::string arg = argv[i];
        if (arg == "--out" && i + 1 < argc)
            out = argv[++i];
        else if (arg == "--names" && i + 1 < argc)
            names = argv[++i];
        else
            readList(arg, sounds, voices);
    }
    // Waits until all lists are read, since it looks up their voices; so --names may stand
    // anywhere among the arguments.
    if (!names.empty()) readNames(names, voices, sounds);

    // Hands each index to just one worker. `sounds` no longer changes from here on, so the workers
    // read it without the lock.
    std::atomic<std::size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex lock;
    std::vector<std::thread> workers;
    // hardware_concurrency may return 0 when the number isn't known; one worker is started even
    // then.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            // The try stands inside the loop, so one failed sound doesn't keep the worker from the
            // next. An exception that left the thread would end the whole program.
            for (std::size_t n; (n = next++) < sounds.size();) try {
                    make(sounds[n], out);
                } catch (const std::exception& e) {
                    // Keeps messages of different workers from mixing.
                    std::lock_guard hold(lock);
                    std::cerr << "sound: " << sounds[n].file << ": " << e.what() << '\n';
                    failed = true;
                }
        });
    for (std::thread& worker : workers) worker.join();
    std::cout << "sound: " << sounds.size() << " sounds made\n";
    // Becomes exit code 1 if any sound failed, though the others were still made.
    return failed;
} catch (const std::exception& e) {
    std::cerr << "sound: " << e.what() << '\n';
    return 1;
}
