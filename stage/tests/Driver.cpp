/*
 * Runs Lua scripts through the Driver and compares what they complain of and the pictures they
 * leave. Each test works in a folder of its own, where Play writes the script behind a common
 * board, runs it and returns what went to the error output. An empty answer means that every
 * expectation in the script was met.
 */
#include "stage/Driver.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <unistd.h>

using testing::HasSubstr;

namespace {

struct DriverTest : testing::Test {
    DriverTest()
    {
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
    }
    // The working directory has to be left before its folder is removed.
    ~DriverTest() override
    {
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }

    // What the script complains of; nothing when all went well.
    std::string Play(std::string_view script)
    {
        // The stream lives for this statement only, so the file is written and closed before the
        // Driver opens it.
        std::ofstream("play.lua") << board << script;
        testing::internal::CaptureStderr();
        const int code = Driver::Run("play.lua");
        const std::string told = testing::internal::GetCapturedStderr();
        // The exit code and the complaints must agree: a failure is never silent, and a success
        // says nothing.
        EXPECT_EQ(code != 0, !told.empty()) << told;
        return told;
    }
    static std::string BytesOf(const std::string& file)
    {
        std::ifstream in(file, std::ios::binary);
        return { std::istreambuf_iterator<char>(in), {} };
    }

    static constexpr std::string_view board = R"(
local board = [[
Board       fill=0
  Sun       at=-200,0 size=200,200   Picture color=#FFC940   Toggle
  Moon      at=200,0 size=200,200    Picture color=#8888FF   Toggle
  Cloud     at=210,0 size=100,100    Picture
  Word      at=0,400                 Picture color=#FF0000
  Far       at=2000,0                Picture   Button
]]
start { template = board, seed = 3, size = { 270, 480 } }
)";
    // Taken before the constructor changes directory, and in this order, since the folder is named
    // after the first. The process number keeps runs side by side apart.
    const std::filesystem::path before = std::filesystem::current_path(),
                                folder = before / ("driver-" + std::to_string(getpid()));
};

}

TEST_F(DriverTest, TheSameScriptGivesTheSamePictures)
{
    constexpr std::string_view script = R"(
        tap("Sun")
        expect(find("Sun").isSet)
        expect(find("Sun").at, { x = -200, y = 0 })
        find("Moon").at = { math.random(100), 50 }
        local cloud = find("Cloud")
        cloud:Destroy()
        wait_gone(cloud)
        find("Far"):Destroy()
        picture("board.png")
        picture("sun.png", "Sun")
    )";
    EXPECT_EQ(Play(script), "");
    const std::string first = BytesOf("board.png");
    // Two empty files would also be equal.
    EXPECT_GT(first.size(), 100u);
    EXPECT_EQ(Play(script), "");
    // Compared inside EXPECT_TRUE, so that a failure does not print the bytes of a picture.
    EXPECT_TRUE(BytesOf("board.png") == first);
}

// The first More lies beneath Cover, which spans the board; the one in Sheet comes later and lies
// above it, so the tap has to choose that one.
TEST_F(DriverTest, OfTwoWithOneNameAFingerGoesToTheOneThatItReaches)
{
    EXPECT_EQ(Play(R"(
        start { template = [[
            Board     fill=0
              More    size=200,200          Picture Toggle
              Cover   fill=0                Picture
              Sheet   at=0,400 size=300,300
                More  size=200,200          Picture Toggle
        ]] }
        tap("More")
        expect(find("Sheet/More").isSet)
    )"),
        "");
}

TEST_F(DriverTest, WhatFailsIsToldWithItsLineAndAPicture)
{
    // The names fit the board: Cloud covers 160 to 260 and with it the middle of Moon at 200, Word
    // has nothing that listens to taps, and Far at 2000 is off the canvas.
    const std::pair<std::string_view, std::string_view> cases[] = {
        { "expect(count('Toggle'), 3)", "play.lua:11: expected 3, but there was 2" },
        { "expect(find('Moon').isSet)", "expected something, but there was false" },
        { "tap('Word')", "nothing can be tapped at Board/Word; Board/Word lies there" },
        { "tap('Moon')", "nothing can be tapped at Board/Moon; Board/Cloud lies there" },
        { "tap('Far')", "lies outside the screen" },
        { "picture('far.png')", "Board/Far lies outside the screen" },
        { "start { template = 'Word size=200,50 Label text=Liangliang,Liangliang!' } picture('word.png')",
            "is too long for Word" },
        { "tap('Star')", "there is no Star on the screen" },
        { "wait('Star', 1)", "waited in vain for \"Star\"" },
        { "find('Sun').isSet = 1", "Toggle.isSet wants true or false, not 1" },
        { "local sun = find('Sun') sun:Destroy() print(sun.at)", "Board/Sun is gone" },
        { "start { template = board, colour = 1 }", "start knows no colour; it knows " },
        { "start { template = 'Board Pikture' }", "there is no component Pikture" },
    };
    for (const auto& [script, message] : cases) {
        EXPECT_THAT(Play(script), HasSubstr(message)) << script;
        // A file that does not exist reads as empty and fails here too.
        EXPECT_GT(BytesOf("play-failed.png").size(), 100u);
        // Removed, so that the next case has to write its own.
        std::filesystem::remove("play-failed.png");
    }
}
