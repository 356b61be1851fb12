/*
 * A small TCP server with one client at a time, run by its own thread. The loop polls the listener
 * and the client, takes new connections, and has read() cut the incoming bytes into requests,
 * which are recorded and passed to the answer function. Tests send and look from their own thread,
 * so the mutex guards the client socket, the requests and the answer function. It must not be held
 * while the answer function runs, since that function usually sends.
 */
#include "net/Peer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <stdexcept>

Peer::Peer() {
    listener_ = ::socket(AF_INET, SOCK_STREAM, 0);
    // The port stays 0, so the system picks a free one, and getsockname finds out which.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (::bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(listener_, 8) != 0) {
        throw std::runtime_error("no port for the peer");
    }
    ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    // Started last, because the loop uses the listener at once.
    thread_ = std::thread(&Peer::loop, this);
}

Peer::~Peer() {
    stop_ = true;
    // The loop sees the flag after its poll, which takes at most about 5 ms. The sockets are
    // closed after the join because the thread uses them until then.
    thread_.join();
    if (client_ >= 0) ::close(client_);
    ::close(listener_);
}

void Peer::send(const std::string& bytes) {
    // Held until the whole text is out, so that messages from two threads can't mix.
    std::lock_guard lock(mutex_);
    for (std::size_t sent = 0; sent < bytes.size();) {
        // May take just a part, hence the loop. With MSG_NOSIGNAL a closed connection gives an
        // error instead of ending the process by SIGPIPE, and the rest is dropped.
        const ssize_t now = ::send(client_, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (now <= 0) return;
        sent += now;
    }
}

void Peer::send(int command, int status, int sequence, const std::string& body) {
    send(frame(command, status, sequence, body));
}

std::string Peer::frame(int command, int status, int sequence, const std::string& body) {
    // Body size, command, status and number, 16 bytes in the byte order of this machine.
    const std::uint32_t header[] = {static_cast<std::uint32_t>(body.size()), static_cast<std::uint32_t>(command),
                                    static_cast<std::uint32_t>(status), static_cast<std::uint32_t>(sequence)};
    return std::string(reinterpret_cast<const char*>(header), sizeof header) + body;
}

void Peer::onRequest(std::function<void(const Request&)> answer) {
    std::lock_guard lock(mutex_);
    answer_ = std::move(answer);
}

std::vector<Peer::Request> Peer::requests() {
    std::lock_guard lock(mutex_);
    return requests_;
}

void Peer::loop() {
    while (!stop_) {
        // poll skips a negative descriptor, which covers both having no client and having stopped
        // reading.
        pollfd entries[] = {{listener_, POLLIN, 0}, {reading_ ? client_ : -1, POLLIN, 0}};
        ::poll(entries, 2, 5);
        std::unique_lock lock(mutex_);
        // Comes before reading, as the poll result is of no use once the client is closed.
        if (hangUp_.exchange(false) && client_ >= 0) {
            ::close(client_);
            client_ = -1;
        } else if (entries[1].revents) {
            // read() locks the mutex itself, and a std::mutex can't be locked twice by one thread.
            lock.unlock();
            read();
            lock.lock();
        }
        if (entries[0].revents) {
            if (client_ >= 0) ::close(client_);
            client_ = ::accept(listener_, nullptr, nullptr);
            // Half a request from the former client must not run into the first one of the new.
            in_.clear();
            ++connections_;
        }
    }
}

void Peer::read() {
    char bytes[0x10000];
    const ssize_t count = ::recv(client_, bytes, sizeof bytes, 0);
    if (count <= 0) {
        std::lock_guard lock(mutex_);
        ::close(client_);
        client_ = -1;
        return;
    }
    in_.append(bytes, count);
    while (in_.size() >= Header::kSize) {
        Request request;
        MemWR head(in_.data(), Header::kSize);
        request.header.read(head);
        // The rest hasn't come yet; the bytes stay in the buffer for the next call.
        if (in_.size() < Header::kSize + request.header.bodySize) break;
        request.body = in_.substr(Header::kSize, request.header.bodySize);
        in_.erase(0, Header::kSize + request.header.bodySize);
        std::unique_lock lock(mutex_);
        requests_.push_back(request);
        // Copied under the lock and called without it, so the function may call send() or be
        // replaced meanwhile.
        const auto answer = answer_;
        lock.unlock();
        if (answer) answer(request);
    }
}
