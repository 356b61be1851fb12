#pragma once

#include <cstdint>
#include <map>
#include <memory>

/// Knows one command and how long its request is.
class IWork {
public:
    virtual ~IWork() = default;
    /// Bytes of the request's body; 0 for a header alone.
    virtual int getBodySize() const = 0;
    int command() const { return command_; }

protected:
    std::int32_t command_ = 0;
};

/// The register of commands. The network service asks it how many bytes go out when a sender doesn't say.
class MsgModule {
public:
    static MsgModule* getInstance();
    /// Forgets all works.
    static void reset();

    /// Files a work under its command: 0. The first one stays: -1 when the command is taken.
    int regist(std::unique_ptr<IWork> work);
    /// Null when there is none.
    const IWork* findIWork(int command) const;
    int getBodySize(int command) const;

private:
    std::map<std::int32_t, std::unique_ptr<IWork>> works_;
};
