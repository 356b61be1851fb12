/*
 * Speaks the server's wire format from the client's side, so tests can send requests that are well
 * formed or not. call opens a socket; enter goes through the login and game ports and leaves code,
 * session and roleId behind for later requests. ask and play sign and send a request, then read
 * messages until its reply comes, setting others aside in pushes. write and take work below that,
 * on raw bytes and one buffer shared by the reads.
 */
#pragma once

#include <arpa/inet.h>
#include <openssl/evp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cstring>
#include <optional>
#include <string>
#include <vector>

/// A client of bare bytes: it writes requests as the byte tables have them, without the game's own codec.
class Peer {
public:
    struct Answer {
        int command = -1, status = -1, sequence = -1;
        std::string body;
        template <class T>
        T at(std::size_t offset) const {
            T value{};
            // A field past the end gives zero, and memcpy is used because fields such as the id at
            // offset 65 are not aligned.
            if (offset + sizeof(T) <= body.size()) std::memcpy(&value, body.data() + offset, sizeof(T));
            return value;
        }
    };

    explicit Peer(std::string address) : address_(std::move(address)) {}
    // The object owns its descriptor, and a copy would own the same one, so copy a Peer only
    // before call.
    ~Peer() { hangUp(); }

    void call(int port) {
        hangUp();
        socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in to{};
        to.sin_family = AF_INET;
        to.sin_port = htons(static_cast<std::uint16_t>(port));
        inet_pton(AF_INET, address_.c_str(), &to.sin_addr);
        connect(socket_, reinterpret_cast<sockaddr*>(&to), sizeof to);
        stream_.clear();
    }
    void hangUp() {
        if (socket_ >= 0) ::close(socket_);
        socket_ = -1;
    }

    /// Numbers as little-endian bytes, one after the other.
    template <class... Fields>
    static std::string pack(const Fields&... fields) {
        // Each field takes the size of its type with no padding: pack(std::uint8_t{1}, 5) gives 01
        // 05 00 00 00. Pass plain numbers, since a std::string would add its object and not its
        // letters.
        std::string out;
        (out.append(reinterpret_cast<const char*>(&fields), sizeof fields), ...);
        return out;
    }
    static std::string text(std::string value, std::size_t width) {
        value.resize(width);
        return value;
    }

    int send(int command, const std::string& body) {
        // Numbers run from 1 to 10000 and start again, so after 10000 comes 1.
        const int number = sequence = sequence % 10000 + 1;
        write(command, signature(command), number, body);
        return number;
    }
    void write(int command, std::uint32_t sign, int number, const std::string& body) {
        write(pack(std::uint32_t(body.size()), command, sign, number) + body);
    }
    void write(const std::string& bytes) { (void)!::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

    /// The next message, or none after that long.
    std::optional<Answer> next(int milliseconds = 20000) {
        std::string head = take(16, milliseconds);
        if (head.size() < 16) return {};
        Answer answer;
        std::uint32_t size;
        std::memcpy(&size, head.data(), 4);
        std::memcpy(&answer.command, head.data() + 4, 4);
        std::memcpy(&answer.status, head.data() + 8, 4);
        std::memcpy(&answer.sequence, head.data() + 12, 4);
        answer.body = take(size, milliseconds);
        return answer;
    }
    /// Sends a request and gives its reply; pushes that come first are kept.
    Answer ask(int command, const std::string& body) {
        const int number = send(command, body);
        while (auto answer = next()) {
            if (answer->command == command && answer->sequence == number) return *answer;
            pushes.push_back(*answer);
        }
        // An empty answer with status -1 says that the stream ended or no message came in time.
        return {};
    }
    /// The same with the role's id in front.
    template <class... Fields>
    Answer play(int command, const Fields&... fields) {
        return ask(command, pack(roleId, fields...));
    }

    /// From the version check to the role. A new account gets one of that name.
    void enter(const std::string& account, const std::string& name, int loginPort = 9001, int zone = 1) {
        call(loginPort);
        code = {};
        // The version check is signed with the reset code; its reply brings the four bytes that
        // sign all that follows, also on the game's port.
        std::memcpy(code.data(), ask(1001, text("1.1.1.1.0.abcd", 32)).body.data(), 4);
        ask(1010, text(account, 46));
        const Answer game = ask(1006, pack(std::int8_t(zone)));
        session = game.at<std::uint32_t>(16);
        call(game.at<std::int32_t>(20));
        const Answer roles = ask(3001, pack(session));
        if (roles.at<std::uint8_t>(0) == 0) {
            roleId = ask(3002, text(name, 16) + pack(std::int8_t{1}, std::int8_t{4})).at<std::uint64_t>(0);
            ask(3001, pack(session));
        } else {
            roleId = roles.at<std::uint64_t>(1);
        }
    }

    std::array<std::uint8_t, 4> code{};
    std::uint32_t session = 0;
    std::uint64_t roleId = 0;
    int sequence = 1;
    std::vector<Answer> pushes;

    std::uint32_t signature(int command) const {
        std::uint8_t digest[EVP_MAX_MD_SIZE];
        const std::string data = pack(code, std::uint16_t(command));
        EVP_Digest(data.data(), data.size(), digest, nullptr, EVP_md5(), nullptr);
        char hex[5];
        std::snprintf(hex, sizeof hex, "%02x%02x", digest[0], digest[1]);
        std::uint32_t sign;
        // The first two digest bytes become four letters, and those letters are the number: a3 0f
        // turns into the text a30f, bytes 61 33 30 66.
        std::memcpy(&sign, hex, 4);
        return sign;
    }

    /// That many bytes of the stream, fewer when it ends or rests.
    std::string take(std::size_t size, int milliseconds) {
        while (stream_.size() < size) {
            pollfd wait{socket_, POLLIN, 0};
            // The time limit holds for each wait, not for the whole; what recv brings beyond size
            // stays in the buffer for the next take.
            if (poll(&wait, 1, milliseconds) <= 0) break;
            char bytes[65536];
            const auto count = recv(socket_, bytes, sizeof bytes, 0);
            if (count <= 0) break;
            stream_.append(bytes, std::size_t(count));
        }
        const std::string taken = stream_.substr(0, size);
        stream_.erase(0, size);
        return taken;
    }

    /// Waits for the server to hang up.
    bool isOver() {
        pollfd wait{socket_, POLLIN, 0};
        char byte;
        // Take what is still expected before asking this: a waiting byte is swallowed here and
        // gives false.
        return poll(&wait, 1, 20000) > 0 && recv(socket_, &byte, 1, 0) <= 0;
    }

private:
    std::string address_, stream_;
    int socket_ = -1;
};
