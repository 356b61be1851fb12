#pragma once

#include <stack>

#include "tool/XmlUtils.h"

/// A formula in which "?" stands for each value.
struct _SYMBOL {
    std::string formula;
};

struct _FORMULA {
    std::string title;
    std::vector<_SYMBOL> formulas;
};

/// Formulas by number ("Formula.xml"), and what they come to.
class FormulaCfgUtils : public XmlUtils {
public:
    FormulaCfgUtils() { initConfigFile(); }
    static FormulaCfgUtils* getInstance();
    bool isFormulaId(int id) const { return findKey(formulas_, id); }
    /// The values replace the names in their order. -1 when there is no such formula or it can't be worked out.
    float convert(int id, int index, const std::vector<float>& values) const;
    float convert(int id, int index, float value) const { return convert(id, index, std::vector<float>{value}); }

    static void _praseFormula(const std::string& text, _SYMBOL* out);
    /// Appends the expression in Polish notation, operators behind their operands: "2+3" is "@2@3+".
    static int ChangeToPolish(std::stack<char>* operators, std::string* out, const std::string& expression);
    static int PolishLevel(char symbol);
    static double convertPolish(std::string polish);

private:
    void initConfigFile();

    std::map<int, _FORMULA> formulas_;
};
