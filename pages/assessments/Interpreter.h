#pragma once
#include <string>
#include <variant>
#include <vector>

// Small expressions over the scores of an assessment's sections, as its table has them: "[0] + [1] >= 12 && [2] < 4".
// Elements stand between single blanks: numbers, true, false, + and -, < <= > >=, and &&, which binds least. What
// cannot be worked out throws, with its reason.
class Interpreter {
public:
    struct Operator;
    using Element = std::variant<bool, int, const Operator*>;

    // [0] is the first of them.
    static std::string ReplaceArguments(const std::string& expression, const std::vector<int>& args);
    static std::vector<Element> Parse(const std::string& expression);
    template <class T> static T Eval(const std::vector<Element>& elements); // of bool or int, or an Element for either

    static bool IsTrue(const std::string& expression, const std::vector<int>& args); // all three
};
