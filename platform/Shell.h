#pragma once

#include <string>

/// What the phone's shell does for the game.
namespace shell {

/// A random UUID: 36 characters, lower case.
std::string randomUuid();

/// Enciphers a text so that it can only be read, and not changed, with the password. "" without a password.
std::string encrypt(const std::string& password, const std::string& text);
/// "" for anything that wasn't enciphered with this password.
std::string decrypt(const std::string& password, const std::string& enciphered);

/// Opens an address in the system's browser; http and https only.
bool openBrowser(const std::string& address);

}  // namespace shell
