/*
 * Leaves two files behind when one of the listed signals arrives, and posts the report over HTTP
 * on a later start. registSignal puts the paths and the role into globals, installs writeReport
 * for each signal and then looks for the mark of an earlier run. The handler writes a report with
 * the signal's name and a mark with role and time; _checkReport reads the mark, removes it and
 * sends the report from a thread of its own. The state is global because a signal handler is given
 * no object.
 */
#include "base/SignalManager.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <climits>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <fstream>
#include <thread>

#include "base/GameSettings.h"
#include "base/HttpUtil.h"
#include "data/DataService.h"
#include "engine/base/Log.h"
#include "engine/core/Scheduler.h"
#include "engine/io/Files.h"

namespace {
constexpr char kReportName[] = "error_report=.=";
constexpr char kMarkName[] = "error_report.mark";  // beside a report that nobody has posted yet

constexpr struct {
    int number;
    const char* name;
} kSignals[] = {
    {SIGINT, "SIGINT"}, {SIGILL, "SIGILL"},   {SIGABRT, "SIGABRT"}, {SIGBUS, "SIGBUS"},
    {SIGSYS, "SIGSYS"}, {SIGXCPU, "SIGXCPU"}, {SIGXFSZ, "SIGXFSZ"}, {SIGVTALRM, "SIGVTALRM"},
};

/// Whose run ended, and when: seconds since 1970.
struct Mark {
    // The struct is written and read back as raw bytes, so a changed layout would misread a mark
    // left by an earlier build.
    std::int64_t roleId;
    std::int64_t time;
};

// All that the handler needs, ready before a handler is installed.
char reportPath[PATH_MAX];
char markPath[PATH_MAX];
std::atomic<std::int64_t> currentRole{0};
// A lock inside the atomic could be held by the very code that the signal interrupts, and the
// handler would then wait forever.
static_assert(std::atomic<std::int64_t>::is_always_lock_free);

int create(const char* path) { return open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644); }

void put(int file, const void* data, std::size_t size) {
    if (write(file, data, size) < 0) return;  // there is nobody left to tell
}
void put(int file, const char* text) { put(file, text, std::strlen(text)); }

/// Runs while arbitrary code is interrupted, so it makes plain system calls and nothing else. The signal's default
/// action is back afterwards.
void writeReport(int signal) {
    // The interrupted code may be about to read errno, which open and write can change.
    const int error = errno;
    const char* name = "not find sig msg!";
    for (const auto& known : kSignals) {
        if (known.number == signal) name = known.name;
    }
    if (const int file = create(reportPath); file >= 0) {
        put(file, "-------------------------\n信号提示信息: ");
        put(file, name);
        put(file, "\n-------------------------\n\n");
        close(file);
    }
    // The mark follows the report: a process that dies in between leaves a report without a mark,
    // which the next start doesn't post.
    if (const int file = create(markPath); file >= 0) {
        const Mark mark{currentRole.load(), time(nullptr)};
        put(file, &mark, sizeof mark);
        close(file);
    }
    errno = error;
}

std::string uploadAddress(const std::string& host, const Mark& mark) {
    const std::time_t seconds = mark.time;
    std::tm local{};
    localtime_r(&seconds, &local);
    char stamp[64];
    std::strftime(stamp, sizeof stamp, "%Y-%m-%d.%H-%M-%S", &local);
    char address[1024];
    std::snprintf(address, sizeof address, "http://%s:%d/dumpfile?name=%lld.%s", host.c_str(), 9000,
                  static_cast<long long>(mark.roleId), stamp);
    return address;
}
}  // namespace

engine::Ref<SignalManager> SignalManager::instance_;

SignalManager* SignalManager::getInstance() {
    if (!instance_) instance_ = engine::make<SignalManager>();
    return instance_;
}

void SignalManager::destroyInstance() { instance_ = nullptr; }

void SignalManager::registSignal() {
    if (!registered_) {
        const std::string folder = engine::Files::instance().writablePath();
        std::snprintf(reportPath, sizeof reportPath, "%s%s", folder.c_str(), kReportName);
        std::snprintf(markPath, sizeof markPath, "%s%s", folder.c_str(), kMarkName);
        // Without this call, a signal before the timer's first run would be reported with role 0.
        noteRole();
        engine::Scheduler::instance().every(this, &SignalManager::noteRole, 1);
    }
    for (const auto& signal : kSignals) _setSignal(signal.number);
    // Set after the loop, since _setSignal installs only while this is false. A second call just
    // logs for each signal and looks for a report again.
    registered_ = true;
    _checkReport();
}

void SignalManager::_setSignal(int signal) {
    if (registered_) {
        engine::log("has insert this sig %d", signal);
        return;
    }
    struct sigaction action{};
    action.sa_handler = writeReport;
    // The default action is back as soon as the handler starts, so a fault that strikes again when
    // it returns ends the process instead of writing another report.
    action.sa_flags = SA_RESETHAND;
    sigemptyset(&action.sa_mask);
    sigaction(signal, &action, nullptr);
}

/// The handler can't ask the data store, so the role is noted once a second.
void SignalManager::noteRole() { currentRole = DataService::getInstance()->getGameRoleID(); }

void SignalManager::_checkReport() const {
    Mark mark;
    std::ifstream file(markPath, std::ios::binary);
    const bool whole = static_cast<bool>(file.read(reinterpret_cast<char*>(&mark), sizeof mark));
    // The mark goes in any case, so a report is tried at most once, even when the host is empty or
    // the upload fails.
    unlink(markPath);
    std::vector<std::uint8_t> data;
    const std::string& host = GameSettings::get().collector_host;
    if (!whole || host.empty() || !getDataFromFile(data, kReportName)) return;
    // The detached thread outlives this method, so it owns its address and report text; both are
    // built before it starts.
    std::thread([address = uploadAddress(host, mark), report = std::string(data.begin(), data.end())] {
        engine::log("%s", address.c_str());
        HttpUtil().request(address, report, true);
    }).detach();
}

bool SignalManager::getDataFromFile(std::vector<std::uint8_t>& data, const std::string& name) const {
    const engine::Files& files = engine::Files::instance();
    const std::string path = files.writablePath() + name;
    if (!files.exists(path)) {
        engine::log("_checkReport not find this file %s", name.c_str());
        return false;
    }
    data = files.readData(path);
    if (data.empty()) engine::log("_checkReport get file from %s is error!", name.c_str());
    return !data.empty();
}
