#pragma once

#include "tool/XmlUtils.h"

/// What random names are put together from ("role_nameCfg.xml").
class RoleNameUtils : public XmlUtils {
public:
    RoleNameUtils() { initConfigFile(); }
    static RoleNameUtils* shareInstance();
    /// Splits a text at its commas; an empty one leaves the list alone.
    static void parseStr(std::vector<std::string>& parts, const std::string& text);

    int getRoleXingSize() const { return static_cast<int>(surnames_.size()); }
    int getRoleShiSize() const { return static_cast<int>(middleParts_.size()); }
    int getRoleMingSize() const { return static_cast<int>(givenNames_.size()); }
    /// By position, from 0; "" outside the list.
    std::string getRoleXing(int index) const { return at(surnames_, index); }
    std::string getRoleShi(int index) const { return at(middleParts_, index); }
    std::string getRoleMing(int index) const { return at(givenNames_, index); }

private:
    void initConfigFile();
    static std::string at(const std::vector<std::string>& parts, int index) {
        return index >= 0 && index < static_cast<int>(parts.size()) ? parts[index] : "";
    }

    std::vector<std::string> surnames_;
    std::vector<std::string> middleParts_;
    std::vector<std::string> givenNames_;
};
