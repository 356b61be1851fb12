/*
 * Plays the part of the channel's SDK in memory: calls are recorded as text, and callbacks run
 * through the director's main-thread queue. They carry a usual code unless answerNext has set
 * another for that call. The account and exit screens ask the player through a window that the
 * helper ask builds. login and logout share the session that getSid gives out.
 */
#include "platform/GameSdk.h"

#include <functional>
#include <limits>
#include <map>

#include "engine/core/Director.h"
#include "engine/node/Layer.h"
#include "engine/ui/Layout.h"
#include "platform/CallText.h"

namespace vexagamesdk {
namespace {

constexpr int kLeaves = -702, kStays = -703;

// Weak, because the scene holds the window: when the scene goes, this becomes empty by itself.
engine::WeakRef<engine::Widget> exitQuestion;
std::map<std::string, int> answers;
std::string session;
Callback loggedOut = nullptr;
bool inLogout = false;

template <class... Arguments>
void note(const char* name, const Arguments&... arguments) {
    CVEXAGameSdk::calls.push_back(callText(name, arguments...));
}

// Takes the set answer out of the map, so it holds for one call: after answerNext("login", 5) the
// next log-in gives 5 and the one after it 0.
int answerOf(const std::string& call, int usual) {
    const auto answer = answers.extract(call);
    return answer ? answer.mapped() : usual;
}

void later(Callback callback, int code) {
    if (!callback) return;
    engine::Director::instance().runOnMain([=] { callback(code, ""); });
}

/// A window of the channel over all of the game, with the buttons "leave" and "stay". Null without a scene.
engine::Widget* ask(const char* layout, const std::function<void(bool leaves)>& answer) {
    engine::Scene* scene = engine::Director::instance().scene();
    const auto question = scene ? engine::loadLayout(layout) : nullptr;
    if (!question) return nullptr;
    for (const bool leaves : {true, false}) {
        // The closure holds the window as a plain pointer. An owning one would let the window's
        // own button keep it alive.
        question->find<engine::Button>(leaves ? "leave" : "stay")
            ->onTouch([=, window = question.get()](engine::Widget*, engine::TouchCode code) {
                if (code != engine::TouchCode::Ended) return;
                // The answer goes first, since removing the window may destroy this closure and
                // what it captured.
                answer(leaves);
                window->remove();
            });
    }
    // The highest order puts the window above the rest of the scene, which keeps it alive from
    // here on.
    scene->addChild(question, std::numeric_limits<int>::max());
    return question.get();
}

}  // namespace

std::vector<std::string> CVEXAGameSdk::calls;
std::string CVEXAGameSdk::nextSid;

void CVEXAGameSdk::answerNext(const std::string& call, int code) { answers[call] = code; }

void CVEXAGameSdk::setLogLevel(int level) { note("setLogLevel", level); }
void CVEXAGameSdk::setOrientation(int orientation) { note("setOrientation", orientation); }
void CVEXAGameSdk::setLoginUISwitch(int value) { note("setLoginUISwitch", value); }
void CVEXAGameSdk::setLogoutCallback(Callback callback) {
    note("setLogoutCallback");
    loggedOut = callback;
}

void CVEXAGameSdk::initSDK(bool debugMode, int logLevel, int cpId, int gameId, int serverId, const char* serverName,
                           bool enablePayHistory, bool enableLogout, Callback callback) {
    note("initSDK", debugMode, logLevel, cpId, gameId, serverId, serverName, enablePayHistory, enableLogout);
    later(callback, answerOf("initSDK", 0));
}

void CVEXAGameSdk::login(Callback callback) {
    note("login");
    const int code = answerOf("login", 0);
    // The session changes at once, so getSid already gives the new one when the callback runs. Any
    // other code leaves the session as it was.
    if (code == 0) session = nextSid;
    later(callback, code);
}

std::string CVEXAGameSdk::getSid() { return session; }

void CVEXAGameSdk::logout() {
    note("logout");
    session.clear();
    // A log-out callback that calls logout itself would otherwise queue the next callback again
    // and again. The session is cleared in either case.
    if (inLogout || !loggedOut) return;
    engine::Director::instance().runOnMain([] {
        inLogout = true;
        // Looked up when the callback runs, so a code set between logout() and that moment still
        // counts.
        loggedOut(answerOf("logout", 0), "");
        inLogout = false;
    });
}

void CVEXAGameSdk::enterUserCenter(Callback callback) {
    note("enterUserCenter");
    // The code is taken when the screen is asked for, not when the player answers. The callback is
    // queued ahead of the log-out one.
    const auto close = [callback, code = answerOf("enterUserCenter", 0)](bool logsOut) {
        later(callback, code);
        if (logsOut) logout();
    };
    // Without a window nobody can choose, so the callback still comes but the player stays logged
    // in.
    if (!ask("channelAccount.csb", close)) close(false);
}

void CVEXAGameSdk::exitSDK(Callback callback) {
    note("exitSDK");
    // A second call while the window is up closes it and counts as "stay".
    if (exitQuestion && exitQuestion->isEntered()) {
        exitQuestion->remove();
        return later(callback, kStays);
    }
    exitQuestion = ask("channelExit.csb", [callback](bool leaves) { later(callback, leaves ? kLeaves : kStays); });
    // No window could be shown, so the game is let go rather than left without an answer.
    if (!exitQuestion) later(callback, kLeaves);
}

void CVEXAGameSdk::createFloatButton(Callback) { note("createFloatButton"); }
void CVEXAGameSdk::showFloatButton(float x, float y, bool visible) { note("showFloatButton", x, y, visible); }
void CVEXAGameSdk::notifyZone(const char* zoneName, const char* roleId, const char* roleName) {
    note("notifyZone", zoneName, roleId, roleName);
}
void CVEXAGameSdk::submitExtendData(const char* type, const char* json) { note("submitExtendData", type, json); }

void CVEXAGameSdk::pay(bool allowContinuousPay, float amount, int serverId, const char* roleId, const char* roleName,
                       const char* grade, const char* customInfo, const char* notifyUrl, const char* orderId,
                       PayCallback callback) {
    note("pay", allowContinuousPay, amount, serverId, roleId, roleName, grade, customInfo, notifyUrl, orderId);
    // Returns before answerOf, so a set code waits for the next payment that has a callback.
    if (!callback) return;
    // The order id is copied because the caller's text may be gone by then. The pointer that the
    // callback gets is valid only while it runs.
    engine::Director::instance().runOnMain(
        [=, order = std::string(orderId), code = answerOf("pay", 0)] { callback(code, order.c_str(), amount, 0, ""); });
}

}  // namespace vexagamesdk
