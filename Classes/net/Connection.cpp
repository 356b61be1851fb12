/*
 * Runs a non-blocking TCP connection with one reader thread. The reader cuts the bytes into
 * messages and hands each to the request that blocks for it, or else to the inbox that popMsg
 * empties. One mutex guards the slots and the inbox, another keeps sent frames whole. Every end
 * goes through a single flag, which stops sending, reading and waiting alike.
 */
#include "net/Connection.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>

#include "base/GlobalFunction.h"
#include "base/ResultCode.h"
#include "engine/base/Log.h"

namespace {

using Clock = std::chrono::steady_clock;
constexpr auto kPatience = std::chrono::seconds(10);  // for connecting, and for room to send

/// Waits until the descriptor is ready for `events`, up to the deadline.
bool waitFor(int socket, short events, Clock::time_point deadline) {
    for (;;) {
        // Rounded up, because 0.4 ms cut down to 0 would end the wait before the deadline.
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now()).count();
        if (left <= 0) return false;
        pollfd entry{socket, events, 0};
        const int ready = ::poll(&entry, 1, static_cast<int>(left));
        if (ready > 0) return true;
        // A signal only interrupts the wait. The next round computes the remaining time anew, so
        // interruptions don't extend it.
        if (ready < 0 && errno != EINTR) return false;
    }
}

bool resolve(const IP_INFO& server, sockaddr_in& address) {
    addrinfo wanted{};
    // Asking for IPv4 alone is what makes the cast to sockaddr_in below valid.
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(server.host.c_str(), nullptr, &wanted, &found) != 0) return false;
    // The address is copied because the list it lies in is freed next.
    address = *reinterpret_cast<const sockaddr_in*>(found->ai_addr);
    address.sin_port = htons(static_cast<std::uint16_t>(server.port));
    ::freeaddrinfo(found);
    return true;
}

bool connectTo(int socket, const sockaddr_in& address) {
    if (::connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return true;
    // A non-blocking connect normally reports that it is in progress. Any other error is final.
    if (errno != EINPROGRESS || !waitFor(socket, POLLOUT, Clock::now() + kPatience)) return false;
    // The socket also becomes writable when connecting failed, so its pending error has to be
    // asked for.
    int error = 0;
    socklen_t size = sizeof error;
    return ::getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
}

}  // namespace

std::shared_ptr<Connection> Connection::open(const IP_INFO& server, SOCKET_SERVICE_TYPE type) {
    sockaddr_in address{};
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const bool connected = socket >= 0 && resolve(server, address) && connectTo(socket, address);
    engine::log(connected ? "connect socket is ok" : "connect socket is wrong");
    if (!connected) {
        // No Connection owns the descriptor yet, so it must be closed here.
        if (socket >= 0) ::close(socket);
        return nullptr;
    }
    const int now = 1;  // requests are small and the player waits for each
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
    return std::shared_ptr<Connection>(new Connection(socket, type));
}

// The thread starts during construction and uses the other members at once. It must stay the last
// one declared, so that they exist by then.
Connection::Connection(int socket, SOCKET_SERVICE_TYPE type)
    : socket_(socket), type_(type), reader_(&Connection::readLoop, this) {}

Connection::~Connection() {
    // The reader must have ended before the descriptor is closed, or it could read from a number
    // the system has given to something else.
    close();
    ::close(socket_);
}

void Connection::close() {
    lose();
    // The check lets the destructor follow an explicit close. Don't call this on the reader
    // thread, which can't join itself.
    if (reader_.joinable()) reader_.join();
}

void Connection::lose() {
    {
        // The flag is atomic, yet it is set under the mutex: a request between its check and its
        // wait would otherwise miss the signal.
        std::lock_guard lock(mutex_);
        lost_ = true;
    }
    lostSignal_.notify_all();
    ::shutdown(socket_, SHUT_RDWR);  // wakes whoever waits for the descriptor
}

bool Connection::send(const std::vector<std::uint8_t>& frame) {
    // Held for the whole frame, so that frames from two threads don't mix.
    std::lock_guard lock(sending_);
    // One deadline for the frame, however many pieces it goes out in.
    const auto deadline = Clock::now() + kPatience;
    for (std::size_t sent = 0; sent < frame.size();) {
        // MSG_NOSIGNAL turns a write to a closed peer into an error instead of a signal that would
        // end the process.
        const ssize_t now = lost_ ? -1 : ::send(socket_, frame.data() + sent, frame.size() - sent, MSG_NOSIGNAL);
        if (now > 0) {
            sent += now;
        } else if (lost_ || (errno != EINTR && (errno != EAGAIN || !waitFor(socket_, POLLOUT, deadline)))) {
            lose();
            return false;
        }
    }
    return true;
}

FullMessage Connection::request(const std::vector<std::uint8_t>& frame, int sequence, int command) {
    FullMessage reply;
    reply.status = ResultCode::kSendFailed;
    {
        std::lock_guard lock(mutex_);
        // The slot must exist before sending: the reply may arrive before send returns and would
        // then land in the inbox.
        waiting_[sequence] = {command, {}};
    }
    const bool sent = send(frame);
    std::unique_lock lock(mutex_);
    // The reference survives the waits below, since other insertions and removals in a map don't
    // move its entries.
    Slot& slot = waiting_[sequence];
    if (sent) {
        // One look a second, the first after a second: a log-in never sends faster than that.
        const std::int32_t start = GlobalFunction::getCurrentTime();
        do {
            // Only a loss ends this wait early. An arriving reply gives no signal, so one that
            // comes after 0.2 s is picked up at the one-second look.
            lostSignal_.wait_for(lock, std::chrono::seconds(1), [this] { return lost_.load(); });
        } while (!slot.reply && !lost_ && passedBetween(start, GlobalFunction::getCurrentTime()) < kReplyTime);
        // A lost connection keeps the send-failed status. A reply that did arrive replaces either
        // status, even if the connection was lost since.
        if (!lost_) reply.status = ResultCode::kTimedOut;
        if (slot.reply) reply = std::move(*slot.reply);
    }
    // From here on a late reply finds no slot and goes to the inbox.
    waiting_.erase(sequence);
    return reply;
}

std::optional<FullMessage> Connection::popMsg() {
    std::lock_guard lock(mutex_);
    if (inbox_.empty()) return std::nullopt;
    std::optional<FullMessage> message(std::move(inbox_.front()));
    inbox_.pop_front();
    return message;
}

void Connection::readLoop() {
    const char* name = type_ == LOGIN_SERVICE ? "登录" : "游戏网络";
    engine::log("%s线程开启", name);
    FrameReader frames;
    std::vector<std::uint8_t> bytes(0x10000);
    while (!lost_) {
        const ssize_t count = ::recv(socket_, bytes.data(), bytes.size(), 0);
        if (count > 0) {
            // One read may bring part of a frame or several, so all complete ones are delivered
            // before reading on.
            frames.feed(bytes.data(), count);
            while (auto message = frames.next()) deliver(std::move(*message));
        } else if (count < 0 && (errno == EAGAIN || errno == EINTR)) {
            // Waits without a limit. The shutdown in lose() is what wakes it when this side ends
            // the connection.
            pollfd entry{socket_, POLLIN, 0};
            ::poll(&entry, 1, -1);
        } else {
            break;  // the peer has closed; a failed send or a time-out will tell the service
        }
    }
    if (type_ == MAIN_SERVICE) engine::log("thread mainThreadFun need exit!\n");
    engine::log("%s线程结束", name);
}

void Connection::deliver(FullMessage message) {
    if (type_ == MAIN_SERVICE) {
        engine::log("----rev[%d][%d][%ld]-----", message.sequence, message.command,
                    static_cast<long>(GlobalFunction::getCurrentTime()));
    }
    // Heart beats end here, except the one reporting a log-in elsewhere, which must reach the
    // service.
    if (message.command == 0 && message.status != ResultCode::kLoggedInElsewhere) {
        engine::log("recv %s heart beat[%d]", type_ == LOGIN_SERVICE ? "login" : "main", message.sequence);
        return;
    }
    std::lock_guard lock(mutex_);
    const auto slot = waiting_.find(message.sequence);
    // Sequence and command must both match, and a slot takes one reply. A second one goes to the
    // inbox.
    if (slot != waiting_.end() && slot->second.command == message.command && !slot->second.reply) {
        slot->second.reply = std::move(message);
    } else {
        inbox_.push_back(std::move(message));
    }
}
