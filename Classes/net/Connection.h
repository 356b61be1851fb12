#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "net/FrameReader.h"
#include "net/Message.h"

/// One connection to a server from its opening to its end. It owns the descriptor, the thread that reads it, the
/// messages that arrived and the requests that block for a reply: what belongs to an old connection goes with it.
///
/// Any thread may send; the last holder closes the descriptor.
class Connection {
public:
    /// Connects, up to 10 s. Null when that fails.
    static std::shared_ptr<Connection> open(const IP_INFO& server, SOCKET_SERVICE_TYPE type);
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    /// Sends a whole frame. When the peer takes nothing for 10 s or is gone, the connection is lost: a part of the
    /// frame may be out already.
    bool send(const std::vector<std::uint8_t>& frame);
    /// Sends a request and blocks until its reply is there: 1 to 30 s.
    FullMessage request(const std::vector<std::uint8_t>& frame, int sequence, int command);
    /// The oldest message that nobody blocks for.
    std::optional<FullMessage> popMsg();

    /// Ends sending, reading and every blocked request, and waits for the reader.
    void close();

private:
    Connection(int socket, SOCKET_SERVICE_TYPE type);
    void readLoop();
    void deliver(FullMessage message);
    void lose();

    struct Slot {
        int command;
        std::optional<FullMessage> reply;
    };

    const int socket_;
    const SOCKET_SERVICE_TYPE type_;
    std::atomic<bool> lost_ = false;
    std::mutex sending_;
    std::mutex mutex_;  // for the members below
    std::condition_variable lostSignal_;
    std::map<int, Slot> waiting_;  // by sequence number
    std::deque<FullMessage> inbox_;
    std::thread reader_;
};
