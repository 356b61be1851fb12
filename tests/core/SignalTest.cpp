#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <future>

#include "base/Format.h"
#include "base/GameSettings.h"
#include "base/HttpUtil.h"
#include "base/SignalManager.h"
#include "data/DataService.h"
#include "engine/io/Files.h"
#include "support/Address.h"

namespace {
/// A collector. Tests run side by side, so each process has an address of its own.
class Collector {
public:
    const std::string host = ownAddress();
    Collector() : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
        const int on = 1;
        setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(9000);
        inet_pton(AF_INET, host.c_str(), &address.sin_addr);
        EXPECT_EQ(bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        listen(listener_, 4);
    }
    ~Collector() { close(listener_); }

    /// The next request up to `end`, answered with a body; empty when none comes in time.
    std::string serve(const std::string& end, const std::string& body, int milliseconds) {
        pollfd waiting{listener_, POLLIN, 0};
        if (poll(&waiting, 1, milliseconds) != 1) return {};
        const int client = accept(listener_, nullptr, nullptr);
        std::string request;
        char part[4096];
        while (!request.ends_with(end)) {
            const auto count = read(client, part, sizeof part);
            if (count <= 0) break;
            request.append(part, count);
        }
        const std::string reply =
            "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        EXPECT_EQ(write(client, reply.data(), reply.size()), static_cast<ssize_t>(reply.size()));
        while (read(client, part, sizeof part) > 0) {
        }
        close(client);
        return request;
    }

private:
    int listener_;
};
}  // namespace

TEST(SignalManager, TheStartAfterAnAbortPostsItsReport) {
    const std::string folder = std::filesystem::temp_directory_path() / strFormat("signal_%d/", getpid());
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    engine::Files::instance().setWritablePath(folder);
    DataService::getInstance()->setGameRoleID(10023);
    const auto dieInAnEarlierRun = [] {
        SignalManager::getInstance()->registSignal();
        std::abort();
    };
    EXPECT_EXIT(dieInAnEarlierRun(), testing::KilledBySignal(SIGABRT), "");
    const std::string report = "-------------------------\n信号提示信息: SIGABRT\n-------------------------\n\n";
    EXPECT_EQ(engine::Files::instance().readText(folder + "error_report=.="), report);

    Collector collector;
    GameSettings::get().collector_host = collector.host;
    DataService::getInstance()->setGameRoleID(0);
    SignalManager::getInstance()->registSignal();
    const std::string request = collector.serve(report, "", 30000);
    EXPECT_TRUE(request.ends_with("\r\n\r\n" + report)) << request;
    int part[6];  // of the time, which is local
    EXPECT_EQ(std::sscanf(request.c_str(), "POST /dumpfile?name=10023.%4d-%2d-%2d.%2d-%2d-%2d HTTP", &part[0], &part[1],
                          &part[2], &part[3], &part[4], &part[5]),
              6)
        << request;

    SignalManager::getInstance()->registSignal();
    EXPECT_EQ(collector.serve("", "", 200), "");
    SignalManager::destroyInstance();
    std::filesystem::remove_all(folder);
}

TEST(HttpUtil, KeepsTheStartOfALongReply) {
    Collector collector;
    auto served = std::async([&] { return collector.serve("\r\n\r\n", std::string(100000, 'x'), 30000); });
    const std::string address = "http://" + collector.host + ":9000/";
    const std::string reply = HttpUtil().request(address, "", false);
    EXPECT_TRUE(served.get().starts_with("GET / "));
    EXPECT_EQ(reply.size(), 1023u);
    EXPECT_TRUE(reply.starts_with("HTTP/1.1 200 OK"));
    EXPECT_EQ(HttpUtil().request("http://127.1.0.1:9000/", "", true), "");
}
