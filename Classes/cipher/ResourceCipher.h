#pragma once

#include <array>
#include <cstdint>
#include <string_view>

/// Which resource files are stored enciphered, and with which key. The game and the packer share this file.

enum class ResourceMark {
    Plain,
    Head,   // the first 21 blocks
    Whole,  // every whole block
};

/// Pictures and two tables are enciphered; a marker counts anywhere in the name, and case matters.
ResourceMark resourceMark(std::string_view name);

/// The key schedule of this build as a key file has it: 96 decryption words, then 96 encryption words.
const std::array<std::uint32_t, 192>& resourceKeyTable();

/// Off: every file is taken as it is stored.
inline bool resourceCipherOn = true;

/// Deciphers a file just read, in place; the read hook of the engine's files. False when the bytes stay as they are.
bool decodeFile(const char* name, unsigned char* buffer, std::int32_t* size);
