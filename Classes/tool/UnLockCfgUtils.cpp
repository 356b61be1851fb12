/*
 * Keeps the rows of the table in file order and answers in two ways: by position in the list, or
 * by a search for the code that opens a feature.
 */
#include "tool/UnLockCfgUtils.h"

#include "engine/base/Log.h"

UnLockCfgUtils* UnLockCfgUtils::shareInstance() { return shared<UnLockCfgUtils>(); }

void UnLockCfgUtils::initConfigFile() {
    readRows("functionLock.xml", [this](XmlRow row) {
        functions_.push_back({row.number("no"), row.number("unlock_code"), row.text("name"), row.child("cfg").text()});
    });
}

// The number is a position in the file, not the row's `no`, so the two agree only while the rows
// stand in the order of their numbers from 0.
const FUNCTION_LOCK_XML* UnLockCfgUtils::getFunction(int number) const {
    return number >= 0 && number < static_cast<int>(functions_.size()) ? &functions_[number] : nullptr;
}

// Gives the row's `no`. A miss has to be -1, because 0 is a feature too.
int UnLockCfgUtils::getUnLockNumber(int code) const {
    if (const auto* function = findRow(functions_, &FUNCTION_LOCK_XML::unlock_code, code)) return function->no;
    engine::log("not find UnLockNumber by code %d", code);
    return -1;
}
