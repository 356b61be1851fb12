#include "tool/FormulaCfgUtils.h"

#include "game/NotBuilt.h"

FormulaCfgUtils* FormulaCfgUtils::getInstance() {
    static FormulaCfgUtils instance;
    return &instance;
}

void FormulaCfgUtils::initConfigFile() {}

float FormulaCfgUtils::convert(int, int, const std::vector<float>&) const {
    notBuilt("convert");
    return -1;
}
void FormulaCfgUtils::_praseFormula(const std::string&, _SYMBOL*) { notBuilt("_praseFormula"); }
int FormulaCfgUtils::ChangeToPolish(std::stack<char>*, std::string*, const std::string&) {
    notBuilt("ChangeToPolish");
    return 0;
}
int FormulaCfgUtils::PolishLevel(char) {
    notBuilt("PolishLevel");
    return 0;
}
double FormulaCfgUtils::convertPolish(std::string) {
    notBuilt("convertPolish");
    return -1;
}
