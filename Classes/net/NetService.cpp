/*
 * Carries requests and replies over two channels, driven by one call per frame. A request goes out
 * under a sequence number, and its callback waits in the channel's pending map under that number
 * until a reply, a timeout or a withdrawal takes it out. A failed send or a changed network only
 * sets a flag, which a later frame turns into the reconnect box or a restart. Restarting the main
 * connection opens it again and asks for admission on a second thread, which reports back through
 * the director; restarting the login connection ends in a log-out.
 */
#include "net/NetService.h"

#include <openssl/evp.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "base/ResultCode.h"
#include "data/DataService.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "net/Connection.h"
#include "net/MsgModule.h"
#include "platform/PlatFormSdk.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/WelcomeLayer.h"

namespace {

constexpr int kFramesBetweenHeartbeats = 3000;  // 50 s
constexpr int kVersionCheck = 1001;
constexpr int kRoleBase = 3001;

engine::Ref<NetService> instance;
// One per thread, so that requests of the reconnect thread don't change what the main thread reads
// as its last number.
thread_local int lastSequence = 1;

// Numbers run from 1 to 10000 and start over: 9999 gives 10000, 10000 gives 1.
int following(int sequence) { return sequence < 10000 ? sequence + 1 : 1; }

FullMessage failure(int status) {
    FullMessage message;
    message.status = status;
    return message;
}

void call(const ReplyCallback& callback, const FullMessage& message) {
    if (callback.target()) engine::log("回调节点计数器[%d]", callback.target()->refCount());
    callback(nullptr, message);
}

/// A screen that has gone doesn't close the busy overlay it left.
void closeOverlayOf(const CallBackContent& request) {
    // The overlay must still be the one that stood at the send; one shown since then belongs to
    // somebody else and stays.
    if (request.callback && request.overlay && request.overlay.get() == WaitingLayer::busy())
        WaitingLayer::closeLyaer();
}

}  // namespace

NetService* NetService::getInstance() {
    if (!instance) {
        instance = engine::make<NetService>();
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance;
}

NetService::NetService() {
    engine::Scheduler::instance().every(this, &NetService::dispatchCallbacks);
    auto& notifications = engine::Notifications::instance();
    notifications.observe(this, &NetService::NotifyReconnect, news::kNetChange);
    notifications.observe(this, &NetService::NotifyUserLogout, news::kLogOut);
    notifications.observe(this, &NetService::NotifyUnRegistSocket, news::kSocketLost);
    // Command 0 is also the heartbeat's, so an answer to one on the main connection would end up
    // in this handler too, which acts on a single status.
    registServerPush(0, {this, &NetService::PushAlreadyLogin});
}

NetService::~NetService() {
    closeConnection(login_);
    // The reconnect thread may still be waiting on the main connection, so that is closed before
    // the join.
    closeConnection(main_);
    abandonReconnect();
}

// --- Connections ---

bool NetService::regist(SOCKET_SERVICE_TYPE type, const std::string& address, int port) {
    Channel& opened = channel(type);
    if (opened.connection) {
        unRegist(type);
        return false;
    }
    // Set before the attempt, so even a connection that fails to open becomes the current one,
    // which RestNetData restarts.
    loginType_ = type == LOGIN_SERVICE;
    if (loginType_) {
        // unRegist clears the heartbeat of a login connection only if it is set to that one.
        // Setting it here makes a failed attempt leave no heartbeat at all.
        heartbeatOn_ = LOGIN_SERVICE;
        netError_ = false;  // of the last session, whose screen was still there after the log-out
    }
    opened.server = {address, port};
    opened.connection = Connection::open(opened.server, type);
    if (!opened.connection) {
        unRegist(type);
        return false;
    }
    heartbeatOn_ = type;
    return true;
}

void NetService::unRegist(SOCKET_SERVICE_TYPE type) {
    closeConnection(channel(type));
    // The main connection keeps its heartbeat when the login connection is closed after it was made.
    if (type == MAIN_SERVICE || heartbeatOn_ == LOGIN_SERVICE) heartbeatOn_.reset();
}

bool NetService::isOpen(SOCKET_SERVICE_TYPE type) const {
    return (type == LOGIN_SERVICE ? login_ : main_).connection != nullptr;
}

void NetService::closeConnection(Channel& channel) {
    if (!channel.connection) return;
    // What had arrived by now moves to the inbox and still reaches its callbacks in later frames.
    // The pending requests aren't touched.
    channel.connection->close();
    while (auto message = channel.connection->popMsg()) channel.inbox.push_back(std::move(*message));
    channel.connection = nullptr;
}

// --- Requests ---

int NetService::getSequnce() {
    int last = sequence_;
    // When another thread was faster, the exchange fails and loads its number into `last`, so the
    // next round counts on from there and no two threads draw the same step.
    while (!sequence_.compare_exchange_weak(last, following(last))) {
    }
    return lastSequence = following(last);
}

int NetService::getCurSequnce() const { return lastSequence; }

std::uint32_t NetService::md5Transform(int command, const std::uint8_t* code) {
    // The code's four bytes, then the low 16 bits of the command, low byte first: command 3001
    // adds 0xB9 and 0x0B.
    const std::uint8_t text[6] = {code[0],
                                  code[1],
                                  code[2],
                                  code[3],
                                  static_cast<std::uint8_t>(command),
                                  static_cast<std::uint8_t>(command >> 8)};
    std::uint8_t digest[EVP_MAX_MD_SIZE];
    EVP_Digest(text, sizeof text, digest, nullptr, EVP_md5(), nullptr);
    // The first four of the digest's hexadecimal letters, in their order on the wire.
    constexpr char kLetters[] = "0123456789abcdef";
    std::uint32_t sign = 0;
    for (int i = 0; i < 4; ++i) {
        // Even letters come from the high half of a digest byte, odd ones from the low half. A
        // digest that begins 3A 7F gives "3a7f", packed with the first letter lowest as
        // 0x66376133.
        const int half = i % 2 == 0 ? digest[i / 2] >> 4 : digest[i / 2] & 15;
        sign |= static_cast<std::uint32_t>(kLetters[half]) << (8 * i);
    }
    return sign;
}

std::vector<std::uint8_t> NetService::makeFrame(int command, int sequence, const MemWR& body, int bodyLength) const {
    // A negative length means a header alone. 0 can't mean that, as it asks the register.
    const int length = bodyLength != 0 ? std::max(bodyLength, 0) : MsgModule::getInstance()->getBodySize(command);
    Header header;
    header.bodySize = length;
    header.command = command;
    header.signOrStatus = md5Transform(command, scode_.data());
    header.sequence = sequence;
    MemWR head(Header::kSize);
    header.write(head);
    // The vector starts out as zeros. With a length of 20, a body of 12 bytes leaves 8 zeros at
    // the end, and of a body of 30 bytes only 20 are copied.
    std::vector<std::uint8_t> frame(Header::kSize + length);
    std::memcpy(frame.data(), head.getMemData(), Header::kSize);
    const int written = std::min(length, body.getWriteLength());
    if (written > 0) std::memcpy(frame.data() + Header::kSize, body.getMemData(), written);
    return frame;
}

void NetService::sendMsg(SOCKET_SERVICE_TYPE type, int command, const MemWR& body, ReplyCallback callback,
                         int bodyLength) {
    if (reconnecting_) {
        // This sender's callback will not run, so freeScreens has to close the overlay it may have
        // shown.
        droppedRequest_ = true;
        return;
    }
    Channel& to = channel(type);
    CallBackContent request{std::move(callback), GlobalFunction::getCurrentTime(), command, WaitingLayer::busy()};
    const int sequence = getSequnce();
    if (!to.connection || !to.connection->send(makeFrame(command, sequence, body, bodyLength))) {
        // The request isn't in the pending map yet, so no later timeout can call it a second time.
        request.callback(nullptr, failure(ResultCode::kSendFailed));
        closeWaitingLayer();
        netError_ = true;
        return;
    }
    engine::log("----send[%d][%d][%ld]-----", sequence, command, static_cast<long>(request.sendTime));
    // Filing it after the send loses no reply, since replies are handed out by dispatchEvent on
    // this same thread.
    to.pending.try_emplace(sequence, std::move(request));
}

FullMessage NetService::sendMsgAndWait(SOCKET_SERVICE_TYPE type, int command, const MemWR& body, int bodyLength) {
    // A pointer of its own keeps the connection alive during the blocking call, even if the
    // channel lets go of it.
    const auto connection = channel(type).connection;
    FullMessage reply =
        connection ? sendAndWait(*connection, command, body, bodyLength) : failure(ResultCode::kSendFailed);
    // A timeout is left to the caller; only a failed send brings up the reconnect box.
    if (reply.status == ResultCode::kSendFailed) netError_ = true;
    return reply;
}

FullMessage NetService::sendAndWait(Connection& connection, int command, const MemWR& body, int bodyLength) {
    const int sequence = getSequnce();
    FullMessage reply = connection.request(makeFrame(command, sequence, body, bodyLength), sequence, command);
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        engine::log("send_code[%d]res_code[%s]", command, GlobalFunction::getMsgCode(reply.status).c_str());
    }
    return reply;
}

bool NetService::versionCheck() {
    MemWR body;
    body.writeString("1.1.1.1.0.abcd");
    const FullMessage reply = sendMsgAndWait(LOGIN_SERVICE, kVersionCheck, body);
    if (!GlobalFunction::isMsgSuccess(reply.status) || reply.body.size() < scode_.size()) return false;
    // The first four bytes of the reply become the code that md5Transform mixes into later
    // headers. After a failure the previous code stays.
    std::copy_n(reply.body.begin(), scode_.size(), scode_.begin());
    return true;
}

void NetService::registServerPush(int command, ReplyCallback callback) {
    ReplyCallback& handler = pushHandlers_[command];
    // A handler that is no longer alive makes room for the new one.
    if (!handler.alive()) handler = std::move(callback);
}

void NetService::removeMainServiceEvent(const ReplyCallback& callback) {
    // A living callback without a target names just the member, so it matches a waiting request of
    // any target. Otherwise the whole callback must be equal.
    const bool ofAnybody = callback.alive() && !callback.target();
    const auto found = std::find_if(main_.pending.begin(), main_.pending.end(), [&](const auto& entry) {
        const ReplyCallback& waiting = entry.second.callback;
        return ofAnybody ? waiting.sameMember(callback) : waiting == callback;
    });
    if (found != main_.pending.end()) main_.pending.erase(found);
}

void NetService::removeMainServiceAllEvent(const engine::Object* target) {
    std::erase_if(main_.pending, [&](const auto& entry) { return entry.second.callback.targets(target); });
}

void NetService::reset() {
    // Looks at the pointer rather than asking getInstance, which would create a service just to
    // empty it.
    if (!instance) return;
    instance->login_.pending.clear();
    instance->main_.pending.clear();
}

void NetService::ClearData() {
    reset();
    ReConnectLayer::closeLyaer();
}

void NetService::ClearMsgMapData() { current().pending.clear(); }

void NetService::closeWaitingLayer() { WaitingLayer::closeLyaer(); }

// --- Every frame ---

void NetService::dispatchCallbacks(float) {
    keepThrownOut();
    // Must come before the next check: NotifyReconnect has set `reconnecting_` as well, so the
    // other way round the restart would never run.
    if (restartRequested_) RestNetData();
    if (reconnecting_) return;
    if (netError_) {
        netError_ = false;
        ReConnectLayer::showLayer();
        return;
    }
    dispatchEvent(login_);
    dispatchEvent(main_);
    // Frames that returned above don't count, so the pause between heartbeats grows by them.
    if (++dispatchCount_ == kFramesBetweenHeartbeats) {
        dispatchCount_ = 0;
        DoingHead();
    }
}

std::optional<FullMessage> NetService::popMsg(Channel& channel) {
    // Messages left by the closed connection are older than those of its successor and go first.
    if (channel.inbox.empty()) return channel.connection ? channel.connection->popMsg() : std::nullopt;
    std::optional<FullMessage> message(std::move(channel.inbox.front()));
    channel.inbox.pop_front();
    return message;
}

void NetService::dispatchEvent(Channel& channel) {
    if (const auto message = popMsg(channel)) {
        ReplyCallback callback;
        const auto push = pushHandlers_.find(message->command);
        // On the main connection the push handler wins over a request with the same sequence
        // number, which then stays in the pending map.
        if (channel.type == MAIN_SERVICE && push != pushHandlers_.end()) {
            callback = push->second;
        } else if (const auto request = channel.pending.extract(message->sequence)) {
            // The entry has left the map before the callback runs, so the callback may send or
            // withdraw requests.
            callback = request.mapped().callback;
            if (!callback.alive()) closeOverlayOf(request.mapped());
        }
        if (callback.alive()) {
            call(callback, *message);
        } else {
            engine::log("%s:\r\nlost content",
                        channel.type == LOGIN_SERVICE ? "dispatchLoginEvent" : "dispatchMainEvent");
        }
        return;
    }
    // After a pause of the whole program the replies lie in the inbox, so only an empty one tells who waits in vain.
    // The server pushes far less than a message a frame, so that it is empty soon.
    checkEventTimesOut(channel);
}

void NetService::checkEventTimesOut(Channel& channel) {
    const std::int32_t now = GlobalFunction::getCurrentTime();
    for (auto entry = channel.pending.begin(); entry != channel.pending.end();) {
        const CallBackContent& request = entry->second;
        // Commands with a push handler are exempt, because on the main connection their replies go
        // to that handler and would never clear the entry. Exactly 30000 ms is still in time.
        if (isMsgPugh(request.command) || passedBetween(request.sendTime, now) <= kReplyTime) {
            ++entry;
            continue;
        }
        engine::log("-----[%d]异步超时-----", request.command);
        if (!isNeedHandConnect(request.command)) {
            TimesOutConnect(channel);
            // The map that `entry` points into has been emptied, so the walk can't go on.
            return;
        }
        const auto failed = channel.pending.extract(entry);
        call(failed.mapped().callback, failure(ResultCode::kTimedOut));
        // The callback may have changed the map, so the walk starts afresh at the first number
        // above the failed one.
        entry = channel.pending.upper_bound(failed.key());
    }
}

void NetService::TimesOutConnect(Channel& channel) {
    // The numbers are copied first, since callbacks may add or remove entries while the loop runs.
    std::vector<int> sequences;
    for (const auto& entry : channel.pending) sequences.push_back(entry.first);
    for (const int sequence : sequences) {
        // A callback may have withdrawn it.
        if (const auto request = channel.pending.extract(sequence)) {
            call(request.mapped().callback, failure(ResultCode::kTimedOut));
        }
    }
    channel.pending.clear();
    closeWaitingLayer();
    RestNetData();
}

void NetService::DoingHead() {
    heartSequence_ = following(heartSequence_);
    if (!heartbeatOn_) return;
    Channel& to = channel(*heartbeatOn_);
    if (!to.connection) return;
    // Length -1 gives a bare header; 0 would look up a registered length for command 0.
    const std::vector<std::uint8_t> frame = makeFrame(0, heartSequence_, MemWR(), -1);
    const bool sent = to.connection->send(frame);
    engine::log("send %s heat beat[%ld][%d] continue...", to.type == LOGIN_SERVICE ? "login" : "main",
                sent ? static_cast<long>(frame.size()) : -1L, heartSequence_);
    // With the connection gone, the next sendMsg on this channel fails and asks for the reconnect
    // box.
    if (!sent) closeConnection(to);
}

// --- Restart and log-out ---

void NetService::RestNetData() {
    engine::log("网络重练开始");
    WaitingLayer::closeLyaer();
    WaitingLayer::ShowConnectLayer();
    if (loginType_) {
        unRegist(LOGIN_SERVICE);
        freeScreens();
        PlatFormSdk::getInstance()->closeLogin();
        DodingLogout();
    } else {
        unRegist(MAIN_SERVICE);
        // The old thread has to be joined before startReconnect assigns a new one, as assigning to
        // a joinable std::thread terminates the program.
        abandonReconnect();
        // A copy, because regist takes the host by reference and assigns to `main_.server` itself.
        const IP_INFO server = main_.server;
        if (regist(MAIN_SERVICE, server.host, server.port)) {
            startReconnect();
        } else {
            // A failed restart brings up the box after a timeout, but not when it was the device's
            // network that changed.
            netError_ = netError_ || !restartRequested_;
            freeScreens();
        }
    }
    restartRequested_ = false;
}

void NetService::startReconnect() {
    MemWR session;
    session.writeType(DataService::getInstance()->getSessionID());
    // The thread shares ownership of the connection. It may use the plain `this` because the
    // destructor joins it; the report runs later and so goes through the weak reference.
    reconnector_ = std::thread([this, session, connection = main_.connection, round = reconnectRound_,
                                self = engine::WeakRef<NetService>(this)] {
        bool admitted = false;
        for (int attempt = 0; attempt < 2 && !admitted; ++attempt) {
            admitted = GlobalFunction::isMsgSuccess(sendAndWait(*connection, kRoleBase, session, 0).status);
        }
        // Screens and flags belong to the main thread. If round 4 is abandoned, the counter stands
        // at 5 and the late report of round 4 is ignored.
        engine::Director::instance().runOnMain([self, round, admitted] {
            if (self && self->reconnectRound_ == round) self->endReconnect(admitted);
        });
    });
}

void NetService::endReconnect(bool admitted) {
    freeScreens();
    if (admitted) {
        engine::notify(news::kReconnected);
    } else {
        netError_ = true;
    }
    engine::log("网络重连结束");
}

void NetService::abandonReconnect() {
    // Raised before the join, so that whatever the thread posts while it is being waited for is
    // already out of date.
    ++reconnectRound_;
    if (reconnector_.joinable()) reconnector_.join();
}

void NetService::freeScreens() {
    WaitingLayer::CloseConncetLayer();
    reconnecting_ = false;
    if (droppedRequest_) closeWaitingLayer();
    droppedRequest_ = false;
}

void NetService::DodingLogout(float) {
    // Makes the repeating timer of NotifyUserLogout fire once. A log-out that comes from
    // RestNetData also cancels one still scheduled.
    engine::Scheduler::instance().stop(this, &NetService::DodingLogout);
    engine::notify(news::kSessionEnds);
    closeWaitingLayer();
    // Otherwise keepThrownOut would carry the box on into the welcome scene.
    if (thrownOut_) thrownOut_->remove();
    UIModelLayer::clearPrestrainLayer();
    engine::Director& director = engine::Director::instance();
    director.popToRoot();
    GlobalFunction::clearTexture();
    director.replace(WelcomeLayer::scene());

    unRegist(MAIN_SERVICE);
    abandonReconnect();
    freeScreens();
    // Has to follow unRegist, which moves unread messages into this inbox; cleared earlier, they
    // would be handed out in the next session.
    main_.inbox.clear();  // pushes of this account
    netError_ = restartRequested_ = false;
    ClearData();
}

void NetService::NotifyReconnect() {
    if (reconnecting_) return;
    engine::log("通知切换网络");
    // Requests are dropped from this moment on, while the restart itself waits for the next frame.
    // A second notice in between is ignored.
    restartRequested_ = reconnecting_ = true;
}

void NetService::NotifyUserLogout() { engine::Scheduler::instance().every(this, &NetService::DodingLogout, 1); }

void NetService::NotifyUnRegistSocket() {
    engine::log("网络掉线，开始处理");
    if (!reconnecting_) {
        unRegist(current().type);
        ClearMsgMapData();
    }
    engine::log("网络掉线，结束处理");
}

void NetService::PushAlreadyLogin(engine::Node*, const FullMessage& push) {
    if (push.status != ResultCode::kLoggedInElsewhere) return;
    const auto box = UIMessgaeLayer::create();
    engine::Scene* scene = engine::Director::instance().scene();
    if (!box || !scene) return;
    box->setDetail("您的帐号在另一设备登录，您被迫下线");
    box->setQuerenText("退出");
    box->setNeedEndGame(true);
    scene->addChild(box);
    thrownOut_ = box;
}

void NetService::keepThrownOut() {
    // `thrownOut_` is weak, so this reference keeps the box alive between leaving the old scene
    // and joining the new one.
    const engine::Ref<UIMessgaeLayer> box = thrownOut_.get();
    engine::Scene* scene = engine::Director::instance().scene();
    // A box without a parent has been taken down and must not come back.
    if (!box || !box->parent() || box->parent() == scene) return;
    box->detach();
    scene->addChild(box);
}
