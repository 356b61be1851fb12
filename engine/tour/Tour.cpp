/*
 * Runs a script of steps against the game. `play` joins the file and those it plays into one list,
 * splits each line into words and hands them to `step`, which looks the verb up in a table and
 * calls the `Driver`. Failure travels as text, and an empty text means success. The first failure
 * ends the run and is reported with what the driver sees on the screen and, if one can be saved, a
 * picture. What a step sets on the driver, such as its timeout, outlasts the call.
 */
#include "engine/tour/Tour.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/app/Application.h"
#include "engine/io/Files.h"

namespace engine {
namespace {

/// Splits at blanks; a text in quotes is one word, keeps its quotes, and may hold \" and \n.
Tour::Words split(const std::string& line) {
    Tour::Words words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            ++i;
            continue;
        }
        std::string word;
        const bool quoted = line[i] == '"';
        if (quoted) word += line[i++];
        while (i < line.size() && (quoted ? line[i] != '"' : line[i] != ' ' && line[i] != '\t' && line[i] != '\r')) {
            if (quoted && line[i] == '\\' && i + 1 < line.size()) {
                ++i;
                // An escape takes two characters at once, so the test of the loop never meets an
                // escaped quote and the word goes on.
                word += line[i] == 'n' ? '\n' : line[i];
            } else {
                word += line[i];
            }
            ++i;
        }
        if (quoted) {
            // Added even when the line ends before the closing quote: a word that starts with a
            // quote also ends with one, and `plain` cuts off both without looking.
            word += '"';
            ++i;
        }
        words.push_back(std::move(word));
    }
    return words;
}

// Targets go to the driver with their quotes, which tell it to look for a text and not for a name;
// other texts pass through here first.
std::string plain(const std::string& word) {
    return word.size() >= 2 && word.front() == '"' ? word.substr(1, word.size() - 2) : word;
}

double number(const std::string& word) { return std::strtod(word.c_str(), nullptr); }

struct Line {
    std::string file;
    int number;
    std::string text;
    std::string place() const { return file + ":" + std::to_string(number); }
};

/// Adds the lines of a file, and in their places those of the files it plays. Gives what went wrong, or nothing.
std::string read(const std::filesystem::path& file, std::vector<Line>& lines, int depth = 0) {
    constexpr int kDeepest = 10;
    // The first file has depth 0, so ten more may be nested below it before this stops a loop.
    if (depth > kDeepest) return file.string() + ": plays itself";
    std::ifstream in(file);
    if (!in) return file.string() + ": can't be read";
    Line line{file, 1};
    for (; std::getline(in, line.text); ++line.number) {
        const Tour::Words words = split(line.text);
        if (words.size() != 2 || words[0] != "play") {
            // Lines keep the number they have in their own file, so a failure points there. A
            // "play" with a wrong number of words is kept too and reaches `step` like any other
            // line.
            lines.push_back(line);
        } else if (const auto error = read(file.parent_path() / plain(words[1]), lines, depth + 1); !error.empty()) {
            return error;
        }
    }
    return {};
}

}  // namespace

Tour::Result Tour::play(const std::string& file, int firstLine) {
    Result result;
    std::vector<Line> lines;
    result.failure = read(file, lines);
    if (!result.failure.empty()) return result;
    int counted = 0;
    for (const Line& line : lines) {
        const Words words = split(line.text);
        // `counted` runs over the joined list, blank lines and comments included, so `firstLine`
        // and `restartAt` are places in that list and not lines of one file. A restart at place 12
        // gives 13, and `play(file, 13)` then passes over twelve lines.
        if (++counted < firstLine || words.empty() || words[0][0] == '#') continue;
        ++result.steps;
        if (words[0] == "restart") {
            result.restartAt = counted + 1;
            break;
        }
        // Asked again for this step, since the one before may have ended the program.
        const std::string error = Application::isQuitting() ? "the game has ended" : step(words, line.text);
        if (error.empty()) continue;
        result.failure = line.place() + ": " + line.text + "\n  " + error + "\n" + driver_.describe();
        const std::string name = "failed-" + std::to_string(line.number);
        // A picture that couldn't be saved isn't mentioned, so its reason doesn't mix with that of
        // the step.
        if (shoot(name).empty()) result.failure += "\nsee " + shotFolder_ + "/" + name + ".png";
        break;
    }
    return result;
}

std::string Tour::shoot(const std::string& name) const {
    if (shotFolder_.empty()) return "no folder for pictures was given";
    Files::instance().makeFolder(shotFolder_);
    const Bitmap picture = Window::instance().screenshot();
    if (picture.empty()) return "there is no picture without graphics";
    return picture.save(shotFolder_ + "/" + name + ".png") ? "" : "the picture can't be saved in " + shotFolder_;
}

std::string Tour::step(const Words& words, const std::string& line) {
    struct Verb {
        std::size_t least, most;  // words after the verb
        std::function<bool(const Words&)> run;
    };
    Driver& d = driver_;
    // A verb that knows its own reason puts it here. If it stays empty after a failure, the reason
    // is the driver's.
    std::string error;
    // Built for each call because the lambdas refer to its `d` and `error`. They get the verb as
    // word 0, so `w.size() > 2` means that the optional second word is there.
    const std::map<std::string, Verb> verbs{
        {"wait", {1, 2, [&](auto& w) { return w.size() > 2 ? d.waitText(w[1], plain(w[2])) : d.waitFor(w[1]); }}},
        {"gone", {1, 1, [&](auto& w) { return d.waitGone(w[1]); }}},
        {"expect",
         {1, 2,
          [&](auto& w) {
              const Node* node = d.find(w[1]);
              if (!node) {
                  error = w[1] + " isn't there";
              } else if (w.size() > 2 && Driver::textOf(node).find(plain(w[2])) == std::string::npos) {
                  error = "it reads \"" + Driver::textOf(node) + "\"";
              }
              return error.empty();
          }}},
        {"tap", {1, 2, [&](auto& w) { return d.tap(w[1], w.size() > 2 ? number(w[2]) : 0.05); }}},
        {"drag",
         {3, 3,
          [&](auto& w) { return d.drag(w[1], {static_cast<float>(number(w[2])), static_cast<float>(number(w[3]))}); }}},
        {"type", {1, 1, [&](auto& w) { return d.type(plain(w[1])); }}},
        {"key",
         {1, 1,
          [&](auto& w) {
              const std::map<std::string, Key> keys{
                  {"back", Key::Back}, {"enter", Key::Enter}, {"erase", Key::Backspace}};
              const auto key = keys.find(w[1]);
              if (key == keys.end()) {
                  error = "no such key";
                  return false;
              }
              d.key(key->second);
              return true;
          }}},
        {"frames", {1, 1, [&](auto& w) { return d.frames(static_cast<int>(number(w[1]))), true; }}},
        {"seconds", {1, 1, [&](auto& w) { return d.seconds(number(w[1])), true; }}},
        {"shot", {1, 1, [&](auto& w) { return (error = shoot(plain(w[1]))).empty(); }}},
        {"log", {1, 1, [&](auto& w) { return d.waitLog(plain(w[1])); }}},
        {"background", {0, 0, [&](auto&) { return Window::instance().setBackground(true), true; }}},
        {"foreground", {0, 0, [&](auto&) { return Window::instance().setBackground(false), true; }}},
        {"timeout", {1, 1, [&](auto& w) { return d.timeout = number(w[1]), true; }}},
    };
    const auto verb = verbs.find(words[0]);
    if (verb == verbs.end()) {
        // Only verbs missing from the table get here, so the host can't replace a built-in step.
        const std::optional<std::string> other = otherSteps ? otherSteps(words, line) : std::nullopt;
        return other ? *other : "there is no such step";
    }
    // `play` leaves out lines without words, so there is a verb to subtract.
    const std::size_t given = words.size() - 1;
    if (given < verb->second.least || given > verb->second.most) return "wrong number of words";
    if (verb->second.run(words)) return {};
    return error.empty() ? d.error() : error;
}

}  // namespace engine
