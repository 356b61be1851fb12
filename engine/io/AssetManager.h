#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"

namespace engine {

/// Hears how a package comes in, on the main thread.
class AssetManagerDelegate {
public:
    enum Error {
        kCreateFile = 0,
        kNetwork = 1,  // also an unreadable version file
        kNoNewVersion = 2,
        kUncompress = 3,
    };
    virtual ~AssetManagerDelegate() = default;
    virtual void onError(int code) = 0;
    /// Each time the whole percentage changes.
    virtual void onProgress(int percent, int downloaded, int total) = 0;
    virtual void onSuccess() = 0;
};

/// Downloads a package of resources when the version file names another version than the installed one, and unpacks it
/// into a folder. Works on a thread of its own. It may be dropped at any time, also by its own callback: nothing more
/// is heard of it then.
class AssetManager : public Object {
public:
    /// `folder` exists; nothing is written outside it.
    static Ref<AssetManager> create(std::string packageAddress, std::string versionAddress, std::string folder);
    AssetManager(std::string packageAddress, std::string versionAddress, std::string folder);
    ~AssetManager() override;

    void setDelegate(AssetManagerDelegate* delegate);
    /// Seconds, for the version file and the package.
    void setConnectionTimeout(int seconds);
    /// Does nothing when an address is empty, the package's has no ".zip", or an update is under way.
    void update();
    /// The version of the last package installed, in this run or an earlier one.
    std::string version() const;
    /// The next update then downloads whatever version is offered.
    void deleteVersion();

private:
    struct Job;
    std::string packageAddress_;
    std::string versionAddress_;
    std::string folder_;
    AssetManagerDelegate* delegate_ = nullptr;
    int timeout_ = 30;
    std::shared_ptr<Job> job_;
};

}  // namespace engine
