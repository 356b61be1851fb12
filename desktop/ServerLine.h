#pragma once

#include <string>

/// The control line of the loopback server: one command a line, one line back, which begins with "error" when something
/// is wrong.
class ServerLine {
public:
    ServerLine(std::string host, int port) : host_(std::move(host)), port_(port) {}
    ~ServerLine();
    ServerLine(const ServerLine&) = delete;
    ServerLine& operator=(const ServerLine&) = delete;

    /// Sends a command, and waits up to 10 seconds; gives an empty text when all went well.
    std::string command(const std::string& line);
    /// The server's answer, or an empty text when it can't be reached.
    std::string ask(const std::string& line);

private:
    bool connect();
    std::string host_;
    int port_;
    int socket_ = -1;
};
