/*
 * Builds the whole HTTP response for a path and body, without touching a socket. The path is split
 * at the question mark and compared with the known places one after the other; what matches none
 * ends in a 404. Both version queries rest on packageAfter(), and the link given to an update
 * query leads back to the package branch, which finds the file by the same name.
 */
#include "server/Http.h"

#include <json/json.h>

#include <fstream>

namespace loopback {

namespace {

std::string respond(int status, const std::string& body, const char* type = "text/plain; charset=utf-8") {
    const char* reason = status == 200 ? " OK" : status == 400 ? " Bad Request" : " Not Found";
    return "HTTP/1.1 " + std::to_string(status) + reason + "\r\nContent-Type: " + type +
           "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n" + body;
}

}  // namespace

// With versions 1, 2 and 3 in the list, 2 gets 3, 3 gets null, and an unknown or absent version
// starts with 1. Without an '&' find() gives npos, and npos - 2 still reaches to the end of the
// string.
const Http::Package* Http::packageAfter(const std::string& query) const {
    // "V=version&P=publisher&O=2"
    const std::string version = query.rfind("V=", 0) == 0 ? query.substr(2, query.find('&') - 2) : "";
    for (std::size_t i = 0; i < packages.size(); ++i)
        if (packages[i].version == version) return i + 1 < packages.size() ? &packages[i + 1] : nullptr;
    return packages.empty() ? nullptr : &packages[0];
}

std::string Http::badRequest() { return respond(400, "not understood"); }

std::string Http::answer(const std::string& path, const std::string& body) {
    const std::string place = path.substr(0, path.find('?'));
    // Without a question mark there is nothing behind the place, and substr() from there would
    // throw.
    const std::string query = place.size() < path.size() ? path.substr(place.size() + 1) : "";

    if (place == "/game_manager/s/u.a") {
        if (!updateAnswers.empty()) {
            const std::string next = updateAnswers.front();
            updateAnswers.pop_front();
            return respond(200, next);
        }
        Json::Value reply;
        reply["C"] = "000";
        if (const Package* package = packageAfter(body)) {
            // With an error code file_size() doesn't throw, so a missing file becomes a 404.
            std::error_code gone;
            const auto size = std::filesystem::file_size(package->file, gone);
            if (gone) return respond(404, "the package is gone");
            reply["C"] = "002";
            reply["P"] = "http://" + host_ + "/packages/" + package->file.filename().string();
            reply["S"] = Json::Int64(size);
        }
        return respond(200, Json::writeString(Json::StreamWriterBuilder(), reply), "application/json");
    }
    if (place == "/game_manager/s/v.a") {
        if (!query.starts_with("V=")) return badRequest();
        const Package* package = packageAfter(query);
        // A client that has the last version gets its own back.
        return respond(200, package ? package->version : query.substr(2, query.find('&') - 2));
    }
    if (place == "/game_manager//s/ann.a") return respond(200, announcements, "application/json");
    if (place == "/dumpfile" && query.rfind("name=", 0) == 0) {
        crashReports.insert(query.substr(5));
        return respond(200, "ok");
    }
    for (const Package& package : packages) {
        if (place != "/packages/" + package.file.filename().string()) continue;
        std::ifstream in(package.file, std::ios::binary);
        return respond(200, {std::istreambuf_iterator<char>(in), {}}, "application/zip");
    }
    return respond(404, "nothing here");
}

}  // namespace loopback
