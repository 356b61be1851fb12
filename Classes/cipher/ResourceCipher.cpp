/*
 * Decides by name which resource files are enciphered and deciphers them in place as they are
 * read. decodeFile asks resourceMark how much of a file is enciphered, loads the schedule that
 * resourceKeyTable derives once and keeps, and leaves the work to mirkDES.
 */
#include "cipher/ResourceCipher.h"

#include <openssl/sha.h>

#include <algorithm>

#include "cipher/mirkDES.h"

ResourceMark resourceMark(std::string_view name) {
    constexpr std::string_view kMarkers[] = {
        ".png", ".ccz", ".pvr", ".jpeg", ".jpg", "codeContent.xml", "mysteryGiftLowCfg.xml"};
    const auto has = [name](std::string_view marker) { return name.find(marker) != std::string_view::npos; };
    if (std::none_of(std::begin(kMarkers), std::end(kMarkers), has)) return ResourceMark::Plain;
    // The marker test comes first, so an .xml file gets here only when its name holds one of the
    // markers: "codeContent.xml" is Whole, while "other.xml" was already Plain.
    return has(".xml") ? ResourceMark::Whole : ResourceMark::Head;
}

const std::array<std::uint32_t, 192>& resourceKeyTable() {
    static const auto table = [] {
        constexpr std::string_view kPassphrase = RESOURCE_KEY;
        std::uint8_t keys[SHA256_DIGEST_LENGTH];  // three DES keys; the rest isn't needed
        SHA256(reinterpret_cast<const std::uint8_t*>(kPassphrase.data()), kPassphrase.size(), keys);
        mirkDES cipher;
        cipher.DES3_Set_3Keys(keys, keys + 8, keys + 16);
        std::array<std::uint32_t, 192> words;
        cipher.Save_Keys_byMem(words.data(), true);
        return words;
    }();
    return table;
}

bool decodeFile(const char* name, unsigned char* buffer, std::int32_t* size) {
    const ResourceMark mark = resourceMark(name);
    if (mark == ResourceMark::Plain || !resourceCipherOn) return false;
    mirkDES cipher;
    cipher.Read_Keys_byMem(resourceKeyTable().data(), true);
    return cipher.Mem_Decrypt(buffer, *size, true, mark == ResourceMark::Whole);
}
