#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Object.h"
#include "net/Message.h"

class Connection;
class UIMessgaeLayer;

/// The client end of the game protocol: a login connection until a zone is chosen, then the main one.
///
/// Once a frame it hands at most one message per connection to whoever waits for it, fails what waited for more than
/// 30 s and, when that happens or the device's network changes, connects anew. Everything here belongs to the main
/// thread.
class NetService : public engine::Object {
public:
    static NetService* getInstance();
    ~NetService() override;

    /// Connects, up to 10 s. A connection that is open already is closed instead: false.
    bool regist(SOCKET_SERVICE_TYPE type, const std::string& address, int port);
    void unRegist(SOCKET_SERVICE_TYPE type);
    bool isOpen(SOCKET_SERVICE_TYPE type) const;

    /// Sends a request and returns at once; the reply reaches `callback` in a later frame, as does status 999 when none
    /// came. When sending fails, status 998 reaches it within this call, so show the busy overlay first. While the
    /// connection is being restored nothing is sent and nobody is called.
    ///
    /// `bodyLength` 0 is the length registered for the command. A shorter body is filled up with zeros, a longer cut.
    void sendMsg(SOCKET_SERVICE_TYPE type, int command, const MemWR& body, ReplyCallback callback, int bodyLength = 0);
    /// The same, but blocks until the reply is there: 1 to 30 s. Status 998 or 999 when there is none.
    FullMessage sendMsgAndWait(SOCKET_SERVICE_TYPE type, int command, const MemWR& body, int bodyLength = 0);
    /// Fetches the code that signs all further requests.
    bool versionCheck();

    /// The next sequence number; the calling thread's last one, which is that of the request it sent last.
    int getSequnce();
    int getCurSequnce() const;
    /// 4 bytes.
    const std::uint8_t* getScode() const { return scode_.data(); }
    static std::uint32_t md5Transform(int command, const std::uint8_t* code);

    /// Who hears a command that the server sends by itself on the main connection. The first one stays.
    void registServerPush(int command, ReplyCallback callback);
    bool isMsgPugh(int command) const { return pushHandlers_.contains(command); }
    /// When a request of this command isn't answered, the connection stays as it is.
    void setHandReconnectCommand(int command) { handReconnectCommands_.insert(command); }
    bool isNeedHandConnect(int command) const { return handReconnectCommands_.contains(command); }

    /// Withdraws the oldest request on the main connection with that member, of that target if the callback names one.
    void removeMainServiceEvent(const ReplyCallback& callback);
    /// Withdraws all requests of a target on the main connection.
    void removeMainServiceAllEvent(const engine::Object* target);
    /// Withdraws all requests, nobody is called.
    static void reset();
    /// The same, and closes the reconnect box.
    void ClearData();
    /// Withdraws those of the current connection.
    void ClearMsgMapData();

    bool isLoginType() const { return loginType_; }
    /// While this holds, requests are dropped.
    bool GetReconnectIng() const { return reconnecting_; }
    static void closeWaitingLayer();

    /// Restarts the current connection. The login connection can't be restored: the player is logged out.
    void RestNetData();
    /// Back to the splash, with nothing left of the account's connection.
    void DodingLogout(float = 0);

    /// The pump, called in every frame.
    void dispatchCallbacks(float = 0);

private:
    friend engine::Ref<NetService> engine::make<NetService>();
    NetService();

    /// One of the two connections with what outlives it: requests and messages stay when it is restarted.
    struct Channel {
        const SOCKET_SERVICE_TYPE type;
        IP_INFO server{};
        std::shared_ptr<Connection> connection{};  // null while closed
        std::map<int, CallBackContent> pending{};  // by sequence number
        std::deque<FullMessage> inbox{};           // left by a closed connection
    };
    Channel& channel(SOCKET_SERVICE_TYPE type) { return type == LOGIN_SERVICE ? login_ : main_; }
    Channel& current() { return loginType_ ? login_ : main_; }
    static void closeConnection(Channel& channel);

    /// Body length 0 is the registered one, -1 none at all.
    std::vector<std::uint8_t> makeFrame(int command, int sequence, const MemWR& body, int bodyLength) const;
    /// From any thread.
    FullMessage sendAndWait(Connection& connection, int command, const MemWR& body, int bodyLength);

    static std::optional<FullMessage> popMsg(Channel& channel);
    void dispatchEvent(Channel& channel);
    void checkEventTimesOut(Channel& channel);
    /// Fails every request of the channel and restarts the current connection.
    void TimesOutConnect(Channel& channel);
    void DoingHead();

    /// Re-admits the client to the game server, on a thread of its own.
    void startReconnect();
    void endReconnect(bool admitted);
    /// Ends the thread; what it still reports is ignored.
    void abandonReconnect();
    /// Lets the player go on after a restart, whatever came of it.
    void freeScreens();

    void NotifyReconnect();
    void NotifyUserLogout();
    /// Never called, as nobody posts `news::kSocketLost`. A lost connection shows when something is sent: `sendMsg`
    /// asks for the reconnect box, `DoingHead` closes the connection.
    void NotifyUnRegistSocket();
    void PushAlreadyLogin(engine::Node*, const FullMessage& push);
    /// The box that says so follows the player into the next scene.
    void keepThrownOut();

    Channel login_{LOGIN_SERVICE};
    Channel main_{MAIN_SERVICE};
    std::map<int, ReplyCallback> pushHandlers_;  // by command
    std::set<int> handReconnectCommands_;
    std::array<std::uint8_t, 4> scode_{};
    std::atomic<int> sequence_ = 1;  // the last one given out, as is the next
    int heartSequence_ = 1;
    int dispatchCount_ = 0;  // frames since the last heartbeat
    std::optional<SOCKET_SERVICE_TYPE> heartbeatOn_ = LOGIN_SERVICE;
    bool loginType_ = true;          // the login connection is the current one
    bool netError_ = false;          // the next frame shows the reconnect box
    bool restartRequested_ = false;  // the device's network has changed
    bool reconnecting_ = false;
    bool droppedRequest_ = false;  // its screen may still show the busy overlay
    engine::WeakRef<UIMessgaeLayer> thrownOut_;
    std::thread reconnector_;
    int reconnectRound_ = 0;
};
