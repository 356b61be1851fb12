/*
 * Installs zip packages from a small local web server into a folder of the sandbox and checks the
 * result, the files left there and the version remembered. archive() builds the packages, and Ear
 * takes the manager's calls and keeps the outcome. The manager works while runUntil() steps the
 * director, so a test sets up the server's pages first, calls update() and then waits for Ear or
 * for the manager to go.
 */
#include <sys/stat.h>
#include <zip.h>

#include "Sandbox.h"
#include "WebServer.h"
#include "engine/io/AssetManager.h"

using engine::AssetManager;
using engine::AssetManagerDelegate;

namespace {

// For a link the content is the path it points to.
struct Entry {
    std::string name;
    std::string content;
    bool link = false;
};

std::string archive(const std::string& path, const std::vector<Entry>& entries) {
    // Truncating lets one path serve for several packages in a row.
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const Entry& entry : entries) {
        // The zero leaves the bytes with the caller. libzip reads them as late as zip_close(), so
        // entries has to live until then.
        zip_source_t* source = zip_source_buffer(zip, entry.content.data(), entry.content.size(), 0);
        const zip_int64_t index = zip_file_add(zip, entry.name.c_str(), source, 0);
        // Unix keeps the file type and rights in the upper 16 bits of the attributes. This is what
        // makes an entry a symbolic link.
        const zip_uint32_t mode = entry.link ? S_IFLNK | 0777 : S_IFREG | 0644;
        zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, mode << 16);
    }
    // The file is written only here, so it can't be read back any earlier.
    zip_close(zip);
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

struct Ear : AssetManagerDelegate {
    // kNothing means that no final call has come yet; the waits below test for it.
    static constexpr int kSuccess = -1, kNothing = -2;
    int outcome = kNothing;
    std::vector<int> percents;
    int total = 0;
    std::function<void()> then;
    void onError(int code) override { end(code); }
    void onProgress(int percent, int, int all) override {
        percents.push_back(percent);
        total = all;
    }
    void onSuccess() override { end(kSuccess); }
    // The outcome is stored before the callback, which may drop the manager that is calling.
    void end(int code) {
        outcome = code;
        if (then) then();
    }
};

}  // namespace

struct AssetManagerTest : Sandbox {
    WebServer server;
    // Built from the base's folder, which is ready before the members here are.
    std::string store = folder + "res/";
    AssetManagerTest() { engine::Files::instance().makeFolder(store); }

    // Wants a fresh Ear: with an old outcome in it the wait would be over at once. The manager is
    // let go on return.
    int install(const std::string& package, const std::string& version, Ear& ear) {
        server.set("/v", {.body = version});
        auto manager = AssetManager::create(package, server.address("/v"), store);
        manager->setDelegate(&ear);
        manager->update();
        runUntil([&] { return ear.outcome != Ear::kNothing; });
        return ear.outcome;
    }
    int filesIn(const std::string& path) const {
        const auto all = std::filesystem::recursive_directory_iterator(path);
        // A link to a folder counts as a folder and isn't walked into, so a link lying in the
        // store adds nothing to the number.
        return static_cast<int>(std::count_if(begin(all), end(all), [](auto& e) { return !e.is_directory(); }));
    }
};

TEST_F(AssetManagerTest, InstallsTwoPackagesInOneRunAndMayBeDroppedByItsCallback) {
    const std::string big(300000, 'x');
    for (const std::string version : {"1.1", "1.2"}) {
        const std::string package = archive(folder + "p", {{"a.txt", version}, {"image/b.bin", big}});
        server.set("/p.zip", {.body = package});
        // The answer has a second line, but version() must give the first one alone.
        server.set("/v", {.body = version + "\r\nX: y"});
        Ear ear;
        auto manager = AssetManager::create(server.address("/p.zip"), server.address("/v"), store);
        ear.then = [&] {
            EXPECT_EQ(manager->version(), version);
            // Drops the manager from inside its own call. The wait below ends on exactly this.
            manager = nullptr;
        };
        manager->setDelegate(&ear);
        manager->update();
        manager->update();  // a second tap
        EXPECT_TRUE(runUntil([&] { return !manager; }));
        EXPECT_EQ(ear.outcome, Ear::kSuccess);
        EXPECT_EQ(ear.total, static_cast<int>(package.size()));
        EXPECT_EQ(ear.percents.back(), 100);
        // With less_equal an equal neighbour counts as out of order, so the percents must grow
        // strictly. A second download started by the second update() would disturb that.
        EXPECT_TRUE(std::is_sorted(ear.percents.begin(), ear.percents.end(), std::less_equal<int>()));
        EXPECT_EQ(engine::Files::instance().readText(store + "a.txt"), version);
        EXPECT_EQ(filesIn(store), 2);  // nothing of the download stays
    }
    Ear again;
    // The store remembers 1.2 from the last round, so the same version isn't installed again until
    // deleteVersion() has forgotten it.
    EXPECT_EQ(install(server.address("/p.zip"), "1.2", again), AssetManagerDelegate::kNoNewVersion);
    AssetManager::create("", "", store)->deleteVersion();
    Ear anew;
    EXPECT_EQ(install(server.address("/p.zip"), "1.2", anew), Ear::kSuccess);
}

TEST_F(AssetManagerTest, BadPackagesAreRefusedAndWriteNothingOutside) {
    const std::string good = archive(folder + "p", {{"a", "1"}, {"b", std::string(5000, 'b')}});
    std::string garbled = good;
    garbled[40] ^= 0x55;  // inside the first entry
    const std::string outside = folder + "outside";
    std::filesystem::create_directory(outside);
    // A link that is there beforehand makes "link/x" look like a plain path within the store,
    // though it leads outside.
    std::filesystem::create_directory_symlink(outside, store + "link");
    // Outcome 3 is expected for packages that arrive whole but are refused, 1 for a download that
    // ends early. For the last row the server promises ten bytes more than it sends.
    const struct {
        const char* what;
        std::string body;
        int outcome;
        std::size_t promised = 0;
    } cases[] = {
        {"up", archive(folder + "p", {{"a", "1"}, {"../outside/x", "1"}}), 3},
        {"up inside", archive(folder + "p", {{"image/../../outside/x", "1"}}), 3},
        {"absolute", archive(folder + "p", {{outside + "/x", "1"}}), 3},
        {"link", archive(folder + "p", {{"away", outside, true}, {"away/x", "1"}}), 3},
        {"link that is there", archive(folder + "p", {{"link/x", "1"}}), 3},
        {"cut archive", good.substr(0, good.size() - 30), 3},
        {"no archive", "hello", 3},
        {"cut download", good, 1, good.size() + 10},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        server.set("/p.zip", {.body = c.body, .promised = c.promised});
        Ear ear;
        EXPECT_EQ(install(server.address("/p.zip"), "2", ear), c.outcome);
        EXPECT_TRUE(std::filesystem::is_empty(outside));
        // Holds even where a good entry such as "a" comes before the bad one: a refused package
        // leaves no part of itself.
        EXPECT_EQ(filesIn(store), 0);
    }
    Ear missing, local, noVersion, noFolder;
    // The file really exists, so the refusal below is due to the kind of address.
    write("p.zip", good);
    EXPECT_EQ(install(server.address("/none.zip"), "2", missing), AssetManagerDelegate::kNetwork);
    EXPECT_EQ(install("file://" + folder + "p.zip", "2", local), AssetManagerDelegate::kNetwork);
    EXPECT_EQ(install(server.address("/p.zip"), "", noVersion), AssetManagerDelegate::kNetwork);
    // Comes last because it changes the store for the rest of the test.
    store = folder + "nowhere/";
    EXPECT_EQ(install(server.address("/p.zip"), "2", noFolder), AssetManagerDelegate::kCreateFile);
}

TEST_F(AssetManagerTest, MayBeDroppedWhileItDownloads) {
    server.set("/v", {.body = "9"});
    server.set("/p.zip", {.silent = true});
    Ear ear;
    auto manager = AssetManager::create(server.address("/p.zip"), server.address("/v"), store);
    manager->setDelegate(&ear);
    manager->update();
    // The second request is the package itself, so the manager is dropped in the middle of a
    // download that gets no answer.
    EXPECT_TRUE(runUntil([&] { return server.requests().size() == 2; }));
    const auto start = std::chrono::steady_clock::now();
    manager = nullptr;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8));
    // Ear is still there to be called. A tenth of a second of further frames must bring it
    // nothing.
    EXPECT_FALSE(runUntil([&] { return ear.outcome != Ear::kNothing; }, 0.1));
}
