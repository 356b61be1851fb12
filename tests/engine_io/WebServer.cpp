/*
 * A small web server for the tests, bound to this machine only. One thread accepts connections and
 * serves them one after the other from the pages that set() stores. The pages and the noted
 * requests are shared with the test's thread and guarded by a mutex.
 */
#include "WebServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>

WebServer::WebServer() : socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    if (::bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(socket_, 16) != 0) std::abort();
    ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    // The port was left at zero, so the system chose a free one. It is read back before the thread
    // starts.
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { run(); });
}

WebServer::~WebServer() {
    ::shutdown(socket_, SHUT_RDWR);
    // Joined first, because the thread uses the socket and adds to silent_ without a lock.
    thread_.join();
    ::close(socket_);
    for (const int connection : silent_) ::close(connection);
}

void WebServer::set(const std::string& path, Page page) {
    std::lock_guard lock(mutex_);
    pages_[path] = std::move(page);
}

std::string WebServer::address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port_) + path;
}

std::vector<std::string> WebServer::requests() const {
    std::lock_guard lock(mutex_);
    return requests_;
}

void WebServer::run() {
    for (int connection; (connection = ::accept(socket_, nullptr, nullptr)) >= 0;) serve(connection);
}

void WebServer::serve(int connection) {
    std::string request;
    std::size_t head = std::string::npos, length = 0;
    char buffer[4096];
    // Reads until the blank line has come and after it as many bytes as the header promised. The 4
    // is the blank line's own length.
    while (head == std::string::npos || request.size() < head + 4 + length) {
        const ssize_t got = ::recv(connection, buffer, sizeof(buffer), 0);
        if (got <= 0) break;
        request.append(buffer, got);
        head = request.find("\r\n\r\n");
        const std::size_t field = request.find("Content-Length: ");
        // Counts only when found before the end of the head, so the same words in a body change
        // nothing. 16 is the length of the field's name with colon and space.
        if (field < head) length = std::strtoul(request.c_str() + field + 16, nullptr, 10);
    }
    const std::string line = request.substr(0, request.find(" HTTP"));
    Page page{.status = 404};
    {
        std::lock_guard lock(mutex_);
        // Noted before the answer goes out, so a test that has its answer finds the request here
        // too. It looks like "POST /u.a V=1".
        requests_.push_back(line + (length ? " " + request.substr(head + 4) : ""));
        const auto found = pages_.find(line.substr(line.find(' ') + 1));
        if (found != pages_.end()) page = found->second;
    }
    // The connection stays open without an answer until the destructor closes it.
    if (page.silent) return silent_.push_back(connection);
    // A promise longer than the body, then the closing, looks like a broken download to the
    // client. A smaller one, such as the usual zero, gives way to the true length.
    const std::string answer = "HTTP/1.1 " + std::to_string(page.status) + " x\r\nConnection: close\r\n" +
                               (page.location.empty() ? "" : "Location: " + page.location + "\r\n") +
                               "Content-Length: " + std::to_string(std::max(page.promised, page.body.size())) +
                               "\r\n\r\n" + page.body;
    ::send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
    ::close(connection);
}
