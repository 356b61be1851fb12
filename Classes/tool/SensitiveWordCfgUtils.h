#pragma once

#include <set>

#include "tool/XmlUtils.h"

/// Words that players mustn't write ("badword.xml").
class SensitiveWordCfgUtils : public XmlUtils {
public:
    SensitiveWordCfgUtils() { initConfig_(); }
    static SensitiveWordCfgUtils* getInstance();
    /// Replaces each such word in the text. True when there was one.
    bool checkSensitiveWord(std::string& text, const std::string& replacement) const;

private:
    void initConfig_();

    std::set<std::string> words_;
    std::size_t longest_ = 0;  // bytes
};
