/*
 * Keeps small named values in the engine's UserDefaults, enciphered with the keychain_password
 * from GameSettings, and also makes random UUIDs. Reading a value back needs the password that was
 * set when it was saved.
 */
#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "platform/Shell.h"

std::string GlobalFunction::createUUID() { return shell::randomUuid(); }

std::string GlobalFunction::getKeyChainValue(const std::string& key) {
    const std::string stored = engine::UserDefaults::instance().get(key);
    if (stored.empty()) return "";
    engine::log("getKeyChainValue key is [%s]", key.c_str());
    return shell::decrypt(GameSettings::get().keychain_password, stored);
}

void GlobalFunction::saveKeyChainValue(const std::string& value, const std::string& key) {
    const std::string enciphered = shell::encrypt(GameSettings::get().keychain_password, value);
    // An empty result counts as failure, and whatever was stored under the key before stays there.
    if (enciphered.empty()) {
        engine::log("GlobalFunction::saveKeyChainValue: [%s] can't be enciphered", key.c_str());
        return;
    }
    engine::UserDefaults::instance().set(key, enciphered);
}

void GlobalFunction::delKeyChainValue(const std::string& key) { engine::UserDefaults::instance().remove(key); }
