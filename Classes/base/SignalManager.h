#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Object.h"

/// Turns a fatal or terminating signal into a short report: a file in the writable folder, which the next start posts
/// to the crash collector. Nothing is installed until somebody calls `registSignal`.
class SignalManager : public engine::Object {
public:
    static SignalManager* getInstance();
    static void destroyInstance();

    /// Installs the handlers and posts what an earlier run left behind, to port 9000 of the collector in the settings.
    void registSignal();
    /// Reads a file of the writable folder; false when it is missing or empty.
    bool getDataFromFile(std::vector<std::uint8_t>& data, const std::string& name) const;

private:
    void _setSignal(int signal);
    void _checkReport() const;
    void noteRole();

    static engine::Ref<SignalManager> instance_;
    bool registered_ = false;
};
