/*
 * Builds trees of nodes from indented text files, in two stages. `load` looks up the full path in
 * a cache; the first time, it reads the file and `parse` turns it into a tree of `Entry`, with
 * `Words` cutting up the lines and a table of attributes filling the fields. `Builder` then walks
 * that tree and makes new nodes on each load; a layout inside a layout comes back through `load`.
 * Mistakes are logged with file and line, and a tree that can't be made is null. The cache and the
 * count of nested loads are shared without a lock, so loads belong on one thread.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <memory>
#include <optional>
#include <unordered_map>

#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "engine/node/TileMap.h"
#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"

namespace engine {
namespace {

// Bounds the recursion of `Builder::build` and of the destructor of `Entry`, which both go one
// call deeper for each level.
constexpr int kDeepest = 64;  // nodes inside each other

// A kind is one bit, so an attribute can name the kinds that have it in one mask: `kPanel |
// kScrolls` is bits 0, 7, 8 and 9. An entry holds a single bit; the sums at the end are for masks.
enum Kind : unsigned {
    kPanel = 1 << 0,
    kImage = 1 << 1,
    kButton = 1 << 2,
    kText = 1 << 3,
    kField = 1 << 4,
    kBar = 1 << 5,
    kCheck = 1 << 6,
    kList = 1 << 7,
    kScroll = 1 << 8,
    kPages = 1 << 9,
    kRich = 1 << 10,
    kLayout = 1 << 11,
    kNode = 1 << 12,
    kSprite = 1 << 13,
    kAnimation = 1 << 14,
    kParticles = 1 << 15,
    kMap = 1 << 16,

    kScrolls = kList | kScroll | kPages,
    kWidgets = kPanel | kImage | kButton | kText | kField | kBar | kCheck | kScrolls | kRich | kLayout,
    kAll = kWidgets | kNode | kSprite | kAnimation | kParticles | kMap,
    kPictures = kPanel | kImage | kButton | kBar | kCheck | kScrolls | kSprite,
    kTexts = kText | kField,
};

struct KindName {
    std::string_view name;
    Kind kind;
};
// The words that may start a line. A new kind needs a bit, a row here, its place in the masks and
// a case in `Builder::make`; without the case `make` gives null and the whole file builds nothing.
constexpr KindName kKinds[] = {
    {"panel", kPanel},   {"image", kImage},   {"button", kButton},       {"text", kText},
    {"field", kField},   {"bar", kBar},       {"check", kCheck},         {"list", kList},
    {"scroll", kScroll}, {"pages", kPages},   {"rich", kRich},           {"layout", kLayout},
    {"node", kNode},     {"sprite", kSprite}, {"animation", kAnimation}, {"particles", kParticles},
    {"map", kMap},
};

/// One line of a layout: what the file says about a node. Nodes are made from it again and again.
struct Entry {
    Kind kind = kPanel;
    int line = 0;
    std::string name;
    std::vector<Entry> below;

    Vec2 at;
    // Empty means that the file says nothing, and the node keeps the size it was made with. Anchor
    // and colour work the same way, while scale, rotation and opacity are written in any case.
    std::optional<Size> size;
    std::optional<Vec2> anchor;
    Vec2 scale{1, 1};
    float rotation = 0;
    int z = 0;
    int tag = kNoTag;
    bool hidden = false;
    int opacity = 255;
    std::optional<Color> color;
    bool gray = false;
    std::optional<bool> touch;
    bool disabled = false;
    Vec2 share;

    std::string picture, pressed, off, tick, file;
    std::optional<std::array<float, 4>> insets;  // left, top, right, bottom
    bool flip = false;
    bool clip = false;
    bool checked = false;
    Color fill{0, 0, 0, 0};

    std::string text, placeholder;
    TextStyle style;
    std::optional<int> maxLength;
    bool password = false;

    float percent = 100;
    std::optional<Direction> direction;
    std::optional<Size> inner;
    float spacing = 0;
    bool noBounce = false;
    std::string frames;
    int firstFrame = 0, lastFrame = 0;
    float frameSeconds = 0.1f;

    struct Ground {
        std::string picture;
        std::array<int, 4> tiles;  // first and last column, first and last row
    };
    int columns = 0, rows = 0;
    Size tile;
    std::vector<Ground> ground;
};

// --- Reading --------------------------------------------------------------------------------------------------------

/// The words of one line. Each getter takes the next word; the first that can't is remembered as the error.
class Words {
public:
    // Reads the first word ahead, so `more` can answer before a getter is called.
    explicit Words(std::string_view line) : rest_(line) { advance(); }

    bool more() const { return has_; }
    const std::string& error() const { return error_; }
    // The first message stays, as later ones may only follow from it. The result is false so that
    // a getter can end with `return fail(...)`.
    bool fail(std::string what) {
        if (error_.empty()) error_ = std::move(what);
        return false;
    }

    bool word(std::string& value) {
        if (!has_) return fail("something is missing at the end");
        value = std::move(next_);
        advance();
        // `advance` has already looked at the word after this one, so this can be false because of
        // an open quote further on, though `value` was filled.
        return error_.empty();
    }
    bool number(float& value) {
        if (isNumber(value)) {
            advance();
            return error_.empty();
        }
        return fail(has_ ? "not a number: " + next_ : "a number is missing at the end");
    }
    bool number(int& value) {
        // Read as a float first, so "1e3" is a whole number too and "2.5" isn't. The limit keeps
        // the value inside an int; beyond that the cast would be undefined.
        float read = 0;
        if (!number(read)) return false;
        if (read != std::floor(read) || std::abs(read) > 1e8f) return fail("not a whole number");
        value = static_cast<int>(read);
        return true;
    }
    /// Takes it only when it is a number.
    bool maybe(float& value) {
        // A word that is no number stays where it is and is read as the next attribute, like `at`
        // in "scale 2 at 5 5".
        if (!isNumber(value)) return false;
        advance();
        return true;
    }
    bool color(Color& value) {
        std::string hex;
        if (!word(hex)) return false;
        std::uint32_t bits = 0;
        const auto [end, bad] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
        // The whole word has to be hex digits, six or eight of them: "ff8000" is passed on as it
        // is, "ff800040" is split into ff8000 and 40. It can't have a # in front, since `advance`
        // would take that for a comment.
        if (bad != std::errc{} || end != hex.data() + hex.size() || (hex.size() != 6 && hex.size() != 8)) {
            return fail("not a colour: " + hex);
        }
        value = hex.size() == 6 ? Color::hex(bits) : Color::hex(bits >> 8, static_cast<std::uint8_t>(bits));
        return true;
    }
    template <class T>
    bool choice(T& value, std::initializer_list<std::pair<std::string_view, T>> choices) {
        std::string chosen;
        if (!word(chosen)) return false;
        for (const auto& [name, meaning] : choices) {
            if (name == chosen) {
                value = meaning;
                return true;
            }
        }
        return fail("unknown choice: " + chosen);
    }

private:
    bool isNumber(float& value) const {
        // Quotes make a word a text, even when it holds nothing but digits.
        if (!has_ || quoted_) return false;
        float read = 0;
        const auto [end, bad] = std::from_chars(next_.data(), next_.data() + next_.size(), read);
        // `from_chars` stops at the first character that doesn't fit, so the end is compared as
        // well to refuse "12px". It also reads "inf" and "nan", which the last test turns away.
        if (bad != std::errc{} || end != next_.data() + next_.size() || !std::isfinite(read)) return false;
        value = read;
        return true;
    }

    void advance() {
        next_.clear();
        quoted_ = false;
        const std::size_t start = rest_.find_first_not_of(" \t\r");
        // A # starts a comment only at the front of a word: "row#2" is one word, but "row #2" ends
        // after "row".
        has_ = start != std::string_view::npos && rest_[start] != '#';
        if (!has_) return;
        rest_.remove_prefix(start);
        if (rest_[0] != '"') {
            // The last word of a line has no blank behind it; `find_first_of` then gives npos, and
            // `min` makes that the rest of the line.
            const std::size_t end = std::min(rest_.find_first_of(" \t\r"), rest_.size());
            next_ = rest_.substr(0, end);
            rest_.remove_prefix(end);
            return;
        }
        // `has_` is already true here, so a pair of quotes with nothing between them counts as a
        // word. That is how a line gives an empty text.
        quoted_ = true;
        for (std::size_t i = 1; i < rest_.size(); ++i) {
            if (rest_[i] == '"') {
                rest_.remove_prefix(i + 1);
                return;
            }
            if (rest_[i] == '\\' && i + 1 < rest_.size()) {
                ++i;
                next_ += rest_[i] == 'n' ? '\n' : rest_[i];
            } else {
                next_ += rest_[i];
            }
        }
        // `has_` stays true, so a line with nothing but an open quote isn't passed over as blank.
        // Emptying the rest keeps a later `advance` from reading the same text again.
        fail("a quote is missing");
        rest_ = {};
    }

    std::string_view rest_;
    std::string next_;
    std::string error_;
    bool has_ = false;
    bool quoted_ = false;
};

// `kinds` is a mask of the kinds that may have the attribute. `read` takes its values from the
// line and has to report trouble through `Words::fail`, because its result isn't looked at.
struct Attribute {
    unsigned kinds;
    bool (*read)(Words&, Entry&);
};

bool readSize(Words& w, Size& size) {
    return w.number(size.width) && w.number(size.height) &&
           (size.width >= 0 && size.height >= 0 ? true : w.fail("a size is never negative"));
}

template <std::string Entry::* Member>
bool readWord(Words& w, Entry& e) {
    return w.word(e.*Member);
}
template <bool Entry::* Member>
bool readFlag(Words&, Entry& e) {
    // An assignment, not a comparison: it sets the flag and gives true.
    return e.*Member = true;
}

// Built at the first call and kept. The keys are views of literals, which last as long as the
// program, and the lambdas capture nothing, so plain function pointers can hold them.
const std::unordered_map<std::string_view, Attribute>& attributes() {
    static const std::unordered_map<std::string_view, Attribute> all{
        {"at", {kAll, [](Words& w, Entry& e) { return w.number(e.at.x) && w.number(e.at.y); }}},
        {"size", {kAll, [](Words& w, Entry& e) { return readSize(w, e.size.emplace()); }}},
        {"anchor", {kAll, [](Words& w, Entry& e) { return w.number(e.anchor.emplace().x) && w.number(e.anchor->y); }}},
        {"scale",
         {kAll,
          [](Words& w, Entry& e) {
              if (!w.number(e.scale.x)) return false;
              // One number scales both ways, a second is for y alone: "scale 2" gives 2 and 2,
              // "scale 2 -1" gives 2 and -1.
              e.scale.y = e.scale.x;
              w.maybe(e.scale.y);
              return true;
          }}},
        {"rotation", {kAll, [](Words& w, Entry& e) { return w.number(e.rotation); }}},
        {"z", {kAll, [](Words& w, Entry& e) { return w.number(e.z); }}},
        {"tag", {kAll, [](Words& w, Entry& e) { return w.number(e.tag); }}},
        {"hidden", {kAll, readFlag<&Entry::hidden>}},
        {"opacity",
         {kAll,
          [](Words& w, Entry& e) {
              return w.number(e.opacity) && (e.opacity >= 0 && e.opacity <= 255 ? true : w.fail("opacity is 0 to 255"));
          }}},
        {"color", {kAll, [](Words& w, Entry& e) { return w.color(e.color.emplace()); }}},
        {"gray", {kAll, readFlag<&Entry::gray>}},
        {"touch", {kWidgets, [](Words&, Entry& e) { return e.touch.emplace(true); }}},
        {"notouch", {kWidgets, [](Words&, Entry& e) { return !e.touch.emplace(false); }}},
        {"disabled", {kWidgets, readFlag<&Entry::disabled>}},
        {"share", {kWidgets, [](Words& w, Entry& e) { return w.number(e.share.x) && w.number(e.share.y); }}},

        {"picture", {kPictures, readWord<&Entry::picture>}},
        {"pressed", {kButton, readWord<&Entry::pressed>}},
        {"off", {kButton, readWord<&Entry::off>}},
        {"tick", {kCheck, readWord<&Entry::tick>}},
        {"checked", {kCheck, readFlag<&Entry::checked>}},
        {"insets",
         {kPictures & ~(kCheck | kSprite),
          [](Words& w, Entry& e) {
              // Takes one number or four. "insets 8" is 8 on each side, "insets 8 4 8 4" goes
              // left, top, right, bottom. A second number makes the last two compulsory, so
              // "insets 8 4" fails.
              auto& in = e.insets.emplace();
              if (!w.number(in[0])) return false;
              in[1] = in[2] = in[3] = in[0];
              return !w.maybe(in[1]) || (w.number(in[2]) && w.number(in[3]));
          }}},
        {"flip", {kImage | kButton | kSprite, readFlag<&Entry::flip>}},
        {"clip", {kPanel, readFlag<&Entry::clip>}},
        {"fill", {kPanel | kScrolls, [](Words& w, Entry& e) { return w.color(e.fill); }}},

        {"text", {kTexts, readWord<&Entry::text>}},
        {"placeholder", {kField, readWord<&Entry::placeholder>}},
        {"font",
         {kTexts,
          [](Words& w, Entry& e) {
              return w.number(e.style.size) &&
                     (e.style.size >= 1 && e.style.size <= 200 ? true : w.fail("odd font size"));
          }}},
        {"face", {kTexts, [](Words& w, Entry& e) { return w.word(e.style.font); }}},
        {"align",
         {kTexts,
          [](Words& w, Entry& e) {
              return w.choice(e.style.alignX,
                              {{"left", AlignX::Left}, {"center", AlignX::Center}, {"right", AlignX::Right}});
          }}},
        {"valign",
         {kTexts,
          [](Words& w, Entry& e) {
              return w.choice(e.style.alignY,
                              {{"top", AlignY::Top}, {"center", AlignY::Center}, {"bottom", AlignY::Bottom}});
          }}},
        {"area", {kTexts, [](Words& w, Entry& e) { return readSize(w, e.style.area); }}},
        {"outline",
         {kTexts, [](Words& w, Entry& e) { return w.number(e.style.outlineWidth) && w.color(e.style.outline); }}},
        {"shadow",
         {kTexts,
          [](Words& w, Entry& e) {
              e.style.hasShadow = true;
              return w.number(e.style.shadowOffset.x) && w.number(e.style.shadowOffset.y) && w.color(e.style.shadow);
          }}},
        {"maxlength", {kField, [](Words& w, Entry& e) { return w.number(e.maxLength.emplace()); }}},
        {"password", {kField, readFlag<&Entry::password>}},

        {"percent", {kBar, [](Words& w, Entry& e) { return w.number(e.percent); }}},
        {"scroll",
         {kList | kScroll,
          [](Words& w, Entry& e) {
              return w.choice(e.direction.emplace(), {{"vertical", Direction::Vertical},
                                                      {"horizontal", Direction::Horizontal},
                                                      {"both", Direction::Both}});
          }}},
        {"inner", {kList | kScroll, [](Words& w, Entry& e) { return readSize(w, e.inner.emplace()); }}},
        {"spacing", {kList, [](Words& w, Entry& e) { return w.number(e.spacing); }}},
        {"nobounce", {kScrolls, readFlag<&Entry::noBounce>}},

        {"frames",
         {kAnimation,
          [](Words& w, Entry& e) {
              // `animation` looks up a frame for each number between the two, so the distance is
              // limited: 0 to 999, a thousand frames, still passes. Either end may be the larger
              // one.
              return w.word(e.frames) && w.number(e.firstFrame) && w.number(e.lastFrame) &&
                     (std::abs(e.lastFrame - e.firstFrame) < 1000 ? true : w.fail("too many frames"));
          }}},
        {"seconds", {kAnimation, [](Words& w, Entry& e) { return w.number(e.frameSeconds); }}},
        {"tiles",
         {kMap, [](Words& w, Entry& e) { return w.number(e.columns) && w.number(e.rows) && readSize(w, e.tile); }}},
        {"ground",
         {kMap,
          [](Words& w, Entry& e) {
              // Each "ground" adds a rectangle of tiles. `map` lays them in the order of the file,
              // so where two overlap the later one is set last.
              auto& ground = e.ground.emplace_back();
              if (!w.word(ground.picture)) return false;
              for (int& tile : ground.tiles) {
                  if (!w.number(tile)) return false;
                  if (tile < 0 || tile > 255) return w.fail("tiles count from 0");
              }
              return true;
          }}},
        {"file", {kLayout | kParticles, readWord<&Entry::file>}},
    };
    return all;
}

bool readEntry(Words& words, Entry& entry) {
    std::string word;
    if (!words.word(word)) return false;
    const auto* kind =
        std::find_if(std::begin(kKinds), std::end(kKinds), [&](const auto& k) { return k.name == word; });
    if (kind == std::end(kKinds)) return words.fail("unknown kind: " + word);
    entry.kind = kind->kind;
    if (!words.word(entry.name)) return false;
    // The second word is taken for the name whatever it is, so a node without one needs "-" in its
    // place.
    if (entry.name == "-") entry.name.clear();
    while (words.more()) {
        if (!words.word(word)) return false;
        const auto attribute = attributes().find(word);
        if (attribute == attributes().end()) return words.fail("unknown attribute: " + word);
        // One common bit is enough. "clip" has only `kPanel`, so a list that uses it is an error,
        // although it is dressed like a panel later.
        if (!(attribute->second.kinds & entry.kind)) {
            return words.fail("a " + std::string(kind->name) + " has no " + word);
        }
        attribute->second.read(words, entry);
        // The error is asked for and not the result of `read`: after "scale 2 3" with an open
        // quote behind it, the reader still says true.
        if (!words.error().empty()) return false;
    }
    return words.error().empty();
}

using Layouts = std::unordered_map<std::string, std::shared_ptr<const Entry>>;
// Keyed by the full path. Null is remembered as well: a file that was missing or wrong isn't read
// again until `dropLayoutCache`.
Layouts& cache() {
    static Layouts layouts;
    return layouts;
}

// Gives null so that `parse` can refuse a file with `return complain(...)`. `Builder` drops the
// result and uses the call just to log.
std::shared_ptr<const Entry> complain(std::string_view file, int line, const std::string& what) {
    // The text comes from the file and may be garbled: keep the line short and printable.
    std::string shown = what.substr(0, 80);
    for (char& c : shown) {
        // The cast keeps UTF-8 readable: where char is signed, its bytes above 127 are negative
        // and would be replaced too.
        if (static_cast<unsigned char>(c) < 32) c = '?';
    }
    // A string_view may have no zero at its end, so its length goes along.
    log("%.*s:%d: %s", static_cast<int>(file.size()), file.data(), line, shown.c_str());
    return nullptr;
}

std::shared_ptr<const Entry> parse(std::string_view file, std::string_view text, bool scene) {
    struct Open {
        std::size_t indent;
        Entry* entry;
    };
    auto root = std::make_shared<Entry>();
    // The pointers stay good while `below` grows: before a parent gets its next child, the older
    // children have been popped, so none of those that the vector may move is in here.
    std::vector<Open> open;  // the way from the root to the last entry
    int number = 0;
    // A file has to end with a line break, since a last line without one may be only the front of
    // a longer line. Noted now because the loop uses up `text`.
    const bool isWhole = text.ends_with('\n');
    while (!text.empty()) {
        ++number;
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));

        Words words(line);
        // Blank lines and comments don't take part in the nesting, so their indent is free.
        if (!words.more() && words.error().empty()) continue;
        const std::size_t indent = line.find_first_not_of(' ');
        // `Words` would skip the tab like a blank, but how many blanks it is worth as an indent
        // isn't defined.
        if (line[indent] == '\t') return complain(file, number, "indent with blanks, not with tabs");

        Entry* entry = root.get();
        // A line belongs to the nearest line above it with a smaller indent; how much smaller
        // doesn't matter. With indents 0, 2, 4 and 2, the fourth line pops the entries at 4 and 2
        // and becomes the second child of the root. The root itself is never popped, so a line at
        // its indent or left of it is an error.
        if (!open.empty()) {
            while (open.size() > 1 && open.back().indent >= indent) open.pop_back();
            if (open.back().indent >= indent) return complain(file, number, "a second root");
            // `open` is the way down to the parent, so with 64 in it this entry would be on level
            // 65.
            if (open.size() >= kDeepest) return complain(file, number, "too deep");
            entry = &open.back().entry->below.emplace_back();
        }
        entry->line = number;
        // One bad line refuses the whole file, and the entries read so far go with `root`.
        if (!readEntry(words, *entry)) return complain(file, number, words.error());
        open.push_back({indent, entry});
    }
    if (open.empty()) return complain(file, std::max(number, 1), "empty layout");
    if (!isWhole) return complain(file, number, "cut off in the middle of a line");
    if (scene ? root->kind != kNode : root->kind != kPanel || !root->name.empty()) {
        return complain(file, root->line,
                        scene ? "a scene starts with a node" : "a layout starts with a nameless panel");
    }
    // The entries own their strings, so nothing points into `text` any more and the caller may
    // free it.
    return root;
}

// --- Building -------------------------------------------------------------------------------------------------------

/// Makes nodes from the entries of one file.
class Builder {
public:
    // Keeps only a view of the name, for the log, so `file` has to outlive the builder.
    explicit Builder(std::string_view file) : file_(file) {}

    // Sets a node up before its children are made and adds them in the order of the file. A child
    // that can't be made turns the whole tree into null, and the references let go of what was
    // built. A missing picture doesn't do that; it is only logged.
    Ref<Node> build(const Entry& e) const {
        Ref<Node> node = make(e);
        if (!node) return nullptr;
        setUp(*node, e);
        for (const Entry& below : e.below) {
            Ref<Node> child = build(below);
            if (!child) return nullptr;
            add(*node, child, below);
        }
        return node;
    }

private:
    /// What stretches, for the insets of the file.
    Rect middle(const Entry& e, const SpriteFrame* frame) const {
        if (!e.insets || !frame) return {};
        const auto& [left, top, right, bottom] = *e.insets;
        // A picture 40 wide with insets of 12 left and right has 16 to stretch. Insets that use up
        // the whole picture still leave 1, so the middle is never empty or negative.
        return {left, top, std::max(1.0f, frame->size.width - left - right),
                std::max(1.0f, frame->size.height - top - bottom)};
    }
    Ref<SpriteFrame> load(const Entry& e, const std::string& picture) const {
        // To name no picture is no mistake, so nothing is logged for it.
        if (picture.empty()) return nullptr;
        auto frame = SpriteFrame::load(picture);
        if (!frame) complain(file_, e.line, "no picture " + picture);
        return frame;
    }

    template <class Pictured>
    void dress(Pictured& widget, const Entry& e) const {
        // Loads whether there are insets or not, because this is the call that logs a missing
        // picture.
        if (auto frame = load(e, e.picture); frame && e.insets) widget.setSliced(middle(e, frame));
    }

    Ref<Node> make(const Entry& e) const {
        switch (e.kind) {
            case kPanel:
                return dressed(Panel::create(), e);
            case kImage: {
                auto image = ImageView::create(e.picture);
                dress(*image, e);
                image->setFlippedX(e.flip);
                return image;
            }
            case kButton: {
                auto button = Button::create(e.picture, e.pressed, e.off);
                dress(*button, e);
                // The frames aren't used here, as the button got the names above. The calls add
                // the log line for a picture that is missing.
                load(e, e.pressed);
                load(e, e.off);
                button->setFlippedX(e.flip);
                return button;
            }
            case kText: {
                // `engine::` is needed, since `make` alone would find the member function.
                auto text = engine::make<Text>();
                TextStyle style = e.style;
                // For a text, "size" is the area it is set in and takes the place of "area".
                // `setUp` therefore doesn't call `setSize` for this kind.
                if (e.size) style.area = *e.size;
                text->setStyle(style);
                text->setText(e.text);
                return text;
            }
            case kField: {
                auto field = TextField::create(e.placeholder, e.style.size);
                field->setStyle(e.style);
                field->setText(e.text);
                if (e.maxLength) field->setMaxLength(*e.maxLength);
                field->setMaxLengthEnabled(e.maxLength.has_value());
                if (e.password) field->setPassword(true);
                return field;
            }
            case kBar: {
                auto bar = LoadingBar::create(e.picture);
                dress(*bar, e);
                bar->setPercent(e.percent);
                return bar;
            }
            case kCheck: {
                auto check = CheckBox::create(e.picture, e.tick);
                load(e, e.picture);
                load(e, e.tick);
                check->setChecked(e.checked);
                return check;
            }
            case kList: {
                auto list = ListView::create();
                list->setSpacing(e.spacing);
                return scrolling(list, e);
            }
            case kScroll:
                return scrolling(ScrollView::create(), e);
            case kPages:
                return scrolling(PageView::create(), e);
            case kRich:
                return RichText::create();
            case kLayout:
                // Runs `load` again one level deeper. If the other file can't be built, this one
                // can't either. The root that comes back is then set up from this entry like a new
                // node.
                return loadLayout(e.file);
            case kNode:
                return Node::create();
            case kSprite: {
                auto sprite = Sprite::create();
                if (auto frame = load(e, e.picture)) sprite->setFrame(frame);
                sprite->setFlippedX(e.flip);
                return sprite;
            }
            case kAnimation:
                return animation(e);
            case kParticles:
                return Particles::create(e.file);
            case kMap:
                return map(e);
            default:
                return nullptr;
        }
    }

    Ref<Node> dressed(Ref<Panel> panel, const Entry& e) const {
        // Loaded to learn whether the picture exists and how large it is for the insets; the panel
        // takes it by name.
        if (auto frame = load(e, e.picture)) panel->setBackground(e.picture, middle(e, frame));
        panel->setFill(e.fill);
        if (e.clip) panel->setClipping(true);
        return panel;
    }

    Ref<Node> scrolling(Ref<ScrollView> view, const Entry& e) const {
        // Pages have no "scroll" attribute, and a list or scroll view without it keeps the
        // direction it was made with.
        if (e.direction) view->setDirection(*e.direction);
        view->setBounce(!e.noBounce);
        return dressed(view, e);
    }

    Ref<Node> animation(const Entry& e) const {
        auto sprite = Sprite::create();
        Animation run;
        // Frames may run backwards: 3 to 1 goes 3, 2, 1 and stops at 0. Equal numbers give one
        // frame.
        const int step = e.lastFrame >= e.firstFrame ? 1 : -1;
        for (int i = e.firstFrame; i != e.lastFrame + step; i += step) {
            const std::string name = numbered(e.frames, i);
            // A frame in the cache goes before a file of the same name. A number found in neither
            // place is left out without a word, so gaps in a row shorten the run.
            Ref<SpriteFrame> frame = FrameCache::instance().frame(name);
            if (!frame) frame = SpriteFrame::load(name);
            if (frame) run.frames.push_back({frame, e.frameSeconds});
        }
        if (run.empty()) {
            // The sprite is still given back, without a picture, so the rest of the file gets
            // built.
            complain(file_, e.line, "no frames " + e.frames);
        } else {
            sprite->setFrame(run.frames.front().frame);
            sprite->run(act::forever(act::animate(run)));
        }
        return sprite;
    }

    Ref<Node> map(const Entry& e) const {
        auto map = TileMap::create(e.columns, e.rows, e.tile);
        if (!map) {
            // Unlike a missing picture this gives null, which ends the build of the whole file.
            complain(file_, e.line, "odd tiles");
            return nullptr;
        }
        for (const auto& [picture, tiles] : e.ground) {
            const Ref<SpriteFrame> frame = load(e, picture);
            // The range is cut to the map, so "0 255 0 255" covers one of 20 by 15 with columns 0
            // to 19 and rows 0 to 14. A first tile beyond the edge sets nothing.
            for (int column = tiles[0]; column <= std::min(tiles[1], e.columns - 1); ++column) {
                for (int row = tiles[2]; row <= std::min(tiles[3], e.rows - 1); ++row) map->setTile(column, row, frame);
            }
        }
        return map;
    }

    /// Puts a number in the place of "%d" or "%02d".
    static std::string numbered(const std::string& pattern, int number) {
        const std::size_t from = pattern.find('%');
        const std::size_t to = pattern.find('d', from);
        // A pattern without a place for the number comes back unchanged, so each frame of the run
        // then has the same name.
        if (from == std::string::npos || to == std::string::npos) return pattern;
        std::string digits = std::to_string(number);
        const std::string width = pattern.substr(from + 1, to - from - 1);
        // "walk_%02d.png" with 7 has the width "02", so `least` is 2 and the name is
        // "walk_07.png"; "%d" has no width and pads nothing. A second character that isn't a digit
        // can make `least` huge, and the limit of 9 below keeps the padding short.
        const std::size_t least = width.size() == 2 && width[0] == '0' ? static_cast<std::size_t>(width[1] - '0') : 0;
        while (digits.size() < std::min<std::size_t>(least, 9)) digits.insert(0, 1, '0');
        return pattern.substr(0, from) + digits + pattern.substr(to + 1);
    }

    // Name, tag, position, scale, rotation, visibility, opacity and gray are written even when the
    // file doesn't give them. For a "layout" entry the node is the root of the other file, so
    // these replace what that file says, while its size, anchor and colour stay unless this entry
    // has its own.
    static void setUp(Node& node, const Entry& e) {
        node.setName(e.name);
        node.setTag(e.tag);
        node.setPosition(e.at);
        if (e.anchor) node.setAnchor(*e.anchor);
        if (e.size && e.kind != kText) node.setSize(*e.size);
        node.setScale(e.scale.x, e.scale.y);
        node.setRotation(e.rotation);
        node.setVisible(!e.hidden);
        if (e.color) node.setColor(*e.color);
        node.setOpacity(e.opacity);
        node.setGray(e.gray);
        if (auto* view = dynamic_cast<ScrollView*>(&node); view && e.inner) view->setInnerSize(*e.inner);
        if (auto* widget = dynamic_cast<Widget*>(&node)) {
            if (e.touch) widget->setTouchEnabled(*e.touch);
            if (e.disabled) widget->setEnabled(false);
            widget->setSizeShare(e.share);
        }
    }

    static void add(Node& parent, Node* child, const Entry& e) {
        child->setZ(e.z);
        auto* widget = dynamic_cast<Widget*>(child);
        // Lists and pages are tried before the plain scroll view because they derive from it, and
        // its cast would succeed for them too. A child of theirs that isn't a widget falls through
        // to `addItem`.
        if (auto* list = dynamic_cast<ListView*>(&parent); list && widget) {
            list->append(widget);
        } else if (auto* pages = dynamic_cast<PageView*>(&parent); pages && widget) {
            pages->addPage(widget);
        } else if (auto* view = dynamic_cast<ScrollView*>(&parent)) {
            view->addItem(child);
        } else {
            parent.addChild(child);
        }
    }

    std::string_view file_;
};

Ref<Node> load(std::string_view file, bool scene) {
    static int depth = 0;  // layouts that bring in each other must end somewhere
    // Eight loads may be nested; the ninth gives null, and so does each layout on the way back up.
    if (depth >= 8) {
        complain(file, 1, "layouts bring in each other");
        return nullptr;
    }
    // One lookup both finds a known path and makes room for a new one. The new value starts as
    // null and stays so when reading or parsing fails.
    const auto [known, isNew] = cache().try_emplace(Files::instance().fullPath(file));
    if (isNew) {
        std::vector<std::uint8_t> data;
        if (Files::instance().read(file, data)) {
            known->second = parse(file, {reinterpret_cast<const char*>(data.data()), data.size()}, scene);
        } else {
            log("%.*s: no such layout", static_cast<int>(file.size()), file.data());
        }
    }
    // Holding a share also keeps the entries alive through the build, even if the cache is dropped
    // meanwhile.
    const std::shared_ptr<const Entry> root = known->second;  // a nested load may move the cache
    if (!root) return nullptr;
    ++depth;
    Ref<Node> made = Builder(file).build(*root);
    --depth;
    // Comes last because only now are all children in place. The cast gives null for a failed
    // build as well, so that needs no test of its own.
    if (auto* widget = dynamic_cast<Widget*>(made.get())) widget->layOut();
    return made;
}

}  // namespace

// The temporary from `load` lives until the returned reference has been made, so the node isn't
// freed in between.
Ref<Widget> loadLayout(std::string_view file) { return static_cast<Widget*>(load(file, false).get()); }

Ref<Node> loadScene(std::string_view file) { return load(file, true); }

// Needed before a changed file is read again or a failed one is given another try.
void dropLayoutCache() { cache().clear(); }

}  // namespace engine
