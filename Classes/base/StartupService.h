#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class NetService;

/// The packaged resource folders, separated by commas; set by the start hook.
extern const char* cmesss;

/// Prepares the client for a log-in: forgets the last one, finds the resources, connects to the login server.
class StartupService : public engine::Object {
public:
    static StartupService* getInstance();
    ~StartupService() override = default;

    /// Runs on every splash. True when the login server accepts this client.
    bool start();
    void reset();
    /// Downloaded files first, then the package.
    void setSearchPath();
    /// Makes a newly unpacked package known. The arguments aren't used.
    void setSubPath(const std::string& = {}, bool = false);
    /// Registers how long the requests are; once is enough.
    void initMsgParse();

    /// All screens use the same resources.
    static bool isCurrentDevFolder(const std::string&) { return true; }
    static void testFont() {}

    const std::vector<std::string>& searchPaths() const { return searchPaths_; }

private:
    friend engine::Ref<StartupService> engine::make<StartupService>();
    StartupService();
    void NotifyPlayBTNPress();

    NetService* netService_ = nullptr;  // null until the first start
    std::vector<std::string> searchPaths_;
};

namespace strtool {
/// Appends the pieces that aren't empty. Always 0.
int split(const std::string& text, std::vector<std::string>& pieces, const std::string& separator);
}  // namespace strtool
