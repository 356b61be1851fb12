#include "tool/RichTextCfgUtils.h"

#include "game/NotBuilt.h"

RichTextCfgUtils* RichTextCfgUtils::getInstance() {
    static RichTextCfgUtils instance;
    return &instance;
}

bool RichTextCfgUtils::_initConfig() { return false; }

bool RichTextCfgUtils::parseRGB(const std::string&, std::uint8_t&, std::uint8_t&, std::uint8_t&, std::uint8_t&) {
    notBuilt("parseRGB");
    return false;
}
