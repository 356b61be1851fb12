/*
 * Makes random UUIDs, enciphers and deciphers texts with a password, and starts the browser.
 * encrypt and decrypt share one layout, with salt, nonce, tag and body at fixed offsets, and one
 * worker, run, whose first argument sets the direction. toHex and fromHex stand between the bytes
 * and the text. A failed cipher step gives "", a failed browser start false.
 */
#include "platform/Shell.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <uuid/uuid.h>

#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "engine/base/Log.h"

// POSIX leaves this declaration to the program. openBrowser passes it on so that the browser gets
// the same environment, such as the display to open on.
extern char** environ;

namespace {

using Bytes = std::vector<unsigned char>;

// An enciphered text is the hexadecimal form of salt, nonce, tag and AES-256-GCM of the plain text.
constexpr int kSalt = 16;
// The nonce length that OpenSSL uses for GCM by default, so run sets none; another value here
// would need that step too.
constexpr int kNonce = 12;
constexpr int kTag = 16;
// The count isn't stored in the enciphered text, so after a change here older texts can't be read.
constexpr int kRounds = 10000;

std::string toHex(const Bytes& bytes) {
    constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    // High half first: 0x4f gives '4' and 'f'.
    for (const unsigned char byte : bytes) text += {kDigits[byte >> 4], kDigits[byte & 15]};
    return text;
}

// Takes lower case only, as toHex writes it: "4f" gives 4 << 4 | 15 = 79. One wrong character
// empties the whole result, which decrypt then finds too short.
Bytes fromHex(const std::string& text) {
    const auto digit = [](char c) { return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1; };
    Bytes bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        const int high = digit(text[i]), low = digit(text[i + 1]);
        if (high < 0 || low < 0) return {};
        bytes.push_back(static_cast<unsigned char>(high << 4 | low));
    }
    return bytes;
}

/// Runs the cipher over `from`. The head holds salt, nonce and tag; the tag is written or checked.
bool run(bool encipher, const std::string& password, unsigned char* head, const unsigned char* from, int length,
         unsigned char* to) {
    // The key comes from password and salt, so the salt must be in the head before this runs, in
    // both directions.
    std::array<unsigned char, 32> key;
    if (PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), head, kSalt, kRounds, EVP_sha256(),
                          key.size(), key.data()) != 1) {
        return false;
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    unsigned char* const tag = head + kSalt + kNonce;
    int written = 0;
    // The order matters. When deciphering, the expected tag must be set before the final step,
    // which compares it and fails on a mismatch; when enciphering, the tag exists only after that
    // step. The output is already filled when the comparison fails, so the caller has to drop it.
    return EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key.data(), head + kSalt, encipher) == 1 &&
           EVP_CipherUpdate(context.get(), to, &written, from, length) == 1 &&
           (encipher || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTag, tag) == 1) &&
           EVP_CipherFinal_ex(context.get(), to + written, &written) == 1 &&
           (!encipher || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTag, tag) == 1);
}

}  // namespace

std::string shell::randomUuid() {
    uuid_t uuid;
    // 36 characters and the closing zero.
    char text[37];
    uuid_generate_random(uuid);
    uuid_unparse_lower(uuid, text);
    return text;
}

std::string shell::encrypt(const std::string& password, const std::string& text) {
    Bytes bytes(kSalt + kNonce + kTag + text.size());
    unsigned char* const body = bytes.data() + kSalt + kNonce + kTag;
    // Salt and nonce are drawn anew for each text, so equal texts give different results. A text
    // of 5 bytes takes 16 + 12 + 16 + 5 = 49 bytes, or 98 hexadecimal digits.
    const bool done = !password.empty() && RAND_bytes(bytes.data(), kSalt + kNonce) == 1 &&
                      run(true, password, bytes.data(), reinterpret_cast<const unsigned char*>(text.data()),
                          static_cast<int>(text.size()), body);
    return done ? toHex(bytes) : "";
}

std::string shell::decrypt(const std::string& password, const std::string& enciphered) {
    Bytes bytes = fromHex(enciphered);
    constexpr int kHead = kSalt + kNonce + kTag;
    if (bytes.size() < kHead) return "";
    std::string text(bytes.size() - kHead, '\0');
    const bool done = run(false, password, bytes.data(), bytes.data() + kHead, static_cast<int>(text.size()),
                          reinterpret_cast<unsigned char*>(text.data()));
    // An empty plain text also comes back as "", so a caller can't tell it from a failure.
    return done ? text : "";
}

bool shell::openBrowser(const std::string& address) {
    const bool web =
        strncasecmp(address.c_str(), "http://", 7) == 0 || strncasecmp(address.c_str(), "https://", 8) == 0;
    if (!web) {
        engine::log("shell::openBrowser: \"%s\" is no web address", address.c_str());
        return false;
    }
    // "setsid -f" comes back at once; the browser goes on by itself.
    std::string words[] = {"setsid", "-f", "xdg-open", address};
    // The address is passed as one argument and not inside a command line, so a space or an &
    // stays part of it.
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
    pid_t child;
    int status = 1;
    // The wait collects the short-lived setsid process. Its status 0 tells that the start worked,
    // not that a browser shows the page.
    return ::posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments, environ) == 0 &&
           ::waitpid(child, &status, 0) == child && status == 0;
}
