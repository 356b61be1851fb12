#pragma once

#include <deque>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace loopback {

/// The web side: update queries, packages, announcements and the collector of crash reports.
class Http {
public:
    explicit Http(std::string host) : host_(std::move(host)) {}

    struct Package {
        std::string version;
        std::filesystem::path file;
    };
    /// Offered one after the other to clients of an older version.
    std::vector<Package> packages;
    /// Answers to the next update queries, before anything else. They needn't be JSON, and may be empty.
    std::deque<std::string> updateAnswers;
    std::string announcements = R"({"RT":"0","AN":[{"T":"开服公告","C":"欢迎主公驾临，逐鹿天下！"}]})";
    std::set<std::string> crashReports;  // their names

    /// The whole response to a request.
    std::string answer(const std::string& path, const std::string& body);
    static std::string badRequest();

private:
    const Package* packageAfter(const std::string& query) const;

    std::string host_;
};

}  // namespace loopback
