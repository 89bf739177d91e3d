#include "pages/assessments/Interpreter.h"
#include "stage/HotFix.h"
#include <algorithm>
#include <cstdint>
#include <fmt/format.h>
#include <regex>
#include <stdexcept>

using Element = Interpreter::Element;
using Operator = Interpreter::Operator;

// ---- What stands between the numbers ----

struct Interpreter::Operator {
    std::string_view text;
    int precedence; // the higher, the more tightly
    std::string_view complaint;
    Element (*work)(int left, int right); // none: both sides are true or false
};

// As in 32 bits, round the end
static int Wrapped(int64_t value) { return int(uint32_t(value)); }

static const Operator operators[] = {
    { "&&", 0, "逻辑与", nullptr },
    { "<", 1, "小于", [](int left, int right) -> Element { return left < right; } },
    { "<=", 1, "小于或等于", [](int left, int right) -> Element { return left <= right; } },
    { ">", 1, "大于", [](int left, int right) -> Element { return left > right; } },
    { ">=", 1, "大于或等于", [](int left, int right) -> Element { return left >= right; } },
    { "+", 2, "加", [](int left, int right) -> Element { return Wrapped(int64_t(left) + right); } },
    { "-", 2, "减", [](int left, int right) -> Element { return Wrapped(int64_t(left) - right); } },
};

static std::string TextOf(const Element& element)
{
    if (const bool* truth = std::get_if<bool>(&element))
        return *truth ? "True" : "False";
    const int* number = std::get_if<int>(&element);
    return number ? std::to_string(*number) : std::string(std::get<const Operator*>(element)->text);
}

static Element Apply(const Operator& op, const Element& left, const Element& right)
{
    if (op.work && std::holds_alternative<int>(left) && std::holds_alternative<int>(right))
        return op.work(std::get<int>(left), std::get<int>(right));
    if (!op.work && std::holds_alternative<bool>(left) && std::holds_alternative<bool>(right))
        return std::get<bool>(left) && std::get<bool>(right);
    throw std::domain_error(fmt::format("无法对 {} 和 {} 执行{}运算。", TextOf(left), TextOf(right), op.complaint));
}

// ---- From the text to its elements ----

static const std::regex argument(R"(\[(\d+)\])");

std::string Interpreter::ReplaceArguments(const std::string& expression, const std::vector<int>& args)
{
    HOTFIX_STATIC(expression, args);
    std::string replaced;
    auto rest = expression.begin();
    for (std::sregex_iterator match(expression.begin(), expression.end(), argument), end; match != end; ++match) {
        replaced.append(rest, (*match)[0].first);
        replaced += std::to_string(args.at(std::stoul((*match)[1])));
        rest = (*match)[0].second;
    }
    return replaced.append(rest, expression.end());
}

static Element ParseElement(const std::string& token)
{
    const auto found = std::ranges::find(operators, token, &Operator::text);
    if (found != std::end(operators))
        return found;
    if (std::regex_match(token, argument))
        throw std::invalid_argument("先调用一次 ReplaceArguments 方法将参数变为常量。");
    std::string word = token;
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (word == "true" || word == "false")
        return word == "true";
    if (token.empty() || !std::ranges::all_of(token, [](char letter) { return letter >= '0' && letter <= '9'; }))
        throw std::invalid_argument("无法将字符串“" + token + "”解析为一个已定义的表达式元素。");
    constexpr size_t longest = 18; // that surely fits into 64 bits
    if (token.size() > longest || std::stoll(token) > INT32_MAX)
        throw std::overflow_error(token);
    return int(std::stoll(token));
}

std::vector<Element> Interpreter::Parse(const std::string& expression)
{
    HOTFIX_STATIC(expression);
    std::vector<Element> elements;
    size_t begin = 0;
    for (size_t end = 0; end != std::string::npos; begin = end + 1) {
        end = expression.find(' ', begin);
        elements.push_back(ParseElement(expression.substr(begin, end - begin)));
    }
    return elements;
}

// ---- The value ----

// Operands come before their operator.
static std::vector<Element> Postfix(const std::vector<Element>& elements)
{
    std::vector<Element> ordered;
    std::vector<const Operator*> waiting;
    for (const Element& element : elements) {
        const Operator* const* op = std::get_if<const Operator*>(&element);
        if (!op) {
            ordered.push_back(element);
            continue;
        }
        for (; !waiting.empty() && waiting.back()->precedence >= (*op)->precedence; waiting.pop_back())
            ordered.push_back(waiting.back());
        waiting.push_back(*op);
    }
    ordered.insert(ordered.end(), waiting.rbegin(), waiting.rend());
    return ordered;
}

template <class T> T Interpreter::Eval(const std::vector<Element>& elements)
{
    HOTFIX_STATIC(elements);
    std::vector<Element> values;
    for (const Element& element : Postfix(elements)) {
        const Operator* const* op = std::get_if<const Operator*>(&element);
        if (!op) {
            values.push_back(element);
            continue;
        }
        if (values.size() < 2)
            throw std::domain_error("");
        const Element right = values.back();
        values.pop_back();
        values.back() = Apply(**op, values.back(), right);
    }
    if (values.size() != 1)
        throw std::domain_error("");
    if constexpr (std::is_same_v<T, Element>)
        return values.front();
    else if (const T* value = std::get_if<T>(&values.front()))
        return *value;
    else
        throw std::runtime_error(fmt::format("运算结果的类型不是 {} .", std::is_same_v<T, bool> ? "Boolean" : "Int32"));
}
template Element Interpreter::Eval(const std::vector<Element>&);
template bool Interpreter::Eval(const std::vector<Element>&);
template int Interpreter::Eval(const std::vector<Element>&);

bool Interpreter::IsTrue(const std::string& expression, const std::vector<int>& args)
{
    return Eval<bool>(Parse(ReplaceArguments(expression, args)));
}
