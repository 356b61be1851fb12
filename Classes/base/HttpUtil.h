#pragma once

#include <string>

/// A small blocking HTTP client.
class HttpUtil {
public:
    /// Waits up to 30 seconds. Gives the start of the reply, up to 1023 bytes with its status line and headers, or an
    /// empty text on any failure.
    std::string request(const std::string& url, const std::string& body, bool post);

private:
    static std::size_t reponseWrite(const char* received, std::size_t size, std::size_t count, std::string* response);
};
