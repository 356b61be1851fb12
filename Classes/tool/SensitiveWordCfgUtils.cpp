/*
 * Loads a set of words and replaces their occurrences in a text, comparing byte by byte.
 */
#include "tool/SensitiveWordCfgUtils.h"

#include <algorithm>

#include "engine/base/Log.h"

SensitiveWordCfgUtils* SensitiveWordCfgUtils::getInstance() { return shared<SensitiveWordCfgUtils>(); }

void SensitiveWordCfgUtils::initConfig_() {
    readRows("badword.xml", [this](XmlRow row) {
        const std::string word = row.text("value");
        // Limits how long a piece checkSensitiveWord has to try at each position.
        longest_ = std::max(longest_, word.size());
        words_.insert(word);
    });
}

bool SensitiveWordCfgUtils::checkSensitiveWord(std::string& text, const std::string& replacement) const {
    bool found = false;
    // The size is read anew each round because a replacement can change it.
    for (std::size_t i = 0; i < text.size();) {
        std::size_t step = 1;
        const std::size_t most = std::min(longest_, text.size() - i);
        for (std::size_t length = 1; length <= most; ++length) {  // the shortest word wins
            if (!words_.contains(text.substr(i, length))) continue;
            found = true;
            text.replace(i, length, replacement);
            engine::log("%s", text.c_str());
            // With the word "bad" and "**", "xbady" becomes "x**y" at 1, and the search goes on at
            // 3.
            step = std::max(step, replacement.size());  // what was put in isn't searched
            break;
        }
        i += step;
    }
    return found;
}
