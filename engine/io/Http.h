#pragma once

#include <functional>
#include <string>

#include "engine/base/Callback.h"

namespace engine {

/// Posts to a server on a worker thread; answers arrive on the main thread.
class Http {
public:
    static Http& instance();
    /// `done` gets the body of a 2xx answer, or an empty text on any failure; an answer of over 1 MB is one.
    void post(std::string address, std::string body, Callback<const std::string&> done);
    void get(std::string address, Callback<const std::string&> done);
    /// Seconds a connect may take, for all later requests.
    void setConnectTimeout(int seconds);
    /// Waits for the workers to end; for shut-down.
    void stop();
};

}  // namespace engine
