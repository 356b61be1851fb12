// packres SRC_DIR DST_DIR: makes DST_DIR the packed copy of SRC_DIR. What the game deciphers is enciphered, everything
// else is copied. Files that are right already aren't written; what SRC_DIR no longer has goes.

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "cipher/ResourceCipher.h"
#include "cipher/mirkDES.h"

namespace fs = std::filesystem;
using Bytes = std::vector<std::uint8_t>;

namespace {
// Reads a whole file; false when it is missing, can't be opened or yields fewer bytes than its
// size. An empty file counts as read.
bool readFile(const fs::path& path, Bytes& bytes) {
    std::error_code error;
    const auto size = fs::file_size(path, error);
    if (error) return false;
    bytes.resize(size);
    std::ifstream file(path, std::ios::binary);
    return file.read(reinterpret_cast<char*>(bytes.data()), size) && file.gcount() == std::streamsize(size);
}

bool writeFile(const fs::path& path, const Bytes& bytes) {
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file.write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // Closing writes out what is still buffered, so an error such as a full disk may show only
    // after it.
    file.close();
    return !file.fail();
}

/// Triple-DES enciphers as it deciphers, with the halves of the key schedule changed over.
void encipher(Bytes& bytes, bool whole) {
    // Built once, at the first call; other workers arriving meanwhile wait until the static is
    // ready. Rotating n words by n / 2 puts the second half first and keeps the order within each
    // half.
    static const auto keys = [] {
        auto words = resourceKeyTable();
        std::rotate(words.begin(), words.begin() + words.size() / 2, words.end());
        return words;
    }();
    mirkDES cipher;
    cipher.Read_Keys_byMem(keys.data(), true);
    cipher.Mem_Decrypt(bytes.data(), bytes.size(), true, whole);
}

/// Brings one file up to date; false when that failed.
bool pack(const fs::path& source, const fs::path& target, std::atomic<int>& written) {
    Bytes bytes;
    if (!readFile(source, bytes)) return false;
    const ResourceMark mark = resourceMark(source.filename().string());
    if (mark != ResourceMark::Plain) encipher(bytes, mark == ResourceMark::Whole);
    Bytes present;
    // Compares with the finished bytes, enciphered where needed, so an unchanged source leaves the
    // target file untouched. A target that can't be read counts as different.
    if (readFile(target, present) && present == bytes) return true;
    ++written;
    return writeFile(target, bytes);
}

/// The game asks for pictures with their full path, where a marker counts in a folder's name too.
bool folderIsMarked(const fs::path& folder) {
    const std::string name = folder.string();
    // .xml is looked for anywhere in the path, not just at its end.
    return resourceMark(name) != ResourceMark::Plain || name.find(".xml") != std::string::npos;
}

int run(const fs::path& source, const fs::path& target) {
    std::set<fs::path> wanted;
    std::vector<fs::path> files;
    // The walk reaches a folder before its contents, so the copy of each folder exists before a
    // worker writes into it.
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const fs::path name = entry.path().lexically_relative(source);
        wanted.insert(name);
        if (entry.is_directory()) {
            if (folderIsMarked(name))
                throw std::runtime_error("folder with the name of a picture or table: " + name.string());
            // A file standing where a folder belongs would make create_directories fail.
            if (fs::exists(target / name) && !fs::is_directory(target / name)) fs::remove(target / name);
            fs::create_directories(target / name);
        } else {
            files.push_back(name);
        }
    }
    fs::create_directories(target);
    // Collected first, because deleting during the walk would pull the tree from under the
    // iterator. A dropped folder is listed together with its contents; remove_all does nothing for
    // what has already gone with its parent.
    std::vector<fs::path> gone;
    for (const auto& entry : fs::recursive_directory_iterator(target)) {
        if (!wanted.contains(entry.path().lexically_relative(target))) gone.push_back(entry.path());
    }
    for (const fs::path& path : gone) fs::remove_all(path);

    std::atomic<std::size_t> next{0};
    std::atomic<int> written{0};
    std::atomic<int> failed{0};
    const auto work = [&] {
        // Each index goes to one worker only. A file that fails is reported and the rest go on;
        // the count decides the exit code.
        for (std::size_t i = next++; i < files.size(); i = next++) {
            if (pack(source / files[i], target / files[i], written)) continue;
            ++failed;
            std::fprintf(stderr, "packres: can't pack %s\n", files[i].c_str());
        }
    };
    {
        // The threads join at the end of this block, so the counters are final when they are
        // printed.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    }
    std::printf("packres: %zu files, %d written, %zu removed\n", files.size(), written.load(), gone.size());
    return failed ? 1 : 0;
}
}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fputs("usage: packres SRC_DIR DST_DIR\n", stderr);
        return 2;
    }
    try {
        const fs::path source = fs::canonical(argv[1]);
        // Unlike the source, the target need not exist yet, hence the weaker call.
        const fs::path target = fs::weakly_canonical(argv[2]);
        // Compares whole path components: /a/b/c lies in /a/b, but /a/bc doesn't, though its text
        // begins the same. A path lies within itself.
        const auto within = [](const fs::path& inner, const fs::path& outer) {
            return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
        };
        // A source inside the target would be deleted as unwanted, and a target inside the source
        // would become part of its own input.
        if (within(source, target) || within(target, source)) throw std::runtime_error("one folder lies in the other");
        if (folderIsMarked(target)) throw std::runtime_error("the target's path holds the name of a picture or table");
        return run(source, target);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "packres: %s\n", problem.what());
        return 1;
    }
}
