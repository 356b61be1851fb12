/*
 * Puts the settings together once, in layers: the defaults, then the file, then the environment,
 * and at last a password drawn for this installation if none was given. `forEach` is the one list
 * that ties names to fields; both the file reader and the environment lookup go through it, and
 * the field's type picks the matching `assign`.
 */
#include "base/GameSettings.h"

#include <sys/stat.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>
#include <vector>

#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"

namespace {

std::string trimmed(const std::string& text) {
    // Dropping "\r" lets files with Windows line ends work; a text of blanks becomes empty.
    const auto first = text.find_first_not_of(" \t\r");
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

void assign(std::string& setting, const std::string& value) { setting = value; }
void assign(int& setting, const std::string& value) {
    // Base 0 goes by the prefix: "0x5A" gives 90, "010" is octal and gives 8. A text that is no
    // number gives 0.
    setting = static_cast<int>(std::strtol(value.c_str(), nullptr, 0));
}

/// Calls `visit` with the name and the value of every setting.
template <class Visitor>
void forEach(GameSettings& settings, Visitor visit) {
    // A new field has to be listed here too, or neither the file nor the environment can set it.
    visit("login_server", settings.login_server);
    visit("keychain_password", settings.keychain_password);
    visit("local_file_key", settings.local_file_key);
    visit("collector_host", settings.collector_host);
    visit("analytics_key", settings.analytics_key);
    visit("developer_id", settings.developer_id);
    visit("game_id", settings.game_id);
    visit("channel_session", settings.channel_session);
    visit("notify_host", settings.notify_host);
    visit("chat_group", settings.chat_group);
}

std::string variableName(std::string name) {
    // Taken as unsigned char because `toupper` isn't defined for negative values. "game_id"
    // becomes "QUELTA_GAME_ID".
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::toupper(c); });
    return "QUELTA_" + name;
}

/// The password of this installation, which only its owner may read. Empty when it can't be kept for the next start.
std::string ownPassword() {
    const auto& files = engine::Files::instance();
    const std::string file = files.writablePath() + "keychain.password";
    const std::string kept = files.readText(file);
    if (!kept.empty()) return kept;
    const std::string drawn = GlobalFunction::createUUID();
    // The mask denies group and others access to the file from its creation on. It holds for the
    // whole process, so it is put back right after the writing.
    const mode_t usual = ::umask(077);
    const bool written = files.writeSafely(file, drawn.data(), drawn.size());
    ::umask(usual);
    return written ? drawn : "";
}

}  // namespace

GameSettings& GameSettings::get() {
    // Runs on the first call; later changes to the file or the environment have no effect until
    // the next start.
    static GameSettings settings = [] {
        GameSettings read;
        read.read(engine::Files::instance().writablePath() + "settings.conf");
        forEach(read, [](const char* name, auto& setting) {
            // A variable that is set but empty counts as well and replaces the file's value by an
            // empty one, or by 0 for a number.
            if (const char* value = std::getenv(variableName(name).c_str())) assign(setting, value);
        });
        // Comes last, so that a password from the file or the environment keeps one from being
        // drawn.
        if (read.keychain_password.empty()) read.keychain_password = ownPassword();
        return read;
    }();
    return settings;
}

void GameSettings::read(const std::string& file) {
    std::vector<std::uint8_t> data;
    // Without a readable file the defaults stay.
    if (!engine::Files::instance().readRaw(file, data)) return;
    std::istringstream lines(std::string(data.begin(), data.end()));
    for (std::string line; std::getline(lines, line);) {
        // The first "=" splits the line, so a value may contain more of them. When a name comes
        // twice, the later line wins.
        const auto equals = line.find('=');
        const std::string name = trimmed(line.substr(0, equals));
        if (name.empty() || name[0] == '#') continue;
        bool known = false;
        forEach(*this, [&](const char* candidate, auto& setting) {
            // A line without "=" matches no setting and is reported as unknown.
            if (name != candidate || equals == std::string::npos) return;
            assign(setting, trimmed(line.substr(equals + 1)));
            known = true;
        });
        if (!known) engine::log("GameSettings: unknown line \"%s\" in %s", name.c_str(), file.c_str());
    }
}
