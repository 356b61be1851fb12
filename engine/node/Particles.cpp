/*
 * Reads a particle file line by line into a private state, then simulates and draws the particles
 * it describes. `create` fills the state, the tick registered in `onEnter` ages, moves, removes
 * and emits particles in it, and `draw` only reads it. Numeric settings are looked up by key at
 * each use, so the table of defaults is also the list of numeric keys a file may hold. A line that
 * can't be read stops the emission, and as no particle exists before the first tick, such a node
 * stays empty.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <random>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"

namespace engine {

struct Particles::State {
    struct Particle {
        Vec2 place;
        Vec2 speed;
        float age;
        float life;
        float angle;
    };

    // What the file says.
    Ref<SpriteFrame> picture;
    std::map<std::string, float, std::less<>> numbers{
        {"count", 50},   {"emitRate", 0},   {"duration", -1}, {"life", 1},     {"lifeVar", 0},
        {"speed", 0},    {"speedVar", 0},   {"angle", 90},    {"angleVar", 0}, {"gravityX", 0},
        {"gravityY", 0}, {"startSize", 16}, {"endSize", 16},  {"spin", 0}};
    Vec2 spread;
    Color startColor;
    Color endColor{255, 255, 255, 0};
    Blend blend = Blend::Normal;

    std::vector<Particle> alive;
    // A fixed seed: nodes made from the same file and stepped alike show the same particles.
    std::minstd_rand dice{20};
    float elapsed = 0;
    float owed = 0;  // particles due, with the fraction
    bool emitting = true;

    // `key` must be in the table above, as the found entry is used unchecked. `read` looks up a
    // file's keys itself for that reason.
    float number(std::string_view key) const { return numbers.find(key)->second; }
    float around(float middle, float reach) {
        return middle + reach * std::uniform_real_distribution<float>(-1, 1)(dice);
    }

    /// False for a line that means nothing.
    bool read(const std::string& key, std::istringstream& value) {
        if (key == "texture") {
            std::string file;
            value >> file;
            picture = SpriteFrame::load(file);
            if (!picture) log("no particle picture \"%s\"", file.c_str());
            // A missing picture is not a bad line: the particles run as usual, and `draw` shows
            // none of them.
            return true;
        }
        if (key == "startColor" || key == "endColor") {
            std::uint32_t rgba = 0;
            // FF800040 is split into the colour FF8000 and the low byte 40 for alpha.
            value >> std::hex >> rgba;
            (key == "startColor" ? startColor : endColor) = Color::hex(rgba >> 8, static_cast<std::uint8_t>(rgba));
            return !value.fail();
        }
        if (key == "blend") {
            std::string kind;
            value >> kind;
            blend = kind == "add" ? Blend::Add : Blend::Normal;
            return kind == "add" || kind == "normal";
        }
        if (key == "spread") {
            value >> spread.x >> spread.y;
            return !value.fail();
        }
        const auto known = numbers.find(key);
        if (known == numbers.end()) return false;
        value >> known->second;
        // Refuses numbers beyond 100000 either way. The value is in the table by then, but a
        // refusal ends both reading and emission.
        return !value.fail() && std::abs(known->second) <= 1e5f;
    }

    // Life is at least 0.01 seconds, since `draw` divides by it. The first angle lies anywhere in
    // a full turn if the particles spin, and is 0 if they don't.
    void emit() {
        const float angle = around(number("angle"), number("angleVar")) * float(M_PI) / 180;
        const float speed = around(number("speed"), number("speedVar"));
        alive.push_back({{around(0, spread.x), around(0, spread.y)},
                         {std::cos(angle) * speed, std::sin(angle) * speed},
                         0,
                         std::max(0.01f, around(number("life"), number("lifeVar"))),
                         around(0, number("spin") != 0 ? 180 : 0)});
    }

    void step(float seconds) {
        const Vec2 gravity{number("gravityX"), number("gravityY")};
        for (Particle& p : alive) {
            p.age += seconds;
            p.speed += gravity * seconds;
            p.place += p.speed * seconds;
            p.angle += number("spin") * seconds;
        }
        // The dead go before the emission below, so their places can be filled in the same step.
        std::erase_if(alive, [](const Particle& p) { return p.age >= p.life; });
        // Particles already in flight live on after the emission has ended.
        if (!emitting) return;
        const std::size_t most = static_cast<std::size_t>(std::clamp(number("count"), 0.0f, 2000.0f));
        const float rate = number("emitRate"), duration = number("duration");
        // With a rate, the fraction waits for the next step: 50 a second over 0.03 seconds owes
        // 1.5, emits one and keeps 0.5. Without a rate, the debt is the number of free places, so
        // the first step fills them all and later ones replace the dead.
        owed = rate > 0 ? owed + rate * seconds : static_cast<float>(most - std::min(most, alive.size()));
        // The debt is paid off even when there is no room; kept, it would pile up and burst out
        // once places came free.
        for (; owed >= 1; --owed) {
            if (alive.size() < most) emit();
        }
        elapsed += seconds;
        // Tested after emitting, so a duration of 0 still gives one step of particles. A negative
        // one doesn't end.
        if (duration >= 0 && elapsed >= duration) emitting = false;
    }
};

// Constructor and destructor stand here because the header only declares `State`, and the unique
// pointer needs the whole type.
Particles::Particles() : state_(std::make_unique<State>()) {}
Particles::~Particles() = default;

Ref<Particles> Particles::create(std::string_view file) {
    const std::string name(file);
    Ref<Particles> made = make<Particles>();
    std::istringstream text(Files::instance().readText(file));
    std::string line;
    // The second condition runs the body once for an empty text too, so that it is reported as a
    // bad first line.
    for (int number = 1; std::getline(text, line) || number == 1; ++number) {
        std::istringstream words(line);
        std::string key;
        words >> key;
        if (number == 1 ? key == "particle" : key.empty() || key[0] == '#' || made->state_->read(key, words)) continue;
        log("%s:%d: not a line of a particle file", name.c_str(), number);
        made->state_->emitting = false;
        break;
    }
    return made;
}

bool Particles::isEmitting() const { return state_->emitting; }

void Particles::onEnter() {
    Node::onEnter();
    every(this, &Particles::tick);
}

void Particles::tick(float seconds) { state_->step(std::min(seconds, 0.1f)); }  // a long pause is no burst

void Particles::draw(Renderer& renderer, const Affine& world, Color color) {
    const State& s = *state_;
    if (!s.picture) return;
    const float startSize = s.number("startSize"), endSize = s.number("endSize");
    for (const State::Particle& p : s.alive) {
        const float share = std::min(1.0f, p.age / p.life);
        const auto mix = [&](float from, float to) { return from + (to - from) * share; };
        // Mixes start and end by age, then scales by the node's own channel: halfway from 255 to 0
        // is 127.5, which an own value of 128 turns into 64.
        const auto channel = [&](int from, int to, int own) {
            return static_cast<std::uint8_t>(mix(static_cast<float>(from), static_cast<float>(to)) *
                                             static_cast<float>(own) / 255);
        };
        const Color look{channel(s.startColor.r, s.endColor.r, color.r), channel(s.startColor.g, s.endColor.g, color.g),
                         channel(s.startColor.b, s.endColor.b, color.b),
                         channel(s.startColor.a, s.endColor.a, color.a)};
        const float size = mix(startSize, endSize), angle = p.angle * float(M_PI) / 180;
        const Affine place{std::cos(angle), -std::sin(angle), std::sin(angle), std::cos(angle), p.place.x, p.place.y};
        renderer.picture(s.picture->texture, s.picture->rect, {-size / 2, -size / 2, size, size}, world * place, look,
                         false, s.blend);
    }
}

}  // namespace engine
