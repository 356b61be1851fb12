/*
 * Runs a game server on one thread: a poll loop accepts control, login, game and HTTP connections,
 * cuts their input into requests and answers them from one World. Requests that break the protocol
 * are recorded as faults, and switches set per command can delay, withhold, cut or garble a reply.
 * Answering puts bytes with a due time into a connection's queue; the loop sends them once they
 * are due. The loop holds mutex_ except while it polls. Methods for other threads take the same
 * lock, and those that may leave something to send also signal wake_ to end the poll early.
 */
#include "server/GameServer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <openssl/evp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstring>
#include <iostream>

#include "net/Message.h"

namespace loopback {

namespace {

// 16 MiB for a body, in a game frame as well as in HTTP, and 64 KiB for an HTTP head. The second
// limit also bounds a control line that has no newline yet.
constexpr std::size_t kLongestBody = 16 << 20, kLongestHead = 64 << 10;
constexpr std::size_t kMostFaults = 1000;
constexpr rlim_t kFileDescriptors = 32;    // that no connection may take: accounts and reports must be saved
constexpr std::int64_t kPatience = 60000;  // milliseconds for the first connection to come
constexpr int kLastSequence = 10000;

std::int64_t milliseconds() {
    using namespace std::chrono;
    // The steady clock doesn't jump when the system time is set, so due times stay comparable. The
    // world has a clock of its own, which may go back; see followTheClock.
    return duration_cast<std::chrono::milliseconds>(steady_clock::now().time_since_epoch()).count();
}

/// The first four letters of the digest over the signing code and the command's low two bytes.
std::uint32_t signatureOf(const Client& client, int command) {
    std::uint8_t text[6];
    std::copy(client.code.begin(), client.code.end(), text);
    // Low byte first: command 3001 is 0x0BB9, so 0xB9 goes here and 0x0B after it.
    text[4] = static_cast<std::uint8_t>(command);
    text[5] = static_cast<std::uint8_t>(command >> 8);
    std::uint8_t digest[EVP_MAX_MD_SIZE];
    EVP_Digest(text, sizeof text, digest, nullptr, EVP_md5(), nullptr);
    const char* hex = "0123456789abcdef";
    const char letters[] = {hex[digest[0] >> 4], hex[digest[0] & 15], hex[digest[1] >> 4], hex[digest[1] & 15]};
    std::uint32_t sign = 0;
    // The letters are copied as they lie in memory, so the number depends on the byte order. A
    // digest starting with 3f a2 gives the letters "3fa2", which a little-endian machine holds as
    // 0x32616633.
    std::memcpy(&sign, letters, 4);
    return sign;
}

/// How far a number lies ahead of another one; numbers start again at 1 after the last.
int ahead(int number, int of) { return (number - of + kLastSequence) % kLastSequence; }

}  // namespace

// The order of the listeners matters: the loop turns a listener's index into the Kind of the
// connections it accepts. A port that can't be opened throws here, before the thread exists.
GameServer::GameServer(const Options& options)
    : options_(options),
      listeners_{Listener{options.address, options.controlPort}, Listener{options.address, options.loginPort},
                 Listener{options.address, options.gamePort}, Listener{options.address, options.httpPort}},
      world_(options.rules, options.data, options.clock),
      http_(options.address + ":" + std::to_string(options.httpPort)) {
    // Non-blocking, because the loop reads it on each pass with the lock held, whether or not
    // anyone has signalled.
    wake_ = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    // Started last, since the loop uses the members set up before it.
    thread_ = std::thread([this] { loop(); });
}

GameServer::~GameServer() {
    // The thread has to be gone before the sockets and wake_ are closed, as it uses them. Nothing
    // else is locked below for the same reason.
    stop();
    for (const auto& connection : connections_) ::close(connection->socket);
    ::close(wake_);
}

// Can be called repeatedly: later calls find no thread to join and just save again. It must not be
// called from the loop's own thread, which can't join itself, nor with the lock held, which the
// loop needs to see stop_.
bool GameServer::stop() {
    {
        std::lock_guard lock(mutex_);
        stop_ = true;
    }
    eventfd_write(wake_, 1);
    if (thread_.joinable()) thread_.join();
    std::lock_guard lock(mutex_);
    return world_.save();
}

GameServer::Listener::Listener(const std::string& address, int port)
    : socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    const int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_port = htons(static_cast<std::uint16_t>(port));
    if (inet_pton(AF_INET, address.c_str(), &at.sin_addr) == 1 &&
        bind(socket, reinterpret_cast<sockaddr*>(&at), sizeof at) == 0 && listen(socket, 64) == 0)
        return;
    // Taken before close, which may change errno. The socket is closed by hand because the
    // destructor doesn't run for an object whose constructor throws.
    const std::string why = std::strerror(errno);
    ::close(socket);
    throw std::runtime_error("cannot listen on " + address + ":" + std::to_string(port) + ": " + why);
}

GameServer::Listener::~Listener() { ::close(socket); }

// --- The loop ---

void GameServer::loop() {
    std::vector<pollfd> polled;
    std::vector<ConnectionRef> who;
    // saveAt of 0 makes the first pass save. aloneAt gives the first connection a minute to come;
    // after that it follows the last pass that had a connection, so whenAlone runs soon after the
    // last one has gone.
    std::int64_t saveAt = 0, aloneAt = milliseconds() + kPatience;
    for (;;) {
        int wait = 0;
        {
            std::lock_guard lock(mutex_);
            if (stop_) return;
            polled.clear();
            // Connection i here belongs to entry i + listeners + 1 in polled, the extra one being
            // wake_. Connections accepted later in the pass are in neither list and wait for the
            // next poll.
            who.clear();
            for (const Listener& listener : listeners_) polled.push_back({listener.socket, POLLIN, 0});
            polled.push_back({wake_, POLLIN, 0});
            const auto now = milliseconds();
            for (const auto& connection : connections_) {
                short events = connection->deaf ? 0 : POLLIN;
                // Asks for POLLOUT only when something is due; an idle socket is nearly always
                // writable and would make poll return at once.
                if (!connection->out.empty() && connection->out.front().due <= now) events |= POLLOUT;
                polled.push_back({connection->socket, events, 0});
                who.push_back(connection);
            }
            wait = nextDue();
        }
        // The lock is free during the wait, which is when other threads get their turn.
        poll(polled.data(), polled.size(), wait);

        std::lock_guard lock(mutex_);
        eventfd_t ignored;
        eventfd_read(wake_, &ignored);
        for (std::size_t i = 0; i < listeners_.size(); ++i)
            if (polled[i].revents) accept(listeners_[i].socket, static_cast<Kind>(i));
        for (std::size_t i = 0; i < who.size(); ++i) {
            const auto events = polled[i + listeners_.size() + 1].revents;
            if (events & (POLLIN | POLLHUP | POLLERR)) read(*who[i]);
        }
        const auto now = milliseconds();
        // The order lets one pass finish its work: late replies and pushes enter the queues first,
        // then write sends what is due, and dead connections are removed last.
        sendDue(now);
        followTheClock();
        sendPushes();
        for (const auto& connection : connections_) write(*connection);
        connections_.remove_if([](const ConnectionRef& connection) {
            if (!connection->dead) return false;
            ::close(connection->socket);
            return true;
        });
        // Saves again after 200 ms, or after 5 seconds if save returned false.
        if (now >= saveAt) saveAt = now + (world_.save() ? 200 : 5000);
        if (!connections_.empty()) {
            aloneAt = now;
        } else if (options_.whenAlone && now >= aloneAt) {
            // Runs on the loop's thread with the lock held, and the loop ends with it.
            return options_.whenAlone();
        }
    }
}

// Sends the late replies whose time has come, in the order they were stored. A negative due time
// marks a reply held until release is called.
void GameServer::sendDue(std::int64_t now) {
    for (std::size_t i = 0; i < late_.size();) {
        if (late_[i].due < 0 || late_[i].due > now) {
            ++i;
            continue;
        }
        // Taken out of the list before it is sent; the next entry moves into place i, so i stays.
        // If the connection has been removed meanwhile, lock gives null and the reply is dropped.
        const Late due = std::move(late_[i]);
        late_.erase(late_.begin() + std::ptrdiff_t(i));
        if (const auto to = due.to.lock()) due.send(*to);
    }
}

void GameServer::followTheClock() {
    // exchange stores the new time and returns the old one, so this is true just when the world's
    // clock has gone back since the last pass.
    if (const auto now = world_.now(); now < std::exchange(clock_, now)) world_.cutTimes();
    world_.moveTournament();
    for (const auto& connection : connections_)
        if (Role* role = world_.role(connection->role); role && role->nextVisit <= world_.now())
            world_.settle(*role, true);
}

// Milliseconds that poll may wait: until the next late reply or queued piece, at most 500, so that
// the clock and the saving are looked after even when nothing arrives. Output already due isn't
// counted, as POLLOUT covers it.
int GameServer::nextDue() {
    const auto now = milliseconds();
    std::int64_t wait = 500;
    for (const auto& late : late_)
        if (late.due >= 0) wait = std::min(wait, late.due - now);
    for (const auto& connection : connections_)
        if (!connection->out.empty() && connection->out.front().due > now)
            wait = std::min(wait, connection->out.front().due - now);
    // An overdue reply gives a negative difference, which poll would take as waiting without end.
    return static_cast<int>(std::max<std::int64_t>(0, wait));
}

void GameServer::accept(int listener, Kind kind) {
    const int socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) return;
    // A new descriptor has the lowest free number.
    rlimit descriptors{};
    getrlimit(RLIMIT_NOFILE, &descriptors);
    // So the number shows how full the table is. With a limit of 1024, descriptor 991 is still
    // accepted and 992 is closed at once.
    if (static_cast<rlim_t>(socket) + kFileDescriptors >= descriptors.rlim_cur) {
        ::close(socket);
        return;
    }
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    auto connection = std::make_shared<Connection>();
    connection->socket = socket;
    connection->kind = kind;
    // A game connection gets its Client later, from the session it names in command 3001.
    if (kind == Kind::kLogin) connection->client = std::make_shared<Client>();
    connections_.push_back(connection);
}

void GameServer::read(Connection& from) {
    std::uint8_t bytes[65536];
    // Reads until the socket is empty, handling each chunk before the next, so that a request that
    // makes the connection dead or deaf stops the reading at once.
    while (!from.dead && !from.deaf) {
        const auto count = recv(from.socket, bytes, sizeof bytes, 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
        if (count <= 0) {
            from.dead = true;
            return;
        }
        from.in.insert(from.in.end(), bytes, bytes + count);
        switch (from.kind) {
            case Kind::kHttp:
                readHttp(from);
                break;
            case Kind::kControl:
                readControl(from);
                break;
            default:
                readFrames(from);
        }
    }
}

void GameServer::write(Connection& to) {
    const auto now = milliseconds();
    // Stops at the first piece not yet due, even if the socket could take more; this keeps the
    // bytes in order and the pauses between pieces real.
    while (!to.dead && !to.out.empty() && to.out.front().due <= now) {
        Bytes& bytes = to.out.front().bytes;
        const auto count = send(to.socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
        if (count < 0) to.dead = true;
        // After a partial send the rest stays at the front. On an error count is -1, and max keeps
        // the end of the range from lying before its beginning.
        if (count < std::ptrdiff_t(bytes.size()))
            bytes.erase(bytes.begin(), bytes.begin() + std::max<std::ptrdiff_t>(0, count));
        else
            to.out.pop_front();
    }
    // A closing connection lives until its queue is empty, so an HTTP answer goes out whole before
    // the socket is closed.
    if (to.closing && to.out.empty()) to.dead = true;
}

// --- The game protocol ---

void GameServer::readFrames(Connection& from) {
    while (!from.dead && !from.deaf && from.in.size() >= Header::kSize) {
        MemWR in(from.in.data(), Header::kSize);
        Header header;
        header.read(in);
        if (header.bodySize > kLongestBody) {
            fault("a body of " + std::to_string(header.bodySize) + " bytes");
            from.dead = true;
            return;
        }
        const auto end = std::size_t(Header::kSize) + header.bodySize;
        // The body isn't complete: the bytes stay in the buffer and the header is read again when
        // more arrive.
        if (from.in.size() < end) return;
        Frame frame;
        frame.command = static_cast<int>(header.command);
        frame.sign = header.signOrStatus;
        frame.sequence = static_cast<int>(header.sequence);
        frame.body.assign(from.in.begin() + Header::kSize, from.in.begin() + std::ptrdiff_t(end));
        frame.login = from.kind == Kind::kLogin;
        from.in.erase(from.in.begin(), from.in.begin() + std::ptrdiff_t(end));
        if (options_.keepsFrames) frames_.push_back(frame);
        answer(from, frame);
    }
}

void GameServer::fault(const std::string& what) {
    // Once the list is full, further faults are neither kept nor printed until forget empties it.
    if (faults_.size() >= kMostFaults) return;
    faults_.push_back(what);
    std::cerr << "gameserver: " << what << std::endl;
}

void GameServer::fault(const Frame& frame, const std::string& what) {
    fault("request " + std::to_string(frame.sequence) + " of command " + std::to_string(frame.command) + ": " + what);
}

// Records what is wrong with a request but refuses nothing; answer goes on either way. Heartbeats
// and commands 1006 and 3001 are accepted without a row, with bodies of 0, 1 and 4 bytes.
void GameServer::check(Connection& from, const Frame& frame, const Row* row) {
    const bool heartbeat = frame.command == 0;
    const std::size_t size = frame.command == 1006 ? 1 : frame.command == 3001 ? 4 : 0;
    if (!row && !heartbeat && !size) return fault(frame, "nobody sends this");
    if (row ? !fits(*row, frame.body) : frame.body.size() != size)
        fault(frame, std::to_string(frame.body.size()) + " bytes don't fit");
    if (!from.client) return;  // sent while the client is still being admitted again
    Client& client = *from.client;
    if (frame.command != 1001 && frame.sign != signatureOf(client, frame.command)) fault(frame, "wrong signature");
    // Heartbeats count separately from other requests. Both counts live in the Client, which the
    // connections of one session share, so they go on after a reconnect.
    int& last = heartbeat ? client.heartbeat : client.sequence;
    // The first number may be any in range, as last is 0 then. After 10000 the number 1 is one
    // step ahead; a step over 5000 counts as lying behind.
    const int step = last ? ahead(frame.sequence, last) : 1;
    const bool overtaken = !heartbeat && client.skipped.erase(frame.sequence) > 0;
    if (!overtaken) {
        if (frame.sequence < 1 || frame.sequence > kLastSequence || step == 0 || step > kLastSequence / 2)
            fault(frame, "the number doesn't follow " + std::to_string(last));
        // Remembers up to 19 numbers jumped over, so that they may still arrive late. From 5 to 8
        // this keeps 6 and 7; a 6 that comes afterwards is taken from skipped and leaves last at
        // 8. From 9999 to 2 it keeps 10000 and 1.
        for (int i = 1; !heartbeat && i < std::min(step, 20); ++i)
            client.skipped.insert((last + i - 1) % kLastSequence + 1);
        last = frame.sequence;
    }
    // roleAt is the offset of the role's id in the body, negative if there is none. The size is
    // checked again because a misfit above was merely recorded, and the copy must stay inside the
    // body.
    if (row && row->roleAt >= 0 && fits(*row, frame.body) && from.role) {
        std::uint64_t id = 0;
        std::memcpy(&id, frame.body.data() + row->roleAt, sizeof id);
        if (id != from.role) fault(frame, "role " + std::to_string(id) + " instead of " + std::to_string(from.role));
    }
}

void GameServer::answer(Connection& from, const Frame& frame) {
    sendPushes();  // a player hears of what came before his request before he gets its reply
    // The session tells whose connection this is, so it comes before the checks.
    if (frame.command == 3001 && frame.body.size() == 4) {
        std::uint32_t session = 0;
        std::memcpy(&session, frame.body.data(), sizeof session);
        const auto known = sessions_.find(session);
        if (known != sessions_.end()) from.client = known->second;
        from.session = session;
    }
    const Row* row = findRow(frame.command);
    check(from, frame, row);

    Switch how;
    if (const auto it = switches_.find(frame.command); it != switches_.end()) {
        how = it->second;
        // A switch with times 2 applies to two requests and is erased by the second; with 0 it
        // stays until behave removes it. how is a copy, so it outlives the erased entry.
        if (it->second.times > 0 && --it->second.times == 0) switches_.erase(it);
    }
    from.deaf = how.deaf;
    if (how.close) {
        from.dead = true;
        return;
    }
    if (how.silent || how.deaf) return;
    // A body given by the switch, or a status without withBody, is sent without running the
    // command, so the world stays as it is.
    if (!how.body.empty()) return reply(from, frame, how.status ? how.status : 1000, how.body, how);
    if (how.status && !how.withBody) return reply(from, frame, how.status, {}, how);
    if (frame.command == 0) return reply(from, frame, 1000, {}, how);

    Client stranger;
    Role* self = world_.role(from.role);
    Call call{world_, from.client ? *from.client : stranger, self, frame.command,
              MemWR(frame.body.data(), int(frame.body.size()))};
    // Settled before the copy below is made and the pushes are counted, so what settling does
    // remains even when the command's effect is taken back.
    if (self) world_.settle(*self, true);
    // A refusal with a body shows what would have come, without the effect.
    const auto before = how.status ? std::optional(std::pair(world_.accounts, world_.roles)) : std::nullopt;
    const auto pushes = world_.pushes.size();

    if (frame.command == 1006) {
        giveSession(call, from);
    } else if (frame.command == 3001) {
        takeSession(call, from);
    } else if (!row || !fits(*row, frame.body)) {
        call.refuse(1008);
    } else if (!self && row->command >= 3003) {
        call.refuse(1007);
    } else {
        // Reads past a role id at the start, so that the row's function begins with the fields
        // after it.
        if (row->roleAt == 0) call.in.readType<std::uint64_t>();
        try {
            row->answer(call);
            if (frame.command == 3002 && call.status == 1000) enterWorld(from, call.client);
        } catch (const std::exception& error) {
            fault(frame, error.what());
            call.refuse(1008);
        }
    }
    if (before) {
        // Puts back the accounts and roles and drops the pushes queued by the command. The
        // assignment may replace the stored roles, so self has to be looked up again before
        // levelUp uses it.
        std::tie(world_.accounts, world_.roles) = *before;
        self = world_.role(from.role);
        world_.pushes.resize(pushes);
    }
    if (how.status) call.status = how.status;
    reply(from, frame, call.status, {call.out.getMemData(), call.out.getMemData() + call.out.getWriteLength()}, how);
    // Comes after the reply, so the pushes for new levels are queued behind it. With a delayed
    // reply they can arrive first.
    if (self) levelUp(*self);
    world_.touch();
}

// Answers command 1006: notes the chosen zone and hands out a session number with the address and
// port for the game connection. The session leads to the same Client, which carries the signing
// code and the request numbers over.
void GameServer::giveSession(Call& call, Connection& from) {
    if (from.kind != Kind::kLogin) return call.refuse(1008);
    Client& client = *from.client;
    client.zone = call.in.readType<std::int8_t>();
    if (client.account.empty()) client.account = "guest";  // the channel's shell logged him in without us
    world_.accounts[client.account].lastZone = client.zone;
    // The multiplier is odd, so ids that differ in their low 32 bits give different sessions. Id 1
    // gives 2654435761, id 2 wraps round to 1013904226.
    const auto session = static_cast<std::uint32_t>(world_.newId() * 2654435761u);
    sessions_[session] = from.client;
    std::string host = options_.address;
    call.out.writeFields(wire::text<16>(host), session, options_.gamePort);
}

// Answers command 3001: one byte tells whether the account has a role in the zone, and its basic
// data follow if so. Without a role the connection stays outside the world until command 3002
// succeeds.
void GameServer::takeSession(Call& call, Connection& from) {
    const auto known = sessions_.find(from.session);
    if (known == sessions_.end()) return call.refuse(1007);
    Client& client = *known->second;
    const Account& account = world_.accounts[client.account];
    const auto role = account.roles.find(client.zone);
    call.out.writeType<std::uint8_t>(role != account.roles.end());
    if (role == account.roles.end()) return;
    const Role& self = *world_.role(role->second);
    LOAD_ROLE_BASE::DOWN_DATA base;
    base.roleId = self.id;
    base.name = self.name;
    base.sex = self.sex;
    base.figure = self.figure;
    base.message = self.message;
    base.write(call.out);
    for (const auto& other : connections_) {
        if (other.get() == &from || other->role != self.id || other->dead) continue;
        if (other->session != from.session) sendFrame(*other, 0, 1024, 0, {});  // logged in elsewhere
        // Without a role the older connection gets no more pushes, which go out by role id. One of
        // the same session loses it without notice, as it is the same login coming back.
        other->role = 0;
    }
    enterWorld(from, client);
}

// The account must already have a role in the client's zone, since the lookup is used unchecked.
// settle is told whether this client has been in the world before.
void GameServer::enterWorld(Connection& from, Client& client) {
    from.role = lastRole_ = world_.accounts[client.account].roles[client.zone];
    world_.settle(*world_.role(from.role), client.playing);
    client.playing = true;
    client.roleLoaded = false;
}

void GameServer::levelUp(Role& role) {
    // Goes level by level, so none is left out: a role at level 5 rewarded up to 3 gets the
    // rewards of 4 and 5, each with its own push.
    while (role.rewardedLevel < role.base.level) {
        const auto items = world_.rules.reward(world_.rules.roleLevel(++role.rewardedLevel).reward);
        MemWR body;
        body.writeType(static_cast<std::int32_t>(role.rewardedLevel));
        body.writeList<std::int8_t>(items);
        world_.push(role.id, 6020, body);
        world_.book(role).grant(items);
    }
}

// Changes the body as the switch asks and sends it now or stores it for later. sendFrame computes
// the header from the changed body, so a cut reply is a well-formed frame with too little in it.
void GameServer::reply(Connection& to, const Frame& request, int status, Bytes body, const Switch& how) {
    if (how.oversize) body.assign(std::size_t(how.oversize), 0);
    if (how.cut >= 0) body.resize(std::min(body.size(), std::size_t(how.cut)));
    // Holds copies of all it needs, because the request is gone by the time a late reply is sent.
    auto send = [this, command = request.command, sequence = request.sequence, status, body = std::move(body),
                 how](Connection& connection) { sendFrame(connection, command, status, sequence, body, how); };
    if (how.delay <= 0 && !how.hold) return send(to);
    for (const auto& connection : connections_)
        if (connection.get() == &to)
            late_.push_back({how.hold ? -1 : milliseconds() + std::int64_t(how.delay * 1000), request.command,
                             connection, std::move(send)});
}

// Builds one frame and queues it, whole or in pieces. With badHeader a frame of command 7000 with
// a five-byte body goes ahead of the real one.
void GameServer::sendFrame(Connection& to, int command, int status, int sequence, const Bytes& body,
                           const Switch& how) {
    MemWR out(static_cast<int>(body.size()) + 64);
    if (how.badHeader) {
        Header{5, 7000, 1000, 0}.write(out);
        out.writeMem("wrong", 5);
    }
    Header{std::uint32_t(body.size()), std::uint32_t(command), std::uint32_t(status), std::uint32_t(sequence)}.write(
        out);
    out.writeMem(body.data(), static_cast<int>(body.size()));
    Bytes bytes = std::move(to.joined);
    to.joined.clear();
    bytes.insert(bytes.end(), out.getMemData(), out.getMemData() + out.getWriteLength());
    // Kept back until the connection's next frame without join, which then leaves in one buffer
    // with it.
    if (how.join) {
        to.joined = std::move(bytes);
        return;
    }
    // Starts from the last queued piece's time, so a new frame can't overtake it. Pieces of 4 and
    // 10 for 30 bytes on an empty queue send 4 bytes now, 10 after 50 ms and the last 16 after 100
    // ms.
    auto due = to.out.empty() ? 0 : to.out.back().due;
    std::size_t from = 0;
    for (const int piece : how.pieces) {
        const auto end = std::min(bytes.size(), from + std::size_t(piece));
        to.out.push_back({due, {bytes.begin() + std::ptrdiff_t(from), bytes.begin() + std::ptrdiff_t(end)}});
        due = std::max(due, milliseconds()) + 50;
        from = end;
    }
    if (from < bytes.size()) to.out.push_back({due, {bytes.begin() + std::ptrdiff_t(from), bytes.end()}});
}

void GameServer::sendPushes() {
    while (!world_.pushes.empty()) {
        const Push push = std::move(world_.pushes.front());
        world_.pushes.pop_front();
        for (const auto& connection : connections_)
            if (connection->role == push.roleId && !connection->dead)
                sendFrame(*connection, push.command, push.status, 0, push.body);
    }
}

// --- HTTP and control ---

void GameServer::readHttp(Connection& from) {
    // Parses the whole buffer anew each time bytes arrive. The views point into from.in, so it may
    // be cleared only after the answer has been built.
    const std::string_view all(reinterpret_cast<const char*>(from.in.data()), from.in.size());
    const auto headEnd = all.find("\r\n\r\n");
    const std::string_view head = all.substr(0, headEnd);
    bool sound = head.size() <= kLongestHead;
    // Without an end head is the whole buffer, so an endless head becomes unsound at the limit
    // instead of waiting further.
    if (sound && headEnd == std::string::npos) return;
    std::size_t length = 0;
    for (const std::string_view name : {"\r\nContent-Length: ", "\r\ncontent-length: "})
        if (const auto at = head.find(name); at != std::string::npos)
            sound = sound && std::from_chars(&head[at] + name.size(), head.end(), length).ec == std::errc();
    // "GET /a HTTP/1.1" gives 4 and 6, hence "/a". With no space at all, npos + 1 wraps to 0, the
    // second search fails too, and the request is unsound.
    const auto path = head.find(' ') + 1, pathEnd = head.find(' ', path);
    sound = sound && length <= kLongestBody && pathEnd != std::string::npos;
    if (sound && all.size() < headEnd + 4 + length) return;
    const std::string answer = sound ? http_.answer(std::string(head.substr(path, pathEnd - path)),
                                                    std::string(all.substr(headEnd + 4, length)))
                                     : Http::badRequest();
    from.out.push_back({0, {answer.begin(), answer.end()}});
    from.in.clear();
    from.closing = true;
}

void GameServer::readControl(Connection& from) {
    for (;;) {
        const auto end = std::find(from.in.begin(), from.in.end(), '\n');
        if (end == from.in.end()) {
            if (from.in.size() > kLongestHead) from.dead = true;
            return;
        }
        std::string line(from.in.begin(), end);
        if (!line.empty() && line.back() == '\r') line.pop_back();
        from.in.erase(from.in.begin(), end + 1);
        // Any web page can make a browser post lines to this port.
        if (line.ends_with(" HTTP/1.1") || line.ends_with(" HTTP/1.0")) {
            from.dead = true;
            return;
        }
        std::string answer = run(line);
        // A newline inside the answer would look like the end of it.
        std::replace(answer.begin(), answer.end(), '\n', ' ');  // who asks reads one line
        answer += '\n';
        from.out.push_back({0, {answer.begin(), answer.end()}});
    }
}

// --- From other threads ---

std::vector<Frame> GameServer::frames(int command) {
    std::lock_guard lock(mutex_);
    // Copied under the lock, so the caller can go through the frames while the loop adds more. A
    // negative command gives them all.
    auto found = frames_;
    if (command >= 0) std::erase_if(found, [&](const Frame& frame) { return frame.command != command; });
    return found;
}

std::vector<std::string> GameServer::faults() {
    std::lock_guard lock(mutex_);
    return faults_;
}

void GameServer::forget() {
    std::lock_guard lock(mutex_);
    frames_.clear();
    faults_.clear();
}

void GameServer::spoil(int command, const Switch& how) {
    std::lock_guard lock(mutex_);
    switches_[command] = how;
}

void GameServer::behave(int command) {
    std::lock_guard lock(mutex_);
    if (command < 0)
        switches_.clear();
    else
        switches_.erase(command);
}

void GameServer::release(int command) {
    std::lock_guard lock(mutex_);
    for (Late& late : late_)
        if (late.due < 0 && late.command == command) late.due = 0;
    // Time 0 picks just the replies released here, since delayed ones have a positive due time.
    // This merely queues the bytes; the loop, woken below, writes them.
    sendDue(0);
    eventfd_write(wake_, 1);
}

// Runs look on the caller's thread with the loop shut out, so look should be quick and must not
// keep the reference. The wake-up lets pushes it has queued go out at once.
void GameServer::with(const std::function<void(World&)>& look) {
    std::lock_guard lock(mutex_);
    look(world_);
    world_.touch();
    eventfd_write(wake_, 1);
}

void GameServer::withRole(const std::function<void(World&, Role&)>& look) {
    with([&](World& world) {
        // Uses the role that entered the world last; if there is none, look isn't called.
        if (Role* role = world.role(lastRole_)) look(world, *role);
    });
}

// readControl calls this from the loop, which already holds the lock, so mutex_ has to allow the
// same thread to lock it again.
std::string GameServer::run(const std::string& line) {
    std::lock_guard lock(mutex_);
    // Signalling first loses nothing: the loop needs the lock to clear wake_, so it gets there
    // after the command is done.
    eventfd_write(wake_, 1);
    try {
        return control(line);
    } catch (const std::exception& error) {
        return std::string("error: ") + error.what();
    }
}

}  // namespace loopback
