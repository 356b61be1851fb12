/*
 * Walks the sheets of a workbook and sorts their rows into three maps by code, for generals,
 * skills and buffs. A sheet's first attribute decides which map it fills, and other sheets are
 * passed over.
 */
#include "tool/CodeMapCfgUtils.h"

#include <cstdlib>

CodeMapCfgUtils* CodeMapCfgUtils::shareInstance() { return shared<CodeMapCfgUtils>(); }

void CodeMapCfgUtils::initConfigFile() {
    const std::map<std::string, std::map<int, MAP_ITEM_INFO>*> targets = {
        {"武将编码", &codes_.generalCodes}, {"武将技能编码", &codes_.skillCodes}, {"buff编码", &codes_.buffCodes}};

    XmlUtils::initConfigFile("codeMap.xml");
    // The workbook's first child holds its settings, each sheet's first row the headings.
    for (XmlRow sheet = root().child().next("Worksheet"); sheet; sheet = sheet.next("Worksheet")) {
        const auto* target = findKey(targets, sheet.firstAttribute());
        if (!target) continue;
        for (XmlRow row = sheet.child("Table").child("Row").next("Row"); row; row = row.next("Row")) {
            // Cells are taken by position: code, resCode, nameCode. A code that repeats overwrites
            // the earlier entry, and one that is not a number becomes 0.
            const XmlRow code = row.child("Cell");
            const XmlRow resource = code.next();
            (**target)[std::atoi(code.child("Data").text().c_str())] = {resource.child("Data").text(),
                                                                        resource.next().child("Data").text()};
        }
    }
    // Comes after the last row is read; the maps hold their own copies of the strings.
    deleDocXml();
}
