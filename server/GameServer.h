#pragma once

#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "server/Call.h"
#include "server/Http.h"
#include "server/Switch.h"

namespace loopback {

/// A request as it came.
struct Frame {
    int command = 0;
    std::uint32_t sign = 0;
    int sequence = 0;
    Bytes body;
    bool login = false;  // on the login port
};

/// The game server on real sockets: login and game protocol, HTTP, and a line for commands from outside.
///
/// It answers properly, keeps accounts, records and checks every frame, and misbehaves on demand. One thread of its own
/// does all of that; every function here may be called from any other.
class GameServer {
public:
    struct Options {
        std::string address = "127.0.0.1";  // parallel tests take different ones: 127.0.0.2 ...
        int loginPort = 9001, gamePort = 9002, httpPort = 9000, controlPort = 9003;
        std::string data;  // folder for accounts and reports; empty: nothing is kept
        std::string rules = Rules::builtFile();
        std::int64_t clock = 0;           // where its clock stands, in seconds since 1970; 0: it shows the true time
        std::string packages;             // the only folder from which updates are served; empty: none are
        bool keepsFrames = false;         // for a test; they would fill the memory
        std::function<void()> whenAlone;  // called once, when the last connection has closed or none came for a minute;
                                          // after that nobody is answered any more
    };
    /// Throws std::runtime_error when the rules are missing, the accounts unreadable, or a port or the folder is taken.
    explicit GameServer(const Options& options);
    ~GameServer();
    /// Stops answering and saves. False when the accounts couldn't be written.
    bool stop();

    // --- What came in ---
    /// Needs Options::keepsFrames.
    std::vector<Frame> frames(int command = -1);
    /// Every frame that broke the protocol. Tests expect none.
    std::vector<std::string> faults();
    void forget();  // both

    // --- Misbehaving ---
    void spoil(int command, const Switch& how);
    void behave(int command = -1);
    /// Sends the held answers of that command, ahead of the answer to any later request.
    void release(int command);

    // --- The world ---
    /// Looks at or changes it between two requests.
    void with(const std::function<void(World&)>& look);
    /// The role that logged in last; none before the first.
    void withRole(const std::function<void(World&, Role&)>& look);
    /// Runs one line of the control port (see Control.cpp) and gives its answer: "ok", a value, or "error: ...".
    std::string run(const std::string& line);

private:
    /// The control port is the first to be taken and the last to be given back: where nobody answers there any more,
    /// the accounts are saved and the next server may start.
    enum class Kind { kControl, kLogin, kGame, kHttp };
    /// A port that is taken. Throws std::runtime_error when it can't be had.
    struct Listener {
        Listener(const std::string& address, int port);
        ~Listener();
        Listener(const Listener&) = delete;
        Listener& operator=(const Listener&) = delete;
        int socket;
    };
    struct Piece {
        std::int64_t due = 0;  // milliseconds
        Bytes bytes;
    };
    struct Connection {
        int socket = -1;
        Kind kind = Kind::kLogin;
        Bytes in;
        std::list<Piece> out;
        Bytes joined;  // waits for the next answer
        std::shared_ptr<Client> client;
        std::uint64_t role = 0;
        std::uint32_t session = 0;
        bool deaf = false;
        bool closing = false;  // once everything is out
        bool dead = false;
    };
    using ConnectionRef = std::shared_ptr<Connection>;
    struct Late {
        std::int64_t due = 0;  // below 0: held
        int command = 0;
        std::weak_ptr<Connection> to;
        std::function<void(Connection&)> send;
    };

    void loop();
    void accept(int listener, Kind kind);
    void read(Connection& from);
    void readFrames(Connection& from);
    void readHttp(Connection& from);
    void readControl(Connection& from);
    void write(Connection& to);
    void sendDue(std::int64_t now);
    /// What happens without a request: the tournament, and visits to those who are playing.
    void followTheClock();
    int nextDue();

    void answer(Connection& from, const Frame& frame);
    void check(Connection& from, const Frame& frame, const Row* row);
    void fault(const std::string& what);
    void fault(const Frame& frame, const std::string& what);
    void giveSession(Call& call, Connection& from);
    void takeSession(Call& call, Connection& from);
    /// From now on the connection plays the account's role.
    void enterWorld(Connection& from, Client& client);
    void levelUp(Role& role);
    void reply(Connection& to, const Frame& request, int status, Bytes body, const Switch& how);
    void sendFrame(Connection& to, int command, int status, int sequence, const Bytes& body, const Switch& how = {});
    void sendPushes();
    std::string control(const std::string& line);
    std::string controlPush(std::istream& words);
    std::string controlSpoil(const std::string& verb, std::istream& words);
    std::string controlSet(const std::string& verb, std::istream& words);

    const Options options_;
    const std::array<Listener, 4> listeners_;  // by kind; taken before the folder, and given back after it
    std::recursive_mutex mutex_;               // guards all below
    World world_;
    std::int64_t clock_ = 0;  // of the world, when it was last followed
    Http http_;
    std::list<ConnectionRef> connections_;
    std::vector<Late> late_;
    std::map<int, Switch> switches_;
    std::map<std::uint32_t, std::shared_ptr<Client>> sessions_;
    std::vector<Frame> frames_;
    std::vector<std::string> faults_;
    std::uint64_t lastRole_ = 0;
    bool stop_ = false;
    int wake_ = -1;
    std::thread thread_;
};

}  // namespace loopback
