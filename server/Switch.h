#pragma once

#include <cstdint>
#include <vector>

namespace loopback {

/// How the server spoils its answers to one command. Everything can be combined.
struct Switch {
    int status = 0;                  // refuses with it; the request has no effect
    bool withBody = false;           // a refusal carries the body all the same
    bool silent = false;             // never answers
    double delay = 0;                // answers that many seconds late
    bool hold = false;               // answers when `release` is called
    int cut = -1;                    // the body ends after that many bytes
    std::vector<int> pieces;         // sends the first so many bytes, pauses, sends the next ...
    bool join = false;               // waits for the next answer and sends both in one piece
    bool badHeader = false;          // a header with an unknown command and 5 bytes comes first
    int oversize = 0;                // a body of that many zero bytes in place of the real one
    std::vector<std::uint8_t> body;  // answers with these bytes; the request has no effect
    bool close = false;              // closes the connection instead of answering
    bool deaf = false;               // reads nothing more from that connection
    int times = -1;                  // how many requests; below 0 all
};

}  // namespace loopback
