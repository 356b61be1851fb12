/*
 * Keeps one map from command number to the work that knows the body length, made on first use.
 */
#include "net/MsgModule.h"

#include "engine/base/Log.h"

namespace {
std::unique_ptr<MsgModule> instance;
}

MsgModule* MsgModule::getInstance() {
    if (!instance) instance = std::make_unique<MsgModule>();
    return instance.get();
}

void MsgModule::reset() { instance.reset(); }

int MsgModule::regist(std::unique_ptr<IWork> work) {
    const int command = work->command();
    // A taken command leaves the map as it is, and the new work is destroyed with the parameter
    // that owns it.
    return works_.try_emplace(command, std::move(work)).second ? 0 : -1;
}

const IWork* MsgModule::findIWork(int command) const {
    const auto work = works_.find(command);
    return work == works_.end() ? nullptr : work->second.get();
}

int MsgModule::getBodySize(int command) const {
    if (const IWork* work = findIWork(command)) return work->getBodySize();
    engine::log("MsgModule::getBodySize: no work for command %d", command);
    return 0;
}
