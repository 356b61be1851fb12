/*
 * Brings a folder up to date from a zip package: it fetches a short version text, compares it with
 * the recorded one, downloads the package and unpacks it over the folder. The work runs on the
 * thread of a Job, and progress and result return to the main thread through Job::tell(), which
 * drops them once the manager is gone. The new version is recorded last, after complete unpacking,
 * so an update that broke off starts again with the next update().
 */
#include "engine/io/AssetManager.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <climits>
#include <cstdio>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/io/Transfer.h"

namespace engine {
namespace {

// One key for all managers, whatever their folder.
constexpr const char* kVersionKey = "installed_package_version";
constexpr const char* kDownload = ".download";    // the package, while it comes in
constexpr const char* kUnpacking = ".unpacking";  // one file, until it is whole

/// A relative name that stays below its folder.
bool isSafeName(std::string_view name) {
    if (name.empty() || name.front() == '/') return false;
    while (!name.empty()) {
        // Only a whole part counts: "a/../b" is refused at its second part, while "a..b/c" passes.
        const std::string_view part = name.substr(0, name.find('/'));
        if (part == "..") return false;
        // The last part has no slash behind it, and removing more than is left would be undefined.
        name.remove_prefix(std::min(name.size(), part.size() + 1));
    }
    return true;
}

bool isLink(zip_t* zip, zip_uint64_t index) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(zip, index, 0, &system, &attributes);
    // Archives made on Unix keep the file mode in the upper 16 bits, where S_ISLNK can read it.
    return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

/// Makes the folders on the way to `folder + name`. False when one of them is a link or a file.
bool makeWay(const std::string& folder, const std::string& name) {
    // For "a/b/c.png" this makes "a" and "a/b" and leaves the file to the caller; for "a/", a
    // folder entry, it makes "a".
    for (std::size_t end = name.find('/'); end != std::string::npos; end = name.find('/', end + 1)) {
        const std::string part = folder + name.substr(0, end);
        struct stat info{};
        if (::lstat(part.c_str(), &info) != 0 && ::mkdir(part.c_str(), 0755) == 0) continue;
        // lstat() doesn't follow links, so even a link to a folder is refused. Asking again covers
        // both a folder that was there before and one that appeared just before mkdir().
        if (::lstat(part.c_str(), &info) != 0 || !S_ISDIR(info.st_mode)) return false;
    }
    return true;
}

bool unpackFile(zip_t* zip, zip_uint64_t index, const std::string& to) {
    zip_file_t* in = zip_fopen_index(zip, index, 0);
    if (!in) return false;
    std::FILE* out = std::fopen(to.c_str(), "wb");
    std::vector<char> buffer(1 << 16);
    // Only 0, the regular end of the entry, counts as success; -1 stands for a file that couldn't
    // be opened as well as for a failed read or write.
    zip_int64_t got = -1;
    while (out && (got = zip_fread(in, buffer.data(), buffer.size())) > 0) {
        if (std::fwrite(buffer.data(), 1, got, out) != static_cast<std::size_t>(got)) got = -1;
        if (got < 0) break;
    }
    // On the disk before its name is, and long before the version that stands for it.
    const bool flushed = out && std::fflush(out) == 0 && ::fdatasync(::fileno(out)) == 0;
    const bool closed = out && std::fclose(out) == 0;
    // zip_fclose() comes first, so that an earlier failure can't keep the entry from being closed.
    return zip_fclose(in) == 0 && flushed && closed && got == 0;
}

/// Each file appears whole or not at all. Nothing is written when any entry could reach outside the folder.
bool unpack(const std::string& package, const std::string& folder, const std::function<bool()>& cancelled) {
    int error = 0;
    zip_t* zip = zip_open(package.c_str(), ZIP_RDONLY, &error);
    if (!zip) {
        log("AssetManager: the package is no archive (%d)", error);
        return false;
    }
    const zip_int64_t count = zip_get_num_entries(zip, 0);
    std::string bad;
    // All names are checked before the first file is written, hence two loops.
    for (zip_int64_t i = 0; i < count && bad.empty(); ++i) {
        const char* name = zip_get_name(zip, i, 0);
        if (!name || !isSafeName(name) || isLink(zip, i)) bad = name ? name : "?";
    }
    // Lies in the target folder itself, so that rename() can replace the old file in one step.
    const std::string fresh = folder + kUnpacking;
    for (zip_int64_t i = 0; i < count && bad.empty(); ++i) {
        const std::string name = zip_get_name(zip, i, 0);
        // Cancelling is noticed between entries, not within one. A name ending in a slash is
        // complete once makeWay() has made it.
        const bool done = !cancelled() && makeWay(folder, name) &&
                          (name.back() == '/' ||
                           (unpackFile(zip, i, fresh) && ::rename(fresh.c_str(), (folder + name).c_str()) == 0));
        // A cancel ends here too: the entry counts as bad, and the caller gets false. Files
        // renamed before it stay.
        if (!done) bad = name;
    }
    ::unlink(fresh.c_str());
    // The archive was only read, so there is nothing to write back.
    zip_discard(zip);
    if (!bad.empty()) log("AssetManager: \"%s\" can't be unpacked", bad.c_str());
    return bad.empty();
}

}  // namespace

/// An update under way, shared by its thread, the manager and the messages on their way to the main thread.
struct AssetManager::Job : std::enable_shared_from_this<Job> {
    std::string packageAddress;
    std::string versionAddress;
    std::string folder;
    std::string installed;
    int timeout;

    AssetManager* manager;  // main thread only; null once it is gone
    std::thread thread;
    // Guards `transfer` and `cancelled`, which both threads use. The settings above are filled in
    // before the thread starts and only read after that.
    std::mutex mutex;
    Transfer* transfer = nullptr;
    bool cancelled = false;

    bool isCancelled() {
        std::lock_guard lock(mutex);
        return cancelled;
    }

    void cancel() {
        std::lock_guard lock(mutex);
        cancelled = true;
        // fetch() clears the pointer under the same lock before its transfer goes out of scope, so
        // the transfer still exists here.
        if (transfer) transfer->cancel();
    }

    /// Hands a message for the delegate to the main thread.
    void tell(std::function<void(AssetManager&)> message) {
        // The message holds the job, so it can still look at `manager` when the manager is gone.
        // The look happens on the main thread, where the destructor clears it.
        Director::instance().runOnMain([self = shared_from_this(), message = std::move(message)] {
            if (self->manager) message(*self->manager);
        });
    }

    bool fetch(Transfer& next) {
        next.connectTimeout = timeout;
        {
            std::lock_guard lock(mutex);
            // A cancel() comes either before this lock and is seen here, or after it and finds the
            // transfer.
            if (cancelled) return false;
            transfer = &next;
        }
        const bool fetched = next.run();
        std::lock_guard lock(mutex);
        transfer = nullptr;
        return fetched;
    }

    void run() {
        std::string newVersion;
        const int error = install(newVersion);
        // Messages run on the main thread, so the thread is joined, the version recorded and the
        // delegate called there.
        tell([error, newVersion](AssetManager& manager) {
            const std::shared_ptr<Job> done = std::move(manager.job_);  // another update may start from the callback
            // This message is the thread's last act, so the wait is short; destroying a thread
            // that wasn't joined would end the program.
            done->thread.join();
            if (error < 0) UserDefaults::instance().set(kVersionKey, newVersion);
            if (!manager.delegate_) return;
            // The last use of the manager: its delegate may drop it here.
            error < 0 ? manager.delegate_->onSuccess() : manager.delegate_->onError(error);
        });
    }

    /// The error code, or -1.
    int install(std::string& newVersion) {
        Transfer versionFile;
        versionFile.address = versionAddress;
        versionFile.receive = [&](const char* data, std::size_t size) {
            newVersion.append(data, size);
            return newVersion.size() <= 4096;  // it is one short text
        };
        if (!fetch(versionFile)) return AssetManagerDelegate::kNetwork;
        // It goes into settings and queries: it ends at its first blank or control character.
        newVersion.erase(
            std::find_if(newVersion.begin(), newVersion.end(), [](unsigned char c) { return c <= ' ' || c == 0x7f; }),
            newVersion.end());
        // "1.2\n" has become "1.2" by now, but " 1.2", with a blank in front, is empty and counts
        // as a failed fetch.
        if (newVersion.empty()) return AssetManagerDelegate::kNetwork;
        // Tests for equality, not order: a lower version is installed as well.
        if (newVersion == installed) return AssetManagerDelegate::kNoNewVersion;

        const std::string package = folder + kDownload;
        // Overwrites what an earlier update left behind, and fails if a link has taken the name
        // instead of writing through it.
        const int file = ::open(package.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0644);
        if (file < 0) return AssetManagerDelegate::kCreateFile;
        const int error =
            download(file)
                ? (unpack(package, folder, [this] { return isCancelled(); }) ? -1 : AssetManagerDelegate::kUncompress)
                : (writeFailed ? AssetManagerDelegate::kCreateFile : AssetManagerDelegate::kNetwork);
        ::unlink(package.c_str());
        return error;
    }

    // Tells install() why a download failed: the disk or the network.
    bool writeFailed = false;
    bool download(int file) {
        Transfer package;
        package.address = packageAddress;
        package.receive = [&](const char* data, std::size_t size) {
            // A write that takes only part of the data counts as failed and stops the transfer.
            writeFailed = ::write(file, data, size) != static_cast<ssize_t>(size);
            return !writeFailed;
        };
        int last = -1;
        package.progress = [&](long long done, long long total) {
            const int percent = static_cast<int>(done * 100 / total);
            // At most one message for each change of the percentage: 1500 and 1510 of 4000 bytes
            // are both 37. Starting at -1 lets 0 be reported.
            if (percent == last) return;
            last = percent;
            // The delegate takes int, so 3,000,000,000 bytes arrive as 2,147,483,647; the
            // percentage comes from the full numbers.
            const int downloaded = static_cast<int>(std::min<long long>(done, INT_MAX));
            const int all = static_cast<int>(std::min<long long>(total, INT_MAX));
            tell([=](AssetManager& manager) {
                if (manager.delegate_) manager.delegate_->onProgress(percent, downloaded, all);
            });
        };
        const bool whole = fetch(package);
        // close() stands first, so the file is closed after a failed transfer too, and its own
        // failure spoils the download.
        return ::close(file) == 0 && whole;
    }
};

Ref<AssetManager> AssetManager::create(std::string packageAddress, std::string versionAddress, std::string folder) {
    return make<AssetManager>(std::move(packageAddress), std::move(versionAddress), std::move(folder));
}

AssetManager::AssetManager(std::string packageAddress, std::string versionAddress, std::string folder)
    : packageAddress_(std::move(packageAddress)),
      versionAddress_(std::move(versionAddress)),
      folder_(std::move(folder)) {
    // File names are appended directly, so the slash must be there.
    if (folder_.empty() || folder_.back() != '/') folder_ += '/';
}

AssetManager::~AssetManager() {
    if (!job_) return;
    // Messages already on their way find null and do nothing. The thread may still be unpacking,
    // so the destructor waits for it, at most until the current entry is done.
    job_->manager = nullptr;
    job_->cancel();
    job_->thread.join();
}

void AssetManager::setDelegate(AssetManagerDelegate* delegate) { delegate_ = delegate; }
void AssetManager::setConnectionTimeout(int seconds) { timeout_ = seconds; }

void AssetManager::update() {
    // Returns without telling the delegate, also when an update is already under way.
    if (job_ || versionAddress_.empty() || packageAddress_.find(".zip") == std::string::npos) return;
    job_ = std::make_shared<Job>();
    job_->packageAddress = packageAddress_;
    job_->versionAddress = versionAddress_;
    job_->folder = folder_;
    // Read here and handed over as a copy, so that the thread needs no access to the settings.
    job_->installed = version();
    job_->timeout = timeout_;
    job_->manager = this;
    job_->thread = std::thread([job = job_] { job->run(); });
}

std::string AssetManager::version() const { return UserDefaults::instance().get(kVersionKey); }
// With no version recorded, the next update() fetches and unpacks the package even if it hasn't
// changed.
void AssetManager::deleteVersion() { UserDefaults::instance().remove(kVersionKey); }

}  // namespace engine
