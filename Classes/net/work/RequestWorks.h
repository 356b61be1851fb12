#pragma once

#include <span>

#include "net/MsgModule.h"

/// One request of the game protocol.
struct RequestRow {
    const char* name;
    int command;
    int bodySize;  // bytes after the header
};

class RequestWork : public IWork {
public:
    explicit RequestWork(const RequestRow& row) : row_(row) { command_ = row.command; }
    int getBodySize() const override { return row_.bodySize; }
    const char* name() const { return row_.name; }

private:
    const RequestRow& row_;
};

/// All requests in the order in which they are filed.
std::span<const RequestRow> requestRows();
/// Files them in the register. Doing it again changes nothing.
void registRequestWorks();
