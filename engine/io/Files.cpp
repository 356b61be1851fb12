/*
 * Finds resources by name in an ordered list of folders, reads and writes whole files, and keeps a
 * small key/value text file. The search settings form a snapshot that setters replace as a whole,
 * so a reader keeps one consistent state while another thread changes it. A name passes through
 * cached folder listings to a final check of the file itself, and only then is it opened. The read
 * hook sits on top of the plain read, and the key/value file goes round it. Its entries load on
 * first use and again after the writable path has been set, which a change counter reveals.
 */
#include "engine/io/Files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/inotify.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Log.h"

namespace engine {
namespace {

/// Readers on any thread take the whole setting at once; a change makes a new one.
struct Places {
    std::string writable = "./";
    std::string root = "./";
    // The one empty entry stands for the root itself, so names are found there before any search
    // path is set.
    std::vector<std::string> search{""};  // as given
    std::vector<std::string> folders;     // the same as full paths, ending in "/", without repeats
};
std::mutex mutex;
std::shared_ptr<const Places> places;
std::atomic<Files::ReadHook> readHook{nullptr};
std::atomic<unsigned> writableChanges{0};

// Later joins rely on the trailing slash: "data" becomes "data/" and "data/" stays. An empty path
// becomes "/", which is why change() treats the empty search path separately.
std::string asFolder(std::string path) {
    if (path.empty() || path.back() != '/') path += '/';
    return path;
}

// Makes the default setting on first use. The returned pointer keeps its snapshot alive even after
// a setter has put another in place.
std::shared_ptr<const Places> current() {
    std::lock_guard lock(mutex);
    if (!places) {
        auto first = std::make_shared<Places>();
        first->folders = {first->root};
        places = first;
    }
    return places;
}

// Edits a copy, then derives all folders again from root and search, so a new root moves the
// relative paths too. With the root "/app/", the paths "", "img" and "/data" give "/app/",
// "/app/img/" and "/data/".
template <class Change>
void change(Change apply) {
    auto next = std::make_shared<Places>(*current());
    apply(*next);
    next->folders.clear();
    for (const std::string& path : next->search) {
        const std::string folder = path.empty()          ? next->root
                                   : path.front() == '/' ? asFolder(path)
                                                         : next->root + asFolder(path);
        // The first of several equal folders stays, which keeps the order of preference. Only the
        // text is compared: "img" and "img/" fall together, "./img" counts as another folder.
        if (std::find(next->folders.begin(), next->folders.end(), folder) == next->folders.end()) {
            next->folders.push_back(folder);
        }
    }
    // Locked only for the swap: current() takes the same mutex, which isn't recursive, so holding
    // it from the start would deadlock.
    std::lock_guard lock(mutex);
    places = next;
}

// `stat` follows links, so a link to a regular file counts as a file; a folder doesn't.
bool isFile(const std::string& path) {
    struct stat info{};
    return ::stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

/// What the folders below the resource root hold, so that a search needn't ask the system about each of some sixty. It
/// is never out of date: the system tells of every name that comes into one, and then all are listed anew.
class Listings {
public:
    static Listings& instance() {
        static Listings& listings = *new Listings;  // never destroyed: other threads may read to the very end
        return listings;
    }

    /// The folders that may hold the name, in their order.
    std::vector<const std::string*> candidates(const Places& places, std::string_view name) {
        // Only the first part of the name is looked up, "ui" for "ui/a.png", so a flat listing of
        // each folder is enough. The full path still has to be checked by locate().
        const std::string entry(name.substr(0, name.find('/')));
        std::lock_guard lock(mutex_);
        // The events are drained, not parsed: whatever came in empties the whole cache. The
        // descriptor doesn't block, so the loop ends once the queue is empty.
        for (char news[4096]; ::read(watcher_, news, sizeof news) > 0;) byFolder_.clear();
        std::vector<const std::string*> found;
        for (const std::string& folder : places.folders) {
            // Folders outside the root are not listed and stay candidates. So do names with a
            // leading dot, because a directory iteration leaves out "." and "..".
            if (folder.starts_with(places.root) && !entry.starts_with('.')) {
                const auto [known, fresh] = byFolder_.try_emplace(folder);
                if (fresh) known->second = list(folder);
                // A folder without a listing can't be ruled out, so it is kept and left to the
                // file check.
                if (known->second && !known->second->contains(entry)) continue;
            }
            // Points into the caller's snapshot, which must therefore outlive the result.
            found.push_back(&folder);
        }
        return found;
    }

private:
    using Names = std::optional<std::unordered_set<std::string>>;  // none where changes can't be watched

    Names list(const std::filesystem::path& folder) const {
        // The deletion of a single file isn't watched: its stale name only costs a file check that
        // fails. The removal or move of the folder itself matters, since its path may come to mean
        // another folder.
        constexpr int kChanges = IN_CREATE | IN_MOVED_TO | IN_DELETE_SELF | IN_MOVE_SELF;
        std::filesystem::path watched = folder;
        // The watch is set before the names are read, so that a file arriving in between is either
        // listed or reported.
        while (::inotify_add_watch(watcher_, watched.c_str(), kChanges) < 0) {
            // Failures other than a missing folder, such as reaching the limit of watches, leave
            // this folder without a listing. So does a walk upwards that ends at "/" or at an
            // empty path.
            if (errno != ENOENT || !watched.has_relative_path()) return {};
            watched = watched.parent_path();  // a missing folder would come into being there
        }
        std::unordered_set<std::string> names;
        std::error_code error;
        for (std::filesystem::directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
            names.insert(entry->path().filename());
        }
        // A missing folder gives an empty set and is skipped until the watched parent reports a
        // new name. After another error the names may be incomplete, so none are returned.
        if (error && error != std::errc::no_such_file_or_directory) return {};
        return names;
    }

    // If this fails it is -1, no watch can be set, and each folder simply stays a candidate.
    const int watcher_ = ::inotify_init1(IN_NONBLOCK | IN_CLOEXEC);
    std::mutex mutex_;
    std::unordered_map<std::string, Names> byFolder_;
};

/// The path of an existing file, or an empty text.
std::string locate(std::string_view name) {
    if (name.empty()) return {};
    std::string path(name);
    if (name.front() == '/') return isFile(path) ? path : std::string();
    const auto held = current();  // another thread may replace it meanwhile
    for (const std::string* folder : Listings::instance().candidates(*held, name)) {
        path.assign(*folder).append(name);
        if (isFile(path)) return path;
    }
    return {};
}

/// Fills a string or a vector with the whole file.
template <class Buffer>
bool readWhole(std::string_view name, Buffer& buffer) {
    // Emptied first, so that a missing file doesn't leave earlier content with the caller.
    buffer.clear();
    const std::string path = locate(name);
    if (path.empty()) return false;
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    struct stat info{};
    // Larger files are refused because the read hook takes the size as a signed 32-bit number.
    bool whole = ::fstat(file, &info) == 0 && info.st_size <= std::numeric_limits<std::int32_t>::max();
    if (whole) buffer.resize(info.st_size);
    std::size_t done = 0;
    while (whole && done < buffer.size()) {
        const ssize_t got = ::read(file, buffer.data() + done, buffer.size() - done);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) whole = false;
        // Zero bytes before the expected end mean that the file shrank after `fstat`. That is no
        // failure: if 6 of 10 bytes came, the buffer is cut to 6.
        if (got <= 0) break;
        done += got;
    }
    ::close(file);
    buffer.resize(whole ? done : 0);
    if (!whole) log("Files: \"%s\" can't be read", path.c_str());
    return whole;
}

// The hook is skipped for missing and empty files. Its return value and a changed `size` aren't
// taken over, so the buffer keeps its length.
template <class Buffer>
bool readHooked(std::string_view name, Buffer& buffer) {
    if (!readWhole(name, buffer)) return false;
    const auto hook = readHook.load();
    if (hook && !buffer.empty()) {
        auto size = static_cast<std::int32_t>(buffer.size());
        hook(std::string(name).c_str(), reinterpret_cast<unsigned char*>(buffer.data()), &size);
    }
    return true;
}

}  // namespace

Files& Files::instance() {
    static Files files;
    return files;
}

std::string Files::writablePath() const { return current()->writable; }

void Files::setWritablePath(std::string path) {
    // Must come before the next step, which moves `path` away.
    removeUnfinished(path);
    change([&](Places& next) { next.writable = asFolder(std::move(path)); });
    // Raised after the new path is in place, so whoever sees the new number also gets the new
    // path.
    ++writableChanges;
}

std::string Files::resourceRoot() const { return current()->root; }

void Files::setResourceRoot(std::string path) {
    change([&](Places& next) { next.root = asFolder(std::move(path)); });
}

void Files::setSearchPaths(std::vector<std::string> paths) {
    change([&](Places& next) { next.search = std::move(paths); });
}

void Files::addSearchPathInFront(std::string path) {
    change([&](Places& next) { next.search.insert(next.search.begin(), std::move(path)); });
}

std::vector<std::string> Files::searchPaths() const { return current()->search; }

bool Files::exists(std::string_view name) const { return !locate(name).empty(); }

std::string Files::fullPath(std::string_view name) const {
    std::string path = locate(name);
    return path.empty() ? std::string(name) : path;
}

bool Files::makeFolder(const std::string& path) const {
    // Creates the parents in turn: "/a/b/c" tries "/a", "/a/b" and "/a/b/c". Searching from 1
    // passes over a leading slash, which would otherwise give an empty part.
    for (std::size_t end = path.find('/', 1); !path.empty(); end = path.find('/', end + 1)) {
        const std::string part = path.substr(0, end);
        if (::mkdir(part.c_str(), 0755) != 0 && errno != EEXIST) return false;
        if (end == std::string::npos) break;
    }
    // EEXIST also comes up when a plain file has the name, so this check decides. It also turns
    // down an empty path.
    return std::filesystem::is_directory(path);
}

bool Files::removeTree(const std::string& path) const {
    std::string bare = path;
    while (bare.size() > 1 && bare.back() == '/') bare.pop_back();  // "link/" would be the folder behind the link
    std::error_code error;
    // A path that doesn't exist raises no error here and counts as removed.
    std::filesystem::remove_all(bare, error);
    if (error) log("Files: \"%s\" can't be removed: %s", bare.c_str(), error.message().c_str());
    return !error;
}

std::string Files::readText(std::string_view name) const {
    std::string text;
    readHooked(name, text);
    text.resize(::strnlen(text.data(), text.size()));
    return text;
}

std::vector<std::uint8_t> Files::readData(std::string_view name) const {
    std::vector<std::uint8_t> data;
    readHooked(name, data);
    return data;
}

bool Files::read(std::string_view name, std::vector<std::uint8_t>& data) const { return readHooked(name, data); }

bool Files::readRaw(std::string_view name, std::vector<std::uint8_t>& data) const { return readWhole(name, data); }

bool Files::writeSafely(const std::string& path, const void* data, std::size_t size) const {
    static std::atomic<unsigned> count{0};
    // Process id and counter keep simultaneous writers apart: the first write of process 1234 to
    // "a.txt" uses "a.txt.1234-1.new". removeUnfinished() parses this form, so both must change
    // together. Lying in the same folder lets `rename` work, which can't cross file systems.
    const std::string fresh = path + "." + std::to_string(::getpid()) + "-" + std::to_string(++count) + ".new";
    const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool written = file >= 0;
    for (std::size_t done = 0; written && done < size;) {
        const ssize_t put = ::write(file, static_cast<const char*>(data) + done, size - done);
        if (put < 0 && errno == EINTR) continue;
        written = put > 0;
        if (written) done += put;
    }
    if (file >= 0) {
        // The bytes must be on the disk before the rename, or a crash could leave the final name
        // with incomplete content.
        written = written && ::fdatasync(file) == 0;
        // `close` stands first so that it also runs after a failed write.
        written = ::close(file) == 0 && written;
    }
    written = written && ::rename(fresh.c_str(), path.c_str()) == 0;
    if (!written) {
        log("Files: \"%s\" can't be written: %s", path.c_str(), std::strerror(errno));
        if (file >= 0) ::unlink(fresh.c_str());
    }
    return written;
}

void Files::removeUnfinished(const std::string& folder) const {
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
        const std::filesystem::path file = entry->path();
        int process = 0, number = 0, length = 0;
        const std::string mark = file.stem().extension();
        // For "a.txt.1234-1.new" the mark is ".1234-1" and `length` becomes 7, its full size. A
        // mark with anything behind the second number fails that comparison and the file stays.
        std::sscanf(mark.c_str(), ".%d-%d%n", &process, &number, &length);
        const bool ours = file.extension() == ".new" && length > 0 && length == std::ssize(mark);
        // Signal 0 sends nothing and only asks whether the process exists; ESRCH means it doesn't.
        // Files of running processes, this one included, are kept.
        if (ours && ::kill(process, 0) != 0 && errno == ESRCH) ::unlink(file.c_str());
    }
}

void Files::setReadHook(ReadHook hook) { readHook = hook; }

// --- UserDefaults ----------------------------------------------------------------------------------------------------

namespace {

/// One line an entry: key, tab, value; line breaks, tabs and backslashes are escaped.
std::string escaped(const std::string& text) {
    std::string out;
    for (const char c : text) {
        switch (c) {
            case '\n':
                out += "\\n";
                break;
            case '\t':
                out += "\\t";
                break;
            case '\0':
                out += "\\0";
                break;
            case '\\':
                out += "\\\\";
                break;
            default:
                out += c;
        }
    }
    return out;
}

std::string unescaped(std::string_view text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end has nothing to escape and is kept.
        if (text[i] != '\\' || i + 1 == text.size()) {
            out += text[i];
            continue;
        }
        const char c = text[++i];
        // Other characters stand for themselves, which also turns a doubled backslash into one.
        out += c == 'n' ? '\n' : c == 't' ? '\t' : c == '0' ? '\0' : c;
    }
    return out;
}

// Guards the entries and `defaultsOf`. The public methods hold it from loading through saving, so
// the helpers below expect it to be held.
std::mutex defaultsMutex;
std::map<std::string, std::string> defaults;
// The counter starts at 0, so this start value makes the first access load the file.
unsigned defaultsOf = ~0u;  // the writable path they were read from, as its number of changes

std::string defaultsFile() { return Files::instance().writablePath() + "UserDefaults.txt"; }

void loadDefaults() {
    if (defaultsOf == writableChanges) return;
    // Noted before reading, so a missing file is looked for once and then counts as having no
    // entries.
    defaultsOf = writableChanges;
    defaults.clear();
    std::vector<std::uint8_t> data;
    const std::string file = defaultsFile();
    // A relative path would be sought in the search folders, hence the absolute one.
    if (!Files::instance().readRaw(file.front() == '/' ? file : std::filesystem::absolute(file).string(), data)) return;
    std::string_view rest(reinterpret_cast<const char*>(data.data()), data.size());
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack its line break; `min` then keeps the cut within the text.
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        const std::size_t tab = line.find('\t');
        // Split before unescaping: a raw tab can only be a separator, as those inside a key or
        // value are escaped. Lines without one are skipped, and a repeated key takes its later
        // value.
        if (tab != std::string_view::npos) defaults[unescaped(line.substr(0, tab))] = unescaped(line.substr(tab + 1));
    }
}

void saveDefaults() {
    std::string text;
    for (const auto& [key, value] : defaults) text += escaped(key) + '\t' + escaped(value) + '\n';
    Files::instance().writeSafely(defaultsFile(), text.data(), text.size());
}

}  // namespace

UserDefaults& UserDefaults::instance() {
    static UserDefaults userDefaults;
    return userDefaults;
}

std::string UserDefaults::get(const std::string& key, const std::string& otherwise) const {
    std::lock_guard lock(defaultsMutex);
    loadDefaults();
    const auto found = defaults.find(key);
    return found == defaults.end() ? otherwise : found->second;
}

void UserDefaults::set(const std::string& key, const std::string& value) {
    std::lock_guard lock(defaultsMutex);
    loadDefaults();
    // `try_emplace` leaves an existing value alone, so the old one can still be compared, and
    // setting an equal value causes no write.
    const auto [entry, added] = defaults.try_emplace(key, value);
    if (!added && entry->second == value) return;
    entry->second = value;
    saveDefaults();
}

void UserDefaults::remove(const std::string& key) {
    std::lock_guard lock(defaultsMutex);
    loadDefaults();
    if (defaults.erase(key)) saveDefaults();
}

}  // namespace engine
