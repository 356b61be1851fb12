#pragma once

#include "tool/XmlUtils.h"

struct TechnicalInfo {
    int code = 0;
    std::string name;
    std::vector<std::string> texts;
};

/// Descriptions of skill cards ("technical.xml").
class CTechnicalUils : public XmlUtils {
public:
    CTechnicalUils() { initConfigFile(); }
    static CTechnicalUils* shareInstance();
    /// Null for a code that the table lacks.
    const TechnicalInfo* getTechnicalInfo(int code) const { return findRow(entries_, &TechnicalInfo::code, code); }
    /// What the card says; "暂无描述" when there is nothing to say.
    std::string getTechinicalCapCard(int code, std::string& name) const;

private:
    void initConfigFile();

    std::vector<TechnicalInfo> entries_;
};
