#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Finds and reads files: resources by name through the search paths, the game's own files by full path.
///
/// Reads may run on several threads at once. Nothing resolved earlier is remembered, so a newly unpacked package is
/// seen at once.
class Files {
public:
    static Files& instance();

    /// Where the game may write; ends in "/".
    std::string writablePath() const;
    /// Tidies the folder up as well.
    void setWritablePath(std::string path);
    /// The folder below which relative search paths lie; ends in "/".
    std::string resourceRoot() const;
    void setResourceRoot(std::string path);

    /// Replaces the whole list; the first match wins. Missing folders and repeats are harmless.
    void setSearchPaths(std::vector<std::string> paths);
    void addSearchPathInFront(std::string path);
    std::vector<std::string> searchPaths() const;

    /// A bare name or a full path.
    bool exists(std::string_view name) const;
    /// The full path of a name; the name itself when it isn't found.
    std::string fullPath(std::string_view name) const;
    bool makeFolder(const std::string& path) const;
    /// Deletes a tree without following links; false when something stayed.
    bool removeTree(const std::string& path) const;

    /// Whole-file reads; a missing file is empty. Text ends at its first zero byte.
    std::string readText(std::string_view name) const;
    std::vector<std::uint8_t> readData(std::string_view name) const;
    /// A read that tells a missing file from an empty one.
    bool read(std::string_view name, std::vector<std::uint8_t>& data) const;
    /// The same without the hook.
    bool readRaw(std::string_view name, std::vector<std::uint8_t>& data) const;
    /// Writes a neighbour file and renames it over the old one: after a crash the file is whole, old or new.
    bool writeSafely(const std::string& path, const void* data, std::size_t size) const;
    /// Removes the neighbour files of processes that were killed meanwhile.
    void removeUnfinished(const std::string& folder) const;

    /// Sees every whole-file read once, with the name as the reader gave it, and may change the bytes in place. Install
    /// it before the first read.
    using ReadHook = bool (*)(const char* name, unsigned char* buffer, std::int32_t* size);
    void setReadHook(ReadHook hook);
};

/// Small texts kept between runs, by key.
class UserDefaults {
public:
    static UserDefaults& instance();
    std::string get(const std::string& key, const std::string& otherwise = {}) const;
    void set(const std::string& key, const std::string& value);
    void remove(const std::string& key);
};

}  // namespace engine
