#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <numeric>

#include "base/Format.h"
#include "cipher/ResourceCipher.h"
#include "cipher/mirkDES.h"

namespace {
using Bytes = std::vector<std::uint8_t>;

Bytes fromHex(const std::string& hex) {
    Bytes bytes;
    for (std::size_t i = 0; i < hex.size(); i += 2) bytes.push_back(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

Bytes counting(std::size_t size) {
    Bytes bytes(size);
    std::iota(bytes.begin(), bytes.end(), 0);
    return bytes;
}

/// What the packer stores for these bytes.
Bytes enciphered(Bytes bytes, std::size_t blocks) {
    mirkDES cipher;
    cipher.Read_Keys_byMem(resourceKeyTable().data(), true);
    for (std::size_t i = 0; i < blocks; ++i) cipher.DES3_Encrypt(&bytes[8 * i], &bytes[8 * i]);
    return bytes;
}

class CipherFiles : public testing::Test {
protected:
    void SetUp() override {
        folder_ = std::filesystem::temp_directory_path() / strFormat("cipher_%d", getpid());
        std::filesystem::create_directories(folder_);
    }
    void TearDown() override { std::filesystem::remove_all(folder_); }
    std::string path(const char* name) const { return folder_ / name; }
    static void write(const std::string& path, const Bytes& bytes) {
        std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    }
    static Bytes read(const std::string& path) {
        std::ifstream file(path, std::ios::binary);
        return Bytes(std::istreambuf_iterator<char>(file), {});
    }
    std::filesystem::path folder_;
};
}  // namespace

// Published vectors; together they use every entry of every table.
TEST(Cipher, SingleDesMatchesTheStandard) {
    const char* const cases[][3] = {
        {"133457799BBCDFF1", "0123456789ABCDEF", "85E813540F0AB405"},
        {"7CA110454A1A6E57", "01A1D6D039776742", "690F5B0D9A26939B"},
        {"0131D9619DC1376E", "5CD54CA83DEF57DA", "7A389D10354BD271"},
        {"07A1133E4A0B2686", "0248D43806F67172", "868EBB51CAB4599A"},
        {"3849674C2602319E", "51454B582DDF440A", "7178876E01F19B2A"},
        {"04B915BA43FEB5B6", "42FD443059577FA2", "AF37FB421F8C4095"},
        {"0113B970FD34F2CE", "059B5E0851CF143A", "86A560F10EC6D85B"},
        {"0170F175468FB5E6", "0756D8E0774761D2", "0CD3DA020021DC09"},
        {"43297FAD38E373FE", "762514B829BF486A", "EA676B2CB7DB2B7A"},
        {"07A7137045DA2A16", "3BDD119049372802", "DFD64A815CAF1A0F"},
        {"04689104C2FD3B2F", "26955F6835AF609A", "5C513C9C4886C088"},
        {"37D06BB516CB7546", "164D5E404F275232", "0A2AEEAE3FF4AB77"},
        {"1F08260D1AC2465E", "6B056E18759F5CCA", "EF1BF03E5DFA575A"},
        {"584023641ABA6176", "004BD6EF09176062", "88BF0DB6D70DEE56"},
        {"025816164629B007", "480D39006EE762F2", "A1F9915541020B56"},
        {"49793EBC79B3258F", "437540C8698F3CFA", "6FBF1CAFCFFD0556"},
        {"4FB05E1515AB73A7", "072D43A077075292", "2F22E49BAB7CA1AC"},
        {"49E95D6D4CA229BF", "02FE55778117F12A", "5A6B612CC26CCE4A"},
        {"018310DC409B26D6", "1D9D5C5018F728C2", "5F4C038ED12B2E41"},
        {"1C587F1C13924FEF", "305532286D6F295A", "63FAC0D034D9F793"},
    };
    for (const auto& [key, plain, sealed] : cases) {
        mirkDES cipher;
        cipher.DES_Set_Key(fromHex(key).data());
        Bytes block = fromHex(plain);
        cipher.DES_Encrypt(block.data(), block.data());
        EXPECT_EQ(block, fromHex(sealed)) << key;
        cipher.DES_Decrypt(block.data(), block.data());
        EXPECT_EQ(block, fromHex(plain)) << key;
    }
}

TEST(Cipher, TripleDesMatchesTheStandard) {
    const Bytes keys = fromHex("0123456789ABCDEF23456789ABCDEF01456789ABCDEF0123");
    const Bytes plain = fromHex("5468652071756663");
    mirkDES cipher;
    cipher.DES3_Set_3Keys(&keys[0], &keys[8], &keys[16]);
    Bytes block = plain;
    cipher.DES3_Encrypt(block.data(), block.data());
    EXPECT_EQ(block, fromHex("A826FD8CE53B855F"));
    cipher.DES3_Decrypt(block.data(), block.data());
    EXPECT_EQ(block, plain);
}

// Key files are exchanged between tools, so the form of the words is fixed.
TEST(Cipher, RoundKeyWordsKeepTheirForm) {
    std::uint32_t words[32];
    mirkDES::DES_main_ks(words, fromHex("133457799BBCDFF1").data());
    // first round key of that key: 000110 110000 001011 101111 111111 000111 000001 110010
    EXPECT_EQ(words[0], 0x302f0732u);
    EXPECT_EQ(words[1], 0x060b3f01u);
}

TEST(Cipher, AKeyOfTheOtherKindIsNoKey) {
    mirkDES cipher;
    Bytes bytes = counting(16);
    EXPECT_TRUE(cipher.Mem_Decrypt(bytes.data(), 7, true, true));
    cipher.DES_Set_Key(fromHex("133457799BBCDFF1").data());
    EXPECT_FALSE(cipher.Mem_Decrypt(bytes.data(), 16, true, true));
    EXPECT_EQ(bytes, counting(16));
    EXPECT_TRUE(cipher.Mem_Decrypt(bytes.data(), 16, false, true));
}

TEST(ResourceCipher, DeciphersWhatTheNameMarks) {
    const struct {
        const char* name;
        std::size_t size;
        std::size_t blocks;
        bool deciphered = true;
    } cases[] = {
        {"/package/ui/bg.png", 10000, 21},
        {"icon.png", 100, 12},
        {"codeContent.xml", 1001, 125},
        {"res/mysteryGiftLowCfg.xml", 400, 50},
        {"a.pvr.ccz", 1000, 21},
        {"x.xml.png", 1000, 125},
        {"bg.png.bak", 1000, 21},
        {"small.jpg", 5, 0},
        {"BG.PNG", 1000, 0, false},
        {"general.xml", 1000, 0, false},
        {"war_blood.plist", 1000, 0, false},
    };
    for (const auto& [name, size, blocks, deciphered] : cases) {
        Bytes bytes = enciphered(counting(size), blocks);
        std::int32_t count = size;
        EXPECT_EQ(decodeFile(name, bytes.data(), &count), deciphered) << name;
        EXPECT_EQ(bytes, counting(size)) << name;
    }
    resourceCipherOn = false;
    Bytes bytes = counting(100);
    std::int32_t count = 100;
    EXPECT_FALSE(decodeFile("icon.png", bytes.data(), &count));
    EXPECT_EQ(bytes, counting(100));
    resourceCipherOn = true;
}

TEST_F(CipherFiles, FilesComeBackWithEveryLength) {
    mirkDES cipher;
    write(path("plain"), counting(7));
    EXPECT_TRUE(cipher.File_Encrypt(path("plain").c_str(), path("sealed").c_str(), true));  // no block, no key
    cipher.Read_Keys_byMem(resourceKeyTable().data(), true);
    for (const std::size_t size : {0, 7, 8, 1001}) {
        write(path("plain"), counting(size));
        ASSERT_TRUE(cipher.File_Encrypt(path("plain").c_str(), path("sealed").c_str(), true));
        EXPECT_EQ(read(path("sealed")), enciphered(counting(size), size / 8));
        ASSERT_TRUE(cipher.File_Decrypt(path("sealed").c_str(), path("back").c_str(), true));
        EXPECT_EQ(read(path("back")), counting(size));
    }
}

TEST_F(CipherFiles, ReportsWhatDidNotGetWritten) {
    mirkDES cipher;
    cipher.Read_Keys_byMem(resourceKeyTable().data(), true);
    write(path("f"), counting(100));
    EXPECT_FALSE(cipher.File_Encrypt(path("f").c_str(), "/dev/full", true));
    EXPECT_FALSE(cipher.Save_Keys("/dev/full", true));
    EXPECT_FALSE(cipher.File_Encrypt(path("f").c_str(), path("f").c_str(), true));
    EXPECT_EQ(read(path("f")), counting(100));
}

TEST_F(CipherFiles, KeyFilesAreReadWholeOrNotAtAll) {
    mirkDES cipher;
    cipher.Read_Keys_byMem(resourceKeyTable().data(), true);
    ASSERT_TRUE(cipher.Save_Keys(path("keys").c_str(), true));
    mirkDES other;
    ASSERT_TRUE(other.Read_Keys(path("keys").c_str(), true));
    std::array<std::uint32_t, 192> words;
    other.Save_Keys_byMem(words.data(), true);
    EXPECT_EQ(words, resourceKeyTable());

    std::ofstream short_(path("short"));
    for (int i = 0; i < 100; ++i) short_ << i << '\t';
    short_.close();
    EXPECT_FALSE(other.Read_Keys(path("short").c_str(), true));
    other.Save_Keys_byMem(words.data(), true);
    EXPECT_EQ(words, resourceKeyTable());
    Bytes bytes = counting(8);
    EXPECT_TRUE(other.Mem_Decrypt(bytes.data(), 8, true, true));
}
