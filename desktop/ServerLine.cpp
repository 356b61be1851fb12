/*
 * Sends text commands to a server over TCP and reads one line back for each. The first command
 * opens the connection, later ones share it, and the destructor closes it. A command passes
 * through ask, which calls connect, and a failure there comes back up as an empty answer.
 */
#include "ServerLine.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>

ServerLine::~ServerLine() {
    if (socket_ >= 0) ::close(socket_);
}

bool ServerLine::connect() {
    if (socket_ >= 0) return true;
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port_));
    if (::inet_pton(AF_INET, host_.c_str(), &address.sin_addr) != 1) return false;
    socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval limit{10, 0};
    ::setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof(limit));
    if (::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof(address)) == 0) return true;
    ::close(socket_);
    socket_ = -1;
    return false;
}

std::string ServerLine::ask(const std::string& line) {
    const std::string whole = line + "\n";
    if (!connect() || ::send(socket_, whole.data(), whole.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(whole.size())) {
        return {};
    }
    std::string answer;
    char c = 0;
    while (::recv(socket_, &c, 1, 0) == 1 && c != '\n') answer += c;
    return answer;
}

std::string ServerLine::command(const std::string& line) {
    const std::string answer = ask(line);
    if (answer.empty()) return "the server at " + host_ + ":" + std::to_string(port_) + " doesn't answer";
    // Looks at position 0 only: "error: no role" is a failure, while "no error" counts as success.
    return answer.rfind("error", 0) == 0 ? "the server says " + answer : std::string();
}
