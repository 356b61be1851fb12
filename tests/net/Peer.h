#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "net/Message.h"

/// The other end of the line, byte for byte as a test wants it. For everything a server does properly there is the
/// loopback server.
class Peer {
public:
    struct Request {
        Header header;
        std::string body;
    };
    Peer();
    ~Peer();
    int port() const { return port_; }
    /// Runs on the peer's thread for every whole request from now on.
    void onRequest(std::function<void(const Request&)> answer);

    /// To the client that connected last.
    void send(const std::string& bytes);
    void send(int command, int status, int sequence, const std::string& body = "");
    static std::string frame(int command, int status, int sequence, const std::string& body = "");
    /// Ends the connection; the next one is taken as usual.
    void hangUp() { hangUp_ = true; }
    /// Reads nothing more.
    void stopReading() { reading_ = false; }

    std::vector<Request> requests();
    int connections() const { return connections_; }

private:
    void loop();
    void read();

    int listener_ = -1;
    int port_ = 0;
    std::mutex mutex_;
    int client_ = -1;
    std::string in_;
    std::vector<Request> requests_;
    std::function<void(const Request&)> answer_;
    std::atomic<bool> hangUp_ = false;
    std::atomic<bool> reading_ = true;
    std::atomic<bool> stop_ = false;
    std::atomic<int> connections_ = 0;
    std::thread thread_;
};
