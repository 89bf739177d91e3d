/*
 * Checks how Interpreter evaluates the conditions of the tables and which message each broken one
 * gives. IsTrue puts the arguments in for [0], [1] and so on before it evaluates.
 */
#include "pages/assessments/Interpreter.h"
#include <gtest/gtest.h>

TEST(Interpreter, WorksOutWhatATableSays)
{
    const struct {
        const char* expression;
        bool value;
    } cases[] = {
        { "[0] >= 3 && [1] < 2", true },
        { "[0] + [1] >= 6 && [2] < 4", false },
        { "10 - 3 - 2 > 4", true }, // from the left
        { "True && 5 > 3", true },
        { "2 + 3 > 4 && 1 > 2", false },
        { "FALSE", false },
        { "2147483647 + 1 < 0", true },
        { "1 2 <", true },
    };
    for (const auto& [expression, value] : cases)
        EXPECT_EQ(Interpreter::IsTrue(expression, { 5, 1, 7 }), value) << expression;
    // From the left, (8 - 3) - 2 is 3; from the right it would be 7.
    EXPECT_EQ(Interpreter::Eval<int>(Interpreter::Parse("8 - 3 - 2")), 3);
}

TEST(Interpreter, SaysWhatIsWrong)
{
    // A result keeps its type: 1 < 2 gives True, which cannot be compared with 3. Blanks separate
    // the elements, so -3 is a single unknown element.
    const struct {
        const char *expression, *reason;
    } cases[] = {
        { "1 < 2 < 3", "无法对 True 和 3 执行小于运算。" },
        { "false && 1", "无法对 False 和 1 执行逻辑与运算。" },
        { "1  + 2", "无法将字符串“”解析为一个已定义的表达式元素。" },
        { "-3 < 0", "无法将字符串“-3”解析为一个已定义的表达式元素。" },
        { "1 + 2", "运算结果的类型不是 Boolean ." },
        { "4294967296 > 1", "4294967296" },
        { "1 2", "" },
        { "- 3", "" },
    };
    for (const auto& [expression, reason] : cases)
        try {
            Interpreter::IsTrue(expression, {});
            ADD_FAILURE() << expression;
        } catch (const std::exception& e) {
            EXPECT_STREQ(e.what(), reason) << expression;
        }
    EXPECT_THROW(Interpreter::ReplaceArguments("[3] > 1", { 1, 2, 3 }), std::out_of_range);
    // Parse does not know placeholders; ReplaceArguments has to run first.
    EXPECT_THROW(Interpreter::Parse("[0] > 1"), std::invalid_argument);
}
