#pragma once

#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// A small web server on a free local port.
class WebServer {
public:
    WebServer();
    ~WebServer();

    /// What a path answers. A greater `promised` length than the body's cuts the answer short.
    struct Page {
        std::string body;
        int status = 200;
        std::size_t promised = 0;
        bool silent = false;  // takes the request and says nothing
        std::string location;
    };
    void set(const std::string& path, Page page);
    std::string address(const std::string& path) const;
    /// Request lines with their bodies, as they came.
    std::vector<std::string> requests() const;

private:
    void run();
    void serve(int connection);
    int socket_;
    int port_;
    mutable std::mutex mutex_;
    std::map<std::string, Page> pages_;
    std::vector<std::string> requests_;
    std::vector<int> silent_;
    std::thread thread_;
};
