/*
 * Reads text lists that cut one texture into named sprite frames, and keeps those frames by name.
 * addSheet goes in a fixed order: parse the list, find its texture, check every frame, and only
 * then write to the shared State, so a sheet that fails leaves the cache as it was. State holds
 * two maps that belong together: the frames, and for each sheet the names it brought, by which
 * removal finds them.
 */
#include <algorithm>
#include <charconv>
#include <map>

#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"

namespace engine {

Ref<SpriteFrame> SpriteFrame::of(Ref<Texture> texture) {
    if (!texture) return nullptr;
    Ref<SpriteFrame> frame = make<SpriteFrame>();
    frame->size = texture->size();
    frame->rect = {0, 0, frame->size.width, frame->size.height};
    frame->texture = std::move(texture);
    return frame;
}

Ref<SpriteFrame> SpriteFrame::load(std::string_view file) { return of(TextureCache::instance().load(file)); }

struct FrameCache::State {
    std::map<std::string, Ref<SpriteFrame>, std::less<>> frames;
    std::map<std::string, std::vector<std::string>, std::less<>> sheets;  // the names each one brought
};

namespace {

/// What a sheet file says; `error` names the first line that is wrong.
struct Sheet {
    struct Entry {
        std::string name;
        int number[8];  // x y w h offsetX offsetY fullW fullH
    };
    std::string picture;
    std::vector<Entry> entries;
    int errorLine = 0;
};

std::string_view nextWord(std::string_view& line) {
    // With only blanks left the search gives npos, which min turns into the whole length, so the
    // result is an empty word. A carriage return counts as a blank.
    line.remove_prefix(std::min(line.find_first_not_of(" \t\r"), line.size()));
    const std::string_view word = line.substr(0, line.find_first_of(" \t\r"));
    line.remove_prefix(word.size());
    return word;
}

Sheet parse(std::string_view text) {
    Sheet sheet;
    for (int number = 1; !text.empty(); ++number) {
        std::string_view line = text.substr(0, text.find('\n'));
        // The last line may lack its newline; min keeps the step within the text.
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        const std::string_view kind = nextWord(line);
        // Blank lines and # lines pass. An unknown word fails here, and so does a second sheet
        // line, as the picture is named by then.
        bool good = kind.empty() || kind.front() == '#';
        if (kind == "sheet" && sheet.picture.empty()) {
            sheet.picture = nextWord(line);
            good = !sheet.picture.empty();
        } else if (kind == "frame") {
            Sheet::Entry entry;
            entry.name = nextWord(line);
            good = !entry.name.empty();
            for (int& value : entry.number) {
                const std::string_view word = nextWord(line);
                const char* end = word.data() + word.size();
                const auto [stopped, error] = std::from_chars(word.data(), end, value);
                // `value` has no start value and is read only once from_chars has succeeded. 12x
                // fails because parsing stops before the word ends, a missing number because its
                // word is empty. The upper limit keeps sums such as x + w far from overflow.
                good = good && error == std::errc() && stopped == end && value >= 0 && value <= 16384;
            }
            good = good && nextWord(line).empty();
            sheet.entries.push_back(std::move(entry));
        }
        if (!good) {
            sheet.errorLine = number;
            break;
        }
    }
    if (sheet.picture.empty() && !sheet.errorLine) sheet.errorLine = 1;
    return sheet;
}

}  // namespace

FrameCache::FrameCache() : state_(std::make_unique<State>()) {}
FrameCache::~FrameCache() = default;

FrameCache& FrameCache::instance() {
    static const Ref<FrameCache> cache = make<FrameCache>();
    return *cache;
}

bool FrameCache::addSheet(std::string_view plist) { return addSheet(plist, nullptr); }

bool FrameCache::addSheet(std::string_view plist, Texture* given) {
    if (hasSheet(plist)) return true;
    const Files& files = Files::instance();
    if (!files.exists(plist)) return false;
    const std::string name(plist);
    const Sheet sheet = parse(files.readText(plist));
    if (sheet.errorLine) {
        log("%s:%d: not a line of a sheet", name.c_str(), sheet.errorLine);
        return false;
    }
    Ref<Texture> texture = given;
    if (!texture) {
        // The picture lies beside its list; bare names are found through the search paths.
        const std::string beside = name.substr(0, name.rfind('/') + 1) + sheet.picture;
        // For ui/a.txt and a.png the first try is ui/a.png. Without a slash rfind gives npos,
        // adding 1 wraps to 0, and the folder is empty.
        texture = TextureCache::instance().load(files.exists(beside) ? beside : sheet.picture);
    }
    if (!texture) {
        log("%s: no picture \"%s\"", name.c_str(), sheet.picture.c_str());
        return false;
    }
    std::vector<Ref<SpriteFrame>> frames;
    for (const Sheet::Entry& entry : sheet.entries) {
        const auto& [x, y, w, h, offsetX, offsetY, fullW, fullH] = entry.number;
        // The trimmed piece must fit its untrimmed size too: with w 30, offsetX 5 and fullW 32 it
        // would end at 35 and is refused.
        if (x + w > texture->width() || y + h > texture->height() || offsetX + w > fullW || offsetY + h > fullH) {
            log("%s: frame \"%s\" lies outside its picture", name.c_str(), entry.name.c_str());
            return false;
        }
        Ref<SpriteFrame> frame = make<SpriteFrame>();
        frame->texture = texture;
        frame->rect = {float(x), float(y), float(w), float(h)};
        frame->offset = {float(offsetX), float(offsetY)};
        frame->size = {float(fullW), float(fullH)};
        frames.push_back(std::move(frame));
    }
    // Made even for a list without frames, so that hasSheet finds it.
    auto& names = state_->sheets[name];
    for (std::size_t i = 0; i < frames.size(); ++i) {
        names.push_back(sheet.entries[i].name);
        // A name that is cached already keeps its present frame, whereas addFrame replaces it.
        state_->frames.try_emplace(sheet.entries[i].name, frames[i]);
    }
    return true;
}

Ref<SpriteFrame> FrameCache::frame(std::string_view name) const {
    const auto found = state_->frames.find(name);
    return found != state_->frames.end() ? found->second : nullptr;
}

void FrameCache::addFrame(std::string_view name, Ref<SpriteFrame> frame) {
    // Null is dropped, so the map holds no null and removeUnused can ask each frame for its count.
    if (frame) state_->frames.insert_or_assign(std::string(name), std::move(frame));
}

void FrameCache::removeSheet(std::string_view plist) {
    const auto sheet = state_->sheets.find(plist);
    if (sheet == state_->sheets.end()) return;
    for (const std::string& name : sheet->second) state_->frames.erase(name);
    // Last, because the loop walks names that this entry owns.
    state_->sheets.erase(sheet);
}

void FrameCache::removeUnused() {
    // A count of 1 means that the cache holds the only reference.
    std::erase_if(state_->frames, [](const auto& entry) { return entry.second->refCount() == 1; });
    // A sheet that lost frames is read again when it is asked for again.
    std::erase_if(state_->sheets, [this](const auto& sheet) {
        return std::any_of(sheet.second.begin(), sheet.second.end(),
                           [this](const std::string& name) { return !state_->frames.contains(name); });
    });
}

void FrameCache::removeAll() {
    state_->frames.clear();
    state_->sheets.clear();
}

bool FrameCache::hasSheet(std::string_view plist) const { return state_->sheets.contains(plist); }

}  // namespace engine
