/*
 * Turns formulas from a table into templates and evaluates them with the caller's values.
 * _praseFormula replaces each name with a question mark when the table is loaded; convert puts the
 * values in, ChangeToPolish reorders the result so that operators follow their operands, and
 * convertPolish works that out on a stack. Any failure comes back as -1.
 */
#include "tool/FormulaCfgUtils.h"

#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>

#include "base/Format.h"
#include "engine/base/Log.h"

namespace {

// The cast is needed because isdigit is undefined for negative chars, which the bytes of non-ASCII
// names can be.
bool isDigit(char c) { return std::isdigit(static_cast<unsigned char>(c)); }
bool isNumber(char c) { return isDigit(c) || c == '.'; }

double work(char symbol, double left, double right) {
    switch (symbol) {
        case '!':
            // A sign has one operand, so left is ignored.
            return -right;
        case '+':
            return left + right;
        case '-':
            return left - right;
        case '*':
            return left * right;
        case '/':
            return left / right;
        case '%':
            // Both sides are cut to whole numbers first: 7.9 and 2 give 7 / 2, which is cut to 3.
            return std::trunc(std::trunc(left) / std::trunc(right));  // the quotient, not the rest
        case '^':
            return std::pow(left, right);
    }
    // An unknown symbol gives a value that is not finite, which convertPolish reports as a
    // failure.
    return NAN;
}

double failed(const char* why, const std::string& formula) {
    engine::log("FormulaCfgUtils: %s in %s", why, formula.c_str());
    return -1;
}

}  // namespace

FormulaCfgUtils* FormulaCfgUtils::getInstance() { return shared<FormulaCfgUtils>(); }

void FormulaCfgUtils::initConfigFile() {
    readRows("Formula.xml", [this](XmlRow row) {
        _FORMULA formula{.title = row.text("title")};
        for (XmlRow child : row) _praseFormula(child.text("formula"), &formula.formulas.emplace_back());
        formulas_.emplace(row.number("id"), std::move(formula));
    });
}

void FormulaCfgUtils::_praseFormula(const std::string& text, _SYMBOL* out) {
    std::string& formula = out->formula;
    formula.clear();
    for (char c : text) {
        if (c == ' ') continue;
        if (c == '=') {
            formula += "?*1";
        } else if (isDigit(c) || (c != '\0' && std::strchr("()*+-./^", c))) {
            // The atk*(lv+1) of a table becomes ?*(?+1). The test for the null character is needed
            // because strchr would find the string's own terminator.
            formula += c;
        } else if (!formula.ends_with('?')) {
            // Only the first character of a name adds a mark. Spaces are skipped earlier, so a
            // name of two words still takes one value.
            formula += '?';  // a name, whatever its length
        }
    }
}

float FormulaCfgUtils::convert(int id, int index, const std::vector<float>& values) const {
    const _FORMULA* row = findKey(formulas_, id);
    if (!row) return -1;
    const int count = static_cast<int>(row->formulas.size());
    if (index < 0 || index >= count) {
        engine::log("FormulaCfgUtils::convert (index %d > max_size %d)", index, count);
        return -1;
    }
    std::string expression;
    auto value = values.begin();
    for (char c : row->formulas[index].formula) {
        if (c != '?') {
            expression += c;
        } else if (engine::expect(value != values.end(), "float FormulaCfgUtils::convert(int, int, vector<float> &)",
                                  "value != values.end()")) {
            // Six decimals and no exponent, which the parser could not read. A negative value
            // brings its own minus, as in 2.000000--3.000000, and ChangeToPolish takes that as a
            // sign. Values left over at the end are ignored.
            expression += strFormat("%f", *value++);
        } else {
            return -1;
        }
    }
    std::stack<char> operators;
    std::string polish;
    if (ChangeToPolish(&operators, &polish, expression) != 0) {
        return static_cast<float>(failed("unbalanced brackets", expression));
    }
    return static_cast<float>(convertPolish(polish));
}

int FormulaCfgUtils::ChangeToPolish(std::stack<char>* operators, std::string* out, const std::string& expression) {
    const auto pop = [&] {
        const char top = operators->top();
        operators->pop();
        return top;
    };
    bool balanced = true;
    // Tells a minus from a sign: in 2--3 the first minus uses up the 2, and the second finds no
    // operand and becomes a sign, which gives @2@3!- and so 5.
    int operands = 0;  // those still without an operator behind them
    // Marks the bottom of the stack. Its level is 0, so the popping loops stop there and never
    // read an empty stack.
    operators->push('#');
    for (std::size_t i = 0; i < expression.size(); ++i) {
        if (isDigit(expression[i])) {
            ++operands;
            *out += '@';
            while (i < expression.size() && isNumber(expression[i])) *out += expression[i++];
            // If the text goes on, the character behind the number is handled in this same pass.
            if (i == expression.size()) break;
        }
        char symbol = expression[i];
        if (symbol == '(') {
            operators->push(symbol);
        } else if (symbol == ')') {
            while (operators->top() != '(' && operators->top() != '#') *out += pop();
            if (operators->top() == '(') {
                operators->pop();
            } else {
                // The bottom mark was reached, so this bracket has no opening partner.
                balanced = false;
            }
        } else if (PolishLevel(symbol) > 0 && symbol != '!') {
            if (--operands < 0) {  // nothing before it: a sign
                // A sign binds more tightly than a power, so -2^2 is 4.
                symbol = '!';
                operands = 0;
            }
            while (PolishLevel(operators->top()) >= PolishLevel(symbol)) *out += pop();
            // Operators of the same or a higher level were moved out first, so equal ones work
            // from the left: 8-3-2 is 3, and 2^3^2 is 64.
            operators->push(symbol);
        }
    }
    while (!operators->empty()) {
        const char top = pop();
        // An opening bracket still here was never closed.
        if (top == '(') balanced = false;
        if (top != '#' && top != '(') *out += top;
    }
    return balanced ? 0 : -1;
}

int FormulaCfgUtils::PolishLevel(char symbol) {
    switch (symbol) {
        case '!':
            return 4;
        case '^':
            return 3;
        case '*':
        case '/':
        case '%':
            return 2;
        case '+':
        case '-':
            return 1;
    }
    // Brackets, the bottom mark and unknown characters have no level. ChangeToPolish therefore
    // drops an unknown character silently.
    return 0;
}

double FormulaCfgUtils::convertPolish(std::string polish) {
    std::vector<double> operands;
    for (std::size_t i = 0; i < polish.size();) {
        const char symbol = polish[i++];
        if (symbol == '@') {
            const std::size_t from = i;
            while (i < polish.size() && isNumber(polish[i])) ++i;
            operands.push_back(std::strtod(polish.substr(from, i - from).c_str(), nullptr));
            continue;
        }
        // With one operand, the element at size minus needed is the right one itself; with two it
        // is the left.
        const std::size_t needed = symbol == '!' ? 1 : 2;
        if (operands.size() < needed) return failed("a missing operand", polish);
        const double right = operands.back();
        const double result = work(symbol, operands[operands.size() - needed], right);
        // Catches 5/0 and 0/0, and also powers that overflow or have no real result.
        if (!std::isfinite(result)) return failed("a division by zero or a result without bounds", polish);
        operands.resize(operands.size() - needed);
        // 1/3 is kept as 0.333333, so 1/3*3 comes to 0.999999.
        operands.push_back(std::strtod(strFormat("%f", result).c_str(), nullptr));  // six decimals at every step
    }
    return operands.empty() ? failed("a missing operand", polish) : operands.back();
}
