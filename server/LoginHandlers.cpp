/*
 * Leads a client from its first request to a role in a zone. versionCheck() gives out a random
 * code, deviceLogin() expects a digest made with it, and both logins end in sendZones(), which
 * notes the account on the client. createRole() needs that account and refuses with 1007 without
 * it. Texts come in fields of fixed width, so a handler has to read its fields in full and in
 * order.
 */
#include <openssl/evp.h>

#include "server/Call.h"

namespace loopback {

namespace {

// Takes the whole width from the input but returns the text up to its first zero byte; one that
// fills the field comes back in full.
std::string readText(MemWR& in, int width) {
    std::string text(std::size_t(width), '\0');
    in.readMem(text.data(), width);
    return text.c_str();
}

std::string md5(const std::string& data) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(data.data(), data.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    // High half first: the byte 0x4f becomes "4f", and the 16 bytes of an MD5 make 32 characters.
    for (unsigned i = 0; i < length; ++i)
        for (const int half : {digest[i] >> 4, digest[i] & 15}) text += "0123456789abcdef"[half];
    return text;
}

void versionCheck(Call& call) {
    for (auto& byte : call.client.code) byte = static_cast<std::uint8_t>(call.world.random());
    call.out.writeType(call.client.code);
}

void sendZones(Call& call, const std::string& account) {
    call.client.account = account;
    call.out.writeType(static_cast<std::uint8_t>(std::size(kZones)));
    for (const Zone& zone : kZones) {
        std::string name = zone.name;
        call.out.writeFields(static_cast<std::int8_t>(zone.code), static_cast<std::int8_t>(zone.status),
                             wire::text<16>(name));
    }
    // Indexing makes the account when it is new, which is how platformLogin() gets one.
    const int last = call.world.accounts[account].lastZone;
    call.out.writeType<std::uint8_t>(last >= 0);
    if (last >= 0) call.out.writeType(static_cast<std::int8_t>(last));
}

void registerDevice(Call& call) {
    const std::string device = "device:" + readText(call.in, 64);
    Account& account = call.world.accounts[device];
    if (account.password.empty())
        for (int i = 0; i < 16; ++i) account.password += "0123456789abcdef"[call.world.random() % 16];
    else
        call.status = 1002;  // known already; the password goes out again
    call.out.writeMem(account.password.data(), 16);
    call.world.touch();
}

void deviceLogin(Call& call) {
    const std::string device = "device:" + readText(call.in, 64);
    // This byte isn't used but must be read, or the digest would start one too early: 64 + 1 + 32
    // makes the 97 in the row below.
    call.in.readType<std::int8_t>();
    const std::string digest = readText(call.in, 32);
    // Looked up with find(), as indexing would make an account for an unknown device.
    const auto known = call.world.accounts.find(device);
    if (known == call.world.accounts.end()) return call.refuse(1003);
    const std::string code(call.client.code.begin(), call.client.code.end());
    // The digest fills its field without a zero byte behind it.
    if (digest.substr(0, 32) != md5(code + known->second.password)) return call.refuse(1004);
    sendZones(call, device);
}

void platformLogin(Call& call) {
    const std::string session = readText(call.in, 46);
    if (session.empty()) return call.refuse(1004);
    sendZones(call, session);
    call.world.touch();
}

void createRole(Call& call) {
    const std::string name = readText(call.in, 16);
    const int sex = call.in.readType<std::int8_t>(), figure = call.in.readType<std::int8_t>();
    if (call.client.account.empty()) return call.refuse(1007);
    Account& account = call.world.accounts[call.client.account];
    const auto known = account.roles.find(call.client.zone);
    // Null as well when the id leads to no role; a new one then takes its place in the zone.
    Role* own = known == account.roles.end() ? nullptr : call.world.role(known->second);
    const Role* namesake = call.world.role(name);
    // A name is taken only when another role has it, so a repeated request with the same name
    // passes.
    if ((own && own->base.guideStep != 0) || (namesake && namesake != own)) return call.refuse(1011);
    if (name.empty()) return call.refuse(1008);
    if (own) {
        // He hasn't begun, so the answer was lost. His screen offers nothing but to ask again.
        own->name = name;
        own->sex = static_cast<std::int8_t>(sex);
        own->figure = static_cast<std::int8_t>(figure);
    } else {
        own = &call.world.createRole(name, sex, figure);
        call.world.welcome(*own);
        account.roles[call.client.zone] = own->id;
    }
    call.out.writeType(own->id);
}

// The connection itself gives out sessions and takes them back (1006, 3001): see GameServer.
constexpr Row kRows[] = {
    {1001, versionCheck, 32, -1},  {1002, registerDevice, 65, -1}, {1004, deviceLogin, 97, -1},
    {1010, platformLogin, 46, -1}, {3002, createRole, 18, -1},
};

}  // namespace

std::span<const Row> loginRows() { return kRows; }

}  // namespace loopback
