/*
 * Plays the game through engine::Input as a restless hand would, one random act after another.
 * act() draws a gesture, the gesture gets its target from aim(), frames() lets time pass, and
 * look() renews sight_, from which the next target comes. All chance is drawn from dice_, so the
 * order of the draws matters: one more or one less changes everything that a seed does afterwards.
 * changeWeather() spoils requests at the server and calmServer() undoes it, while goHome() and
 * follow() steer by the names of controls.
 */
#include "restless/RestlessPlayer.h"

#include "base/Format.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "game/Game.h"
#include "platform/AnalyticsSdk.h"
#include "platform/PlatformBridge.h"
#include "restless/StillTime.h"
#include "uiLogin/LoginService.h"

using engine::Key;
using engine::Vec2;

namespace {

// The acts lift or cancel the first two fingers before they return. Only the thumb may stay down
// from one act to the next.
constexpr int kFinger = 1, kSecondFinger = 2, kThumb = 3;
constexpr float kFrame = 1.0f / 60;

engine::Input& input() { return engine::Input::instance(); }

/// What leads out of a window, a talk, a fight or the login, the likeliest first.
constexpr const char* kWaysOut[] = {"stay", "quan",         "close",  "btn_OK", "btn_right", "anyWay",
                                    "back", "Button_Enter", "create", "ok",     "btnOK",     "btn_cancel"};

// Among them are a number too big for 32 bits, format signs, markup, a character of four bytes in
// UTF-8, a line break and a long line without blanks.
constexpr const char* kTexts[] = {
    "QUELTA888888",
    "曹孟德",
    "赵子龙",
    "7",
    "0",
    "-1",
    "99999999999",
    " ",
    "%s%n%d",
    "<n><t>&\"",
    "😀",
    "a\nb",
    "天下大势分久必合合久必分周末七国分争并入于秦及秦灭之后楚汉分争又并入于汉",
};

// Commands for the server, sent as they stand by tellServer().
constexpr const char* kNews[] = {
    "push mail 赏赐 请主公查收 2,9002,3 6,0,50",
    "push mail 告示 今日无事",
    "push report 0 80 0",
    "push report 1 120 5",
    "push report 2 0 9",
    "push notice 2 天下大势，分久必合",
    "push pay 20",
    "push pay 23",
    "push payfailed",
    "push elsewhere",
    "tournament signup",
    "tournament betting",
    "tournament semis",
    "tournament champion",
    "win",
    "lose",
};

}  // namespace

RestlessPlayer::RestlessPlayer(Session& session, unsigned seed) : session_(session), seed_(seed), dice_(seed) {
    // The callback refers to the session, so the destructor takes it back.
    stillTime::tellOfEachMove([&session] { session.server.with([](loopback::World&) {}); });
    launch();
}

RestlessPlayer::~RestlessPlayer() { stillTime::tellOfEachMove({}); }

void RestlessPlayer::act() {
    static constexpr struct {
        void (RestlessPlayer::*act)();
        int perMille;
    } kActs[] = {
        {&RestlessPlayer::tap, 600},
        {&RestlessPlayer::tapTwice, 50},
        {&RestlessPlayer::hold, 30},
        {&RestlessPlayer::drag, 90},
        {&RestlessPlayer::tapWithTwoFingers, 60},
        {&RestlessPlayer::pinch, 15},
        {&RestlessPlayer::restOrLiftThumb, 50},
        {&RestlessPlayer::loseTouch, 25},
        {&RestlessPlayer::turnWheel, 5},
        {&RestlessPlayer::type, 5},
        {&RestlessPlayer::pressBack, 10},
        {&RestlessPlayer::wait, 44},
        {&RestlessPlayer::leaveForAWhile, 15},
        {&RestlessPlayer::restart, 1},
    };
    ++acts_;
    const auto* chosen = kActs;
    // The shares in kActs must add up to 1000, or a high lot would run past the end of the table.
    // A lot of 640 loses 600 to tap and is 40, then loses 50 and falls below zero, so it means
    // tapTwice.
    for (int lot = below(1000); (lot -= chosen->perMille) >= 0;) ++chosen;
    input().keyboardTarget() && chance(70) ? type() : (this->*chosen->act)();
    // Now and then the next act comes before a reply can; with nothing to press he takes his time.
    if (chance(75)) frames(2, sight_.controls.empty() ? 0.5f : chance(50) ? 0.15f : 0.03f);
    look();
}

// --- Fingers ---

void RestlessPlayer::tap() { tapAt(aim()); }

// Without the frame in the middle, finger down and finger up reach the game between the same two
// frames.
void RestlessPlayer::tapAt(const Sight::Thing& thing) {
    say("taps", thing);
    input().touchDown(kFinger, thing.at);
    if (chance(30)) frames(1, 0.05f);
    input().touchUp(kFinger, thing.at);
    frames(1, 0.05f);
}

// Aims only once, so the second tap lands on the same place even if the first has changed what is
// there.
void RestlessPlayer::tapTwice() {
    const Sight::Thing thing = aim();
    tapAt(thing);
    tapAt(thing);
}

void RestlessPlayer::hold() {
    const Sight::Thing thing = aim();
    say("holds", thing);
    input().touchDown(kFinger, thing.at);
    // Three to seven frames, so 0.9 to 2.1 seconds.
    frames(3 + below(5), 0.3f);
    input().touchUp(kFinger, thing.at);
    frames(1, kFrame);
}

void RestlessPlayer::drag() {
    // Drawn in a statement of its own: C++ leaves the order of a call's arguments open, and a seed
    // would no longer promise the same game.
    const Sight::Thing from = aim();
    dragBetween(from, chance(50) ? aim().at : anywhere());
}

void RestlessPlayer::dragBetween(const Sight::Thing& from, Vec2 to) {
    say(strFormat("drags to %.0f,%.0f from", to.x, to.y), from);
    input().touchDown(kFinger, from.at);
    frames(1, chance(30) ? 0.6f : kFrame);
    // Of a way of 400 the finger has gone 12, 200 and 400 after these moves, with a frame after
    // each.
    for (const float share : {0.03f, 0.5f, 1.0f}) {
        input().touchMove(kFinger, from.at + (to - from.at) * share);
        frames(1, 0.04f);
    }
    input().touchUp(kFinger, to);
    frames(1, kFrame);
}

void RestlessPlayer::tapWithTwoFingers() {
    const Sight::Thing first = aim(), second = aim();
    say("puts one finger on", first);
    say("puts another on", second);
    input().touchDown(kFinger, first.at);
    input().touchDown(kSecondFinger, second.at);
    frames(1, 0.05f);
    input().touchUp(kFinger, first.at);
    // With a count of 0 no frame runs, and both fingers are lifted at once.
    frames(below(3), 0.1f);
    input().touchUp(kSecondFinger, second.at);
    frames(1, kFrame);
}

void RestlessPlayer::pinch() {
    say("moves two fingers about");
    for (const int finger : {kFinger, kSecondFinger}) input().touchDown(finger, aim().at);
    for (int step = 0; step < 2; ++step) {
        frames(1, 0.05f);
        for (const int finger : {kFinger, kSecondFinger}) input().touchMove(finger, anywhere());
    }
    // The fingers leave at new places, not where they were last moved to.
    for (const int finger : {kFinger, kSecondFinger}) input().touchUp(finger, anywhere());
    frames(1, kFrame);
}

/// The thumb stays down while he does other things.
void RestlessPlayer::restOrLiftThumb() {
    // Asks the input rather than a flag of his own, because goHome() and launch() cancel touches
    // and the thumb with them.
    if (input().isDown(kThumb)) {
        say("lifts his thumb");
        input().touchUp(kThumb, thumb_);
    } else {
        const Sight::Thing thing = aim();
        say("rests his thumb on", thing);
        input().touchDown(kThumb, thumb_ = thing.at);
    }
    frames(1, kFrame);
}

void RestlessPlayer::loseTouch() {
    const Sight::Thing thing = aim();
    say("loses a touch on", thing);
    input().touchDown(kFinger, thing.at);
    frames(1, chance(30) ? 0.6f : kFrame);
    if (chance(50)) input().touchMove(kFinger, anywhere());
    input().touchCancel(kFinger);
    frames(1, kFrame);
}

void RestlessPlayer::turnWheel() {
    say("turns the wheel");
    // From -10 to 10, and 0 is possible too.
    input().wheel(anywhere(), static_cast<float>(below(21) - 10));
    frames(1, kFrame);
}

// --- Keys, and away from the screen ---

void RestlessPlayer::type() {
    const std::string text = oneOf(kTexts);
    say("types " + text);
    // Half the time up to 19 characters are erased first, which may be more than the field holds.
    for (int erased = chance(50) ? below(20) : 0; erased > 0; --erased) input().keyReleased(Key::Backspace);
    input().typed(text);
    if (chance(60)) input().keyReleased(Key::Enter);
    frames(1, kFrame);
}

void RestlessPlayer::pressBack() {
    say("presses back");
    input().keyReleased(Key::Back);
    frames(1, kFrame);
}

void RestlessPlayer::wait() {
    // Four frames of this length make 1, 2, 4 or 32 seconds. The doubled entry makes the shortest
    // wait twice as likely.
    constexpr float kFrameSeconds[] = {0.25f, 0.25f, 0.5f, 1, 8};
    const float seconds = oneOf(kFrameSeconds);
    say(strFormat("waits %g s", 4 * seconds));
    frames(4, seconds);
}

void RestlessPlayer::leaveForAWhile() {
    constexpr int kSeconds[] = {0, 2, 2, 20, 40, 600, 7200, 90000};
    const int seconds = oneOf(kSeconds);
    say(strFormat("leaves for %d s", seconds));
    engine::Window::instance().setBackground(true);
    // The whole absence is a single frame in the background, up to 90000 seconds or 25 hours long.
    frames(1, static_cast<float>(seconds));
    engine::Window::instance().setBackground(false);
    frames(1, kFrame);
}

void RestlessPlayer::restart() {
    say("ends the program");
    launch();
}

void RestlessPlayer::launch() {
    input().cancelTouches();
    session_.stage.restart();
    // Ends the previous GameApplication, if there is one, before it builds the new one.
    application_.emplace();
    application_->launched();
    // Numbers from the drand48 family follow from the seed too. It comes after launched(), so a
    // seed set in there wouldn't last.
    srand48(dice_());
    frames(2, kFrame);
    look();
}

// --- The server ---

void RestlessPlayer::changeWeather() {
    // The old mischief ends first, so that spoilt requests don't pile up from one weather to the
    // next.
    calmServer();
    if (chance(40)) {
        // Any request may be the next, so many are spoilt at a time, each only once.
        const int percent = chance(70) ? 10 : 50;
        for (int command = 1001; command < 7000; ++command) {
            if ((loopback::findRow(command) || command == 1006 || command == 3001) && chance(percent)) spoil(command);
        }
    }
    if (chance(30)) tellServer(oneOf(kNews));
    if (chance(5)) tellServer(strFormat("push level %d", role()->level + 1));
    if (chance(10)) {
        // Takes a copy of the name out of the world, since the command is sent only after with()
        // has returned.
        std::string rival;
        session_.server.with([&](loopback::World& world) { rival = oneOf(world.rivals())->name; });
        tellServer(chance(50) ? "push friend " + rival : "push letter " + rival + " 问候 别来无恙");
    }
    if (chance(10)) {
        say("hears from the phone that the network has changed");
        PlatformBridge::notifyReConnect();
    }
}

void RestlessPlayer::spoil(int command) {
    // All the ways are written out before one is picked, so the dice move on equally far whichever
    // it is. Refusals carry a code from 1001 to 1023, and cuts leave a number below 12 or below
    // 400.
    const std::string ways[] = {
        strFormat("hold %d", command),
        strFormat("delay %d %d", command, 1 + below(3)),
        strFormat("delay %d %d", command, 1 + below(40)),
        strFormat("refuse %d %d", command, 1001 + below(23)),
        strFormat("refuse %d 1009 body", command),
        strFormat("cut %d %d", command, below(12)),
        strFormat("cut %d %d", command, below(400)),
        strFormat("split %d 10,7", command),
        strFormat("silent %d", command),
        strFormat("close %d", command),
    };
    tellServer(oneOf(ways) + " x1");
    // Remembered so that calmServer() can release it.
    spoilt_.insert(command);
}

void RestlessPlayer::calmServer() {
    if (spoilt_.empty()) return;
    tellServer("normal");
    // The exchange empties spoilt_ while the loop walks the old set, so a second call finds
    // nothing to do and returns at once.
    for (const int command : std::exchange(spoilt_, {})) session_.server.release(command);
    stillTime::letOthersFinish();
}

void RestlessPlayer::tellServer(const std::string& command) {
    say("has a server that does: " + command);
    session_.server.run(command);
    stillTime::letOthersFinish();
}

// --- With a purpose ---

bool RestlessPlayer::goHome() {
    say("wants to go home");
    calmServer();
    // The thumb may still be resting on the screen from an earlier act.
    input().cancelTouches();
    for (int tries = 0; tries < 600; ++tries) {
        if (const Sight::Thing* settings = sight_.control("btn_config")) {
            tapAndLook(*settings);
            // The settings stay open on success, and whoever goes on from here has to close them.
            if (sight_.control("TextButton_About")) return true;
        }
        // No fight starts without a general: from one of the first cards to the middle cell.
        if (sight_.control("btn_left") && chance(30))
            dragBetween({.at = {chance(50) ? 80.0f : 200.0f, 510}}, {680, 295});
        // The zone that he has chosen may be closed.
        if (sight_.control("Button_Area") && chance(20)) follow({"Button_Area", "server"});
        // A login screen whose list of zones was cut before the first open one asks for no other.
        if (sight_.control("Button_Area") && LoginService::getInstance()->getZoneList().size() < 2) restart();
        // Each way out in sight is taken with a chance of 80%, so the first gets 80%, the second
        // 16% and the third 3.2%. A button that leads nowhere can't hold him forever.
        const auto* way = std::ranges::find_if(kWaysOut, [&](auto name) { return sight_.control(name) && chance(80); });
        if (way != std::end(kWaysOut)) {
            tapAndLook(*sight_.control(*way));
        } else {
            // Many a window closes by a tap beside it.
            const Sight::Thing thing = chance(60) ? Sight::Thing{.at = anywhere()} : aim();
            // A thing named "leave" is passed over; this costs one try, and the next one draws
            // anew.
            if (thing.name != "leave") tapAndLook(thing);
        }
    }
    return false;
}

void RestlessPlayer::follow(const std::vector<std::string>& way) {
    for (const std::string& name : way) {
        // Two numbers with a comma between them are a place; with anything else sscanf finds fewer
        // than two, and it is taken for a name.
        if (Vec2 place; std::sscanf(name.c_str(), "%f,%f", &place.x, &place.y) == 2) {
            tapAndLook({.at = place});
            continue;
        }
        // Five rounds of three frames give a control 3 seconds of game time to appear.
        for (int patience = 5; patience > 0 && !sight_.control(name); --patience) {
            frames(3, 0.2f);
            look();
        }
        // Gives up without an error, and the rest of the way is dropped.
        if (!sight_.control(name)) return;
        tapAndLook(*sight_.control(name));
    }
}

// The thing may lie inside sight_, which look() replaces, so it has to be used up before that.
void RestlessPlayer::tapAndLook(const Sight::Thing& thing) {
    tapAt(thing);
    frames(3, 0.25f);
    look();
}

// --- Eyes and time ---

void RestlessPlayer::look() {
    // A restart launches the program and looks again by itself, so there is nothing left to do
    // here.
    if (engine::Application::isQuitting()) return restart();
    sight_ = Sight::take();
    seen_.insert(sight_.windows.begin(), sight_.windows.end());
    // These hold only what has happened since the last look.
    session_.stage.posts.clear();
    session_.stage.sounds.clear();
    Analytics::calls.clear();
}

Sight::Thing RestlessPlayer::aim() {
    if (sight_.controls.empty() || chance(12)) {
        return {.at = sight_.rest.empty() || chance(25) ? anywhere() : oneOf(sight_.rest)};
    }
    // A control that he meets for the first time starts at 0, since the map adds it on access.
    const auto touches = [this](const Sight::Thing& thing) -> int& { return touched_[thing.window + thing.name]; };
    const Sight::Thing* best = &oneOf(sight_.controls);
    // Up to three others compete with the first pick, and one wins only if it was touched less; on
    // a tie the earlier stays.
    for (int others = below(4); others > 0; --others) {
        const Sight::Thing& other = oneOf(sight_.controls);
        if (touches(other) < touches(*best)) best = &other;
    }
    // What ends the game or a window he soon has enough of: there is more to find inside.
    const bool leaves = best->name == "close" || best->name == "back" || best->name == "TextButton_BangDing";
    // After one "close", a neighbour may be touched five times before the two are even.
    touches(*best) += leaves ? 5 : 1;
    return *best;
}

// The braces fix the order of the two draws, x before y. The places run from 0,0 to 1135,639.
Vec2 RestlessPlayer::anywhere() { return {static_cast<float>(below(1136)), static_cast<float>(below(640))}; }

void RestlessPlayer::frames(int count, float seconds) {
    for (int frame = 0; frame < count; ++frame) {
        // The clock and the engine get the same seconds, so the two stay in step.
        stillTime::pass(seconds);
        stillTime::holdMessages();
        engine::runFrame(seconds);
        stillTime::letOthersFinish();
    }
}

void RestlessPlayer::say(const std::string& what, const Sight::Thing& thing) const {
    // A thing at 0,0 counts as none, which is what the default argument gives.
    const std::string where = thing.at == Vec2{} ? ""
                                                 : strFormat(" %.0f,%.0f %s %s", thing.at.x, thing.at.y,
                                                             thing.window.c_str(), thing.name.c_str());
    engine::log("seed %u, act %d: he %s%s", seed_, acts_, what.c_str(), where.c_str());
}
