/*
 * Copies the table into a map from name to float when the reader is made; of two rows with the
 * same configKey the first stays.
 */
#include "tool/SystemCfgUtils.h"

SystemCfgUtils* SystemCfgUtils::shareInstance() { return shared<SystemCfgUtils>(); }

void SystemCfgUtils::initConfigFile() {
    readRows("systemConfig.xml",
             [this](XmlRow row) { values_.emplace(row.text("configKey"), row.decimal("configValue")); });
}

float SystemCfgUtils::getCfgValue(const std::string& key) const {
    const float* value = findKey(values_, key);
    return value ? *value : 0;
}

// The cast cuts toward zero: 2.9 gives 2 and -2.9 gives -2.
int SystemCfgUtils::getCfgIntValue(const std::string& key) const { return static_cast<int>(getCfgValue(key)); }
