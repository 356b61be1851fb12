/*
 * Enciphers and deciphers 8-byte blocks with one or three DES passes, each block independently of
 * the others. DES_main_ks turns a key into 16 pairs of words, and the setters arrange these as an
 * encryption and a decryption schedule. crypt runs the same steps in both directions, so only the
 * order of the round keys decides which one it is. Mem_Decrypt and cryptFile walk over buffers and
 * files and need a loaded schedule as soon as there is a whole block.
 */
#include "cipher/mirkDES.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>
#include <utility>
#include <vector>

namespace {
using Word = mirkDES::Word;
using Byte = mirkDES::Byte;

// The tables of the standard. Bit 1 is the most significant one.
constexpr Byte kPermutedChoice1[56] = {57, 49, 41, 33, 25, 17, 9,  1,  58, 50, 42, 34, 26, 18, 10, 2,  59, 51, 43,
                                       35, 27, 19, 11, 3,  60, 52, 44, 36, 63, 55, 47, 39, 31, 23, 15, 7,  62, 54,
                                       46, 38, 30, 22, 14, 6,  61, 53, 45, 37, 29, 21, 13, 5,  28, 20, 12, 4};
constexpr Byte kPermutedChoice2[48] = {14, 17, 11, 24, 1,  5,  3,  28, 15, 6,  21, 10, 23, 19, 12, 4,
                                       26, 8,  16, 7,  27, 20, 13, 2,  41, 52, 31, 37, 47, 55, 30, 40,
                                       51, 45, 33, 48, 44, 49, 39, 56, 34, 53, 46, 42, 50, 36, 29, 32};
constexpr Byte kShifts[16] = {1, 1, 2, 2, 2, 2, 2, 2, 1, 2, 2, 2, 2, 2, 2, 1};
constexpr Byte kPermutation[32] = {16, 7, 20, 21, 29, 12, 28, 17, 1,  15, 23, 26, 5,  18, 31, 10,
                                   2,  8, 24, 14, 32, 27, 3,  9,  19, 13, 30, 6,  22, 11, 4,  25};
constexpr Byte kSelection[8][64] = {
    {14, 4,  13, 1, 2,  15, 11, 8, 3, 10, 6, 12, 5,  9,  0,  7,  0,  15, 7,  4,  14, 2,
     13, 1,  10, 6, 12, 11, 9,  5, 3, 8,  4, 1,  14, 8,  13, 6,  2,  11, 15, 12, 9,  7,
     3,  10, 5,  0, 15, 12, 8,  2, 4, 9,  1, 7,  5,  11, 3,  14, 10, 0,  6,  13},
    {15, 1,  8, 14, 6,  11, 3,  4, 9, 7, 2,  13, 12, 0, 5, 10, 3,  13, 4,  7, 15, 2,  8, 14, 12, 0, 1, 10, 6, 9, 11, 5,
     0,  14, 7, 11, 10, 4,  13, 1, 5, 8, 12, 6,  9,  3, 2, 15, 13, 8,  10, 1, 3,  15, 4, 2,  11, 6, 7, 12, 0, 5, 14, 9},
    {10, 0,  9,  14, 6, 3,  15, 5,  1,  13, 12, 7, 11, 4,  2,  8,  13, 7, 0,  9, 3, 4,
     6,  10, 2,  8,  5, 14, 12, 11, 15, 1,  13, 6, 4,  9,  8,  15, 3,  0, 11, 1, 2, 12,
     5,  10, 14, 7,  1, 10, 13, 0,  6,  9,  8,  7, 4,  15, 14, 3,  11, 5, 2,  12},
    {7, 13, 14, 3, 0, 6,  9, 10, 1,  2, 8,  5, 11, 12, 4,  15, 13, 8,  11, 5, 6, 15,
     0, 3,  4,  7, 2, 12, 1, 10, 14, 9, 10, 6, 9,  0,  12, 11, 7,  13, 15, 1, 3, 14,
     5, 2,  8,  4, 3, 15, 0, 6,  10, 1, 13, 8, 9,  4,  5,  11, 12, 7,  2,  14},
    {2,  12, 4, 1,  7,  10, 11, 6, 8, 5,  3, 15, 13, 0,  14, 9,  14, 11, 2,  12, 4,  7,
     13, 1,  5, 0,  15, 10, 3,  9, 8, 6,  4, 2,  1,  11, 10, 13, 7,  8,  15, 9,  12, 5,
     6,  3,  0, 14, 11, 8,  12, 7, 1, 14, 2, 13, 6,  15, 0,  9,  10, 4,  5,  3},
    {12, 1,  10, 15, 9,  2,  6, 8,  0, 13, 3,  4,  14, 7,  5, 11, 10, 15, 4, 2, 7, 12,
     9,  5,  6,  1,  13, 14, 0, 11, 3, 8,  9,  14, 15, 5,  2, 8,  12, 3,  7, 0, 4, 10,
     1,  13, 11, 6,  4,  3,  2, 12, 9, 5,  15, 10, 11, 14, 1, 7,  6,  0,  8, 13},
    {4, 11, 2,  14, 15, 0, 8, 13, 3,  12, 9, 7, 5, 10, 6, 1, 13, 0,  11, 7, 4, 9, 1,  10, 14, 3, 5, 12, 2,  15, 8, 6,
     1, 4,  11, 13, 12, 3, 7, 14, 10, 15, 6, 8, 0, 5,  9, 2, 6,  11, 13, 8, 1, 4, 10, 7,  9,  5, 0, 15, 14, 2,  3, 12},
    {13, 2, 8, 4, 6,  15, 11, 1, 10, 9,  3,  14, 5, 0, 12, 7, 1, 15, 13, 8, 10, 3, 7,  4,  12, 5, 6, 11, 0, 14, 9, 2, 7,
     11, 4, 1, 9, 12, 14, 2,  0, 6,  10, 13, 15, 3, 5, 8,  2, 1, 14, 7,  4, 10, 8, 13, 15, 12, 9, 0, 3,  5, 6,  11}};

using Boxes = std::array<std::array<Word, 64>, 8>;

/// Each S-box together with the permutation behind it, for halves that are held rotated left by one bit.
constexpr Boxes makeBoxes() {
    Boxes boxes{};
    for (int box = 0; box < 8; ++box) {
        for (int in = 0; in < 64; ++in) {
            // The outer two of the six bits choose the row, the inner four the column. For in = 33
            // (100001) that is row 3, column 0, so the first box gives 15, which the shift by 28
            // puts into the top four bits.
            const int row = (in >> 4 & 2) | (in & 1);
            const Word chosen = Word{kSelection[box][row * 16 + (in >> 1 & 15)]} << (28 - 4 * box);
            Word mixed = 0;
            for (int bit = 0; bit < 32; ++bit) mixed |= (chosen >> (32 - kPermutation[bit]) & 1) << (31 - bit);
            // crypt holds its halves rotated left by one bit, so what mix returns must be rotated
            // alike before it is XORed into them.
            boxes[box][in] = std::rotl(mixed, 1);
        }
    }
    return boxes;
}
constexpr Boxes kBoxes = makeBoxes();

Word readWord(const Byte* from) { return Word{from[0]} << 24 | Word{from[1]} << 16 | Word{from[2]} << 8 | from[3]; }

void writeWord(Word word, Byte* to) {
    for (int i = 0; i < 4; ++i) to[i] = static_cast<Byte>(word >> (24 - 8 * i));
}

/// Exchanges the masked bits of `a` with those of `b` that stand `shift` places higher.
void exchange(Word& a, Word& b, int shift, Word mask) {
    // With shift 4 and mask 0x0f, the bytes a = 0x12 and b = 0x34 give a difference of 1 and
    // become 0x13 and 0x24: the low digit of a and the high digit of b have changed places. A
    // second call restores both.
    const Word differing = ((b >> shift) ^ a) & mask;
    a ^= differing;
    b ^= differing << shift;
}

/// The initial permutation is a turned 8 x 8 bit matrix, so five exchanges do it; backwards they are the final one.
void permuteInitially(Word& left, Word& right) {
    exchange(right, left, 4, 0x0f0f0f0f);
    exchange(right, left, 16, 0x0000ffff);
    exchange(left, right, 2, 0x33333333);
    exchange(left, right, 8, 0x00ff00ff);
    exchange(right, left, 1, 0x55555555);
}
void permuteFinally(Word& left, Word& right) {
    // Each exchange undoes itself, so the same five in reverse order undo permuteInitially. A
    // change to one of the two functions needs its mirror image in the other.
    exchange(right, left, 1, 0x55555555);
    exchange(left, right, 8, 0x00ff00ff);
    exchange(left, right, 2, 0x33333333);
    exchange(right, left, 16, 0x0000ffff);
    exchange(right, left, 4, 0x0f0f0f0f);
}

Word mix(Word half, const Word key[2]) {
    // The expansion to 48 bits needs no table: in a half rotated left by one, the six-bit groups
    // for boxes 2, 4, 6 and 8 already lie at the low end of each byte, and turning it right by 4
    // brings those for boxes 1, 3, 5 and 7 there. DES_main_ks packs the key groups into the same
    // places.
    const Word even = half ^ key[0];
    const Word odd = std::rotr(half, 4) ^ key[1];
    return kBoxes[1][even >> 24 & 63] ^ kBoxes[3][even >> 16 & 63] ^ kBoxes[5][even >> 8 & 63] ^ kBoxes[7][even & 63] ^
           kBoxes[0][odd >> 24 & 63] ^ kBoxes[2][odd >> 16 & 63] ^ kBoxes[4][odd >> 8 & 63] ^ kBoxes[6][odd & 63];
}

void crypt(const Word* keys, int passes, const Byte* in, Byte* out) {
    // Each pass uses up 32 key words, so keys must hold 32 for one pass and 96 for three. Both
    // halves are read before anything is written, which lets in and out be the same block.
    Word left = readWord(in);
    Word right = readWord(in + 4);
    permuteInitially(left, right);
    left = std::rotl(left, 1);
    right = std::rotl(right, 1);
    for (; passes > 0; --passes) {
        for (int round = 0; round < 16; round += 2, keys += 4) {
            left ^= mix(right, keys);
            right ^= mix(left, keys + 2);
        }
        // The output of DES takes the right half first, hence a swap after each pass. The final
        // permutation of one pass and the initial one of the next would cancel out, so both are
        // done just once, outside this loop.
        std::swap(left, right);
    }
    left = std::rotr(left, 1);
    right = std::rotr(right, 1);
    permuteFinally(left, right);
    writeWord(left, out);
    writeWord(right, out + 4);
}

/// The round keys of the opposite direction: the pairs in reverse order.
void reverseKeys(const Word from[32], Word to[32]) {
    // The order within a pair stays, since mix expects the word for boxes 2, 4, 6 and 8 first:
    // to[0] and to[1] come from from[30] and from[31]. The arrays must not overlap, or early
    // writes would destroy keys still to be read.
    for (int i = 0; i < 32; i += 2) {
        to[i] = from[30 - i];
        to[i + 1] = from[31 - i];
    }
}

struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, CloseFile>;

/// Closes a written file; false when any of it didn't get there.
bool finish(File file) {
    // Buffered bytes may be written out only at fclose, so its result counts as well as the
    // earlier error flag. release() gives up the handle, as CloseFile would otherwise close it a
    // second time.
    const bool written = !std::ferror(file.get());
    return std::fclose(file.release()) == 0 && written;
}
}  // namespace

void mirkDES::DES_main_ks(Word subkeys[32], const Byte key[8]) {
    // Bits are numbered from 1 at the top of the first byte, so number 57 is the top bit of
    // key[7]. kPermutedChoice1 names no multiple of 8, which is how the parity bits drop out.
    const auto keyBit = [key](int number) { return Word{key[(number - 1) / 8]} >> (7 - (number - 1) % 8) & 1; };
    Word halves[2] = {0, 0};  // 28 bits each
    for (int i = 0; i < 56; ++i) halves[i / 28] = halves[i / 28] << 1 | keyBit(kPermutedChoice1[i]);
    for (int round = 0; round < 16; ++round) {
        for (Word& half : halves) half = (half << kShifts[round] | half >> (28 - kShifts[round])) & 0x0fffffff;
        Word groups[8] = {};
        for (int i = 0; i < 48; ++i) {
            const int from = kPermutedChoice2[i] - 1;
            groups[i / 6] = groups[i / 6] << 1 | (halves[from / 28] >> (27 - from % 28) & 1);
        }
        subkeys[2 * round] = groups[1] << 24 | groups[3] << 16 | groups[5] << 8 | groups[7];
        subkeys[2 * round + 1] = groups[0] << 24 | groups[2] << 16 | groups[4] << 8 | groups[6];
    }
}

void mirkDES::DES_Set_Key(const Byte key[8]) {
    DES_main_ks(single_.data(), key);
    reverseKeys(single_.data(), single_.data() + 32);
    singleLoaded_ = true;
    tripleLoaded_ = false;
}

void mirkDES::DES3_Set_2Keys(const Byte key1[8], const Byte key2[8]) { DES3_Set_3Keys(key1, key2, key1); }

void mirkDES::DES3_Set_3Keys(const Byte key1[8], const Byte key2[8], const Byte key3[8]) {
    Word second[32];
    Word* encryption = triple_.data();
    Word* decryption = encryption + 96;
    DES_main_ks(encryption, key1);
    DES_main_ks(second, key2);
    // The middle pass of encryption runs the second key backwards: encipher with key1, decipher
    // with key2, encipher with key3. With three equal keys the first two passes cancel and single
    // DES is left.
    reverseKeys(second, encryption + 32);
    DES_main_ks(encryption + 64, key3);

    // Deciphering undoes the passes from the last to the first, so key3 comes first in reverse,
    // then key2 forwards, then key1 in reverse.
    reverseKeys(encryption + 64, decryption);
    std::copy_n(second, 32, decryption + 32);
    reverseKeys(encryption, decryption + 64);
    tripleLoaded_ = true;
    singleLoaded_ = false;
}

void mirkDES::DES_Crypt(const Word subkeys[32], const Byte in[8], Byte out[8]) { crypt(subkeys, 1, in, out); }

void mirkDES::DES3_Crypt(const Word subkeys[96], const Byte in[8], Byte out[8]) { crypt(subkeys, 3, in, out); }

bool mirkDES::ready(bool triple) const {
    if (triple ? tripleLoaded_ : singleLoaded_) return true;
    std::fputs(triple ? "You haven't set keys!\n" : "You haven't set key!\n", stdout);
    return false;
}

bool mirkDES::Mem_Decrypt(Byte* buffer, std::uint32_t length, bool triple, bool whole) const {
    constexpr std::int32_t kHeadBlocks = 21;
    std::int32_t blocks = static_cast<std::int32_t>(length) / 8;
    // A buffer of 1000 bytes holds 125 whole blocks, cut here to 21, or 168 bytes. One of 100
    // bytes holds 12, and its last 4 bytes stay as they are.
    if (!whole) blocks = std::min(blocks, kHeadBlocks);
    // Comes before the key check, so a buffer without a whole block succeeds even when no key is
    // loaded.
    if (blocks <= 0) return true;
    if (!ready(triple)) return false;
    for (; blocks > 0; --blocks, buffer += 8) triple ? DES3_Decrypt(buffer, buffer) : DES_Decrypt(buffer, buffer);
    return true;
}

bool mirkDES::File_Encrypt(const char* source, const char* destination, bool triple) const {
    return cryptFile(source, destination, triple, true);
}

bool mirkDES::File_Decrypt(const char* source, const char* destination, bool triple) const {
    return cryptFile(source, destination, triple, false);
}

bool mirkDES::cryptFile(const char* source, const char* destination, bool triple, bool encrypt) const {
    const auto complain = [encrypt](const char* message) {
        if (!encrypt) std::fputs(message, stdout);
        return false;
    };
    File in(std::fopen(source, "rb"));
    if (!in) return complain("file_source open failed!\n");
    std::error_code ignored;  // a destination that doesn't exist yet is another file
    // Has to be asked before the destination is opened, because "wb" empties it, and with it the
    // source if they are one file.
    if (std::filesystem::equivalent(source, destination, ignored)) return false;
    File out(std::fopen(destination, "wb"));
    if (!out) return complain("file_dest open failed!\n");

    const Word* keys = triple ? triple_.data() + (encrypt ? 0 : 96) : single_.data() + (encrypt ? 0 : 32);
    Byte block[8];
    std::size_t count = std::fread(block, 1, 8, in.get());
    if (count == 8 && !ready(triple)) return false;
    for (; count == 8; count = std::fread(block, 1, 8, in.get())) {
        crypt(keys, triple ? 3 : 1, block, block);
        std::fwrite(block, 1, 8, out.get());
    }
    std::fwrite(block, 1, count, out.get());
    // A short fread can mean the end or an error, so the input is asked too.
    return !std::ferror(in.get()) && finish(std::move(out));
}

bool mirkDES::Save_Keys(const char* path, bool triple) const {
    File file(std::fopen(path, "w"));
    if (!file) {
        std::fputs("file_key open failed!\n", stdout);
        return false;
    }
    std::vector<Word> words(triple ? 192 : 64);
    Save_Keys_byMem(words.data(), triple);
    for (const Word word : words) std::fprintf(file.get(), "%u\t", word);
    return finish(std::move(file));
}

bool mirkDES::Read_Keys(const char* path, bool triple) {
    std::ifstream file(path);
    if (!file) {
        std::fputs("file_key open failed!\n", stdout);
        return false;
    }
    std::vector<Word> words(triple ? 192 : 64);
    for (Word& word : words) {
        // Also fails on a number that doesn't fit into 32 bits. The words are gathered in full
        // before Read_Keys_byMem overwrites the schedule, so a failure keeps the loaded keys.
        if (!(file >> word)) return false;
    }
    return Read_Keys_byMem(words.data(), triple);
}

bool mirkDES::Save_Keys_byMem(Word* words, bool triple) const {
    const int half = triple ? 96 : 32;
    const Word* schedule = triple ? triple_.data() : single_.data();
    // The halves change places, because the object holds the encryption words first. The caller's
    // array needs room for 192 words, or 64 for a single key.
    std::copy_n(schedule + half, half, words);
    std::copy_n(schedule, half, words + half);
    return true;
}

bool mirkDES::Read_Keys_byMem(const Word* words, bool triple) {
    const int half = triple ? 96 : 32;
    Word* schedule = triple ? triple_.data() : single_.data();
    std::copy_n(words, half, schedule + half);
    std::copy_n(words + half, half, schedule);
    tripleLoaded_ = triple;
    singleLoaded_ = !triple;
    return true;
}
