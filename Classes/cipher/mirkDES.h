#pragma once

#include <array>
#include <cstdint>

/// The block cipher of the resource files: DES and Triple-DES (FIPS 46-3) on single 8-byte blocks, in place, without
/// padding. The game only deciphers; the tools encipher and keep keys in files.
///
/// At most one kind of key is loaded at a time: setting a single key forgets the triple ones and the other way round.
/// An object belongs to one thread.
class mirkDES {
public:
    using Word = std::uint32_t;
    using Byte = std::uint8_t;

    /// The 16 round keys of an 8-byte key, two words each; its parity bits don't count.
    static void DES_main_ks(Word subkeys[32], const Byte key[8]);
    void DES_Set_Key(const Byte key[8]);
    void DES3_Set_2Keys(const Byte key1[8], const Byte key2[8]);
    void DES3_Set_3Keys(const Byte key1[8], const Byte key2[8], const Byte key3[8]);

    /// One block; input and output may be the same. None of these asks whether a key is loaded.
    static void DES_Crypt(const Word subkeys[32], const Byte in[8], Byte out[8]);
    static void DES3_Crypt(const Word subkeys[96], const Byte in[8], Byte out[8]);
    void DES_Encrypt(const Byte in[8], Byte out[8]) const { DES_Crypt(single_.data(), in, out); }
    void DES_Decrypt(const Byte in[8], Byte out[8]) const { DES_Crypt(single_.data() + 32, in, out); }
    void DES3_Encrypt(const Byte in[8], Byte out[8]) const { DES3_Crypt(triple_.data(), in, out); }
    void DES3_Decrypt(const Byte in[8], Byte out[8]) const { DES3_Crypt(triple_.data() + 96, in, out); }

    /// Deciphers the whole blocks of a buffer, or only its first 21. False without the key it needs.
    bool Mem_Decrypt(Byte* buffer, std::uint32_t length, bool triple, bool whole) const;
    /// The destination gets the size of the source; the bytes after the last whole block stay clear. False when
    /// anything could not be read or written, or when both are the same file.
    bool File_Encrypt(const char* source, const char* destination, bool triple) const;
    bool File_Decrypt(const char* source, const char* destination, bool triple) const;

    /// Key files hold the decryption words, then the encryption words: 192 numbers for triple keys, 64 for a single
    /// one.
    bool Save_Keys(const char* path, bool triple) const;
    /// A file with too few numbers changes nothing.
    bool Read_Keys(const char* path, bool triple);
    /// The same numbers in memory. Always true.
    bool Save_Keys_byMem(Word* words, bool triple) const;
    bool Read_Keys_byMem(const Word* words, bool triple);

private:
    bool ready(bool triple) const;
    bool cryptFile(const char* source, const char* destination, bool triple, bool encrypt) const;

    std::array<Word, 64> single_{};   // encryption words, then decryption words
    std::array<Word, 192> triple_{};  // the same
    bool singleLoaded_ = false;
    bool tripleLoaded_ = false;
};
