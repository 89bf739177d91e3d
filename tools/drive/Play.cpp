#include "framework/PageManager.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Driver.h"

// start_game(1, 3, 2): what a tap on the start button does: level 3 of game 1, in mode 2 (free play is 1).
static const Driver::Word startGame { "start_game", [](int game, int level, int mode) {
                                         SingleGameManager::Instance().RequestStartGame(
                                             protocol::GameMode(mode), game, level);
                                     } };
// change_page("MainPage", false, false): with the loading page before it
static const Driver::Word changePage { "change_page", [](std::string page, bool isEnter, bool isShowContent) {
                                          PageManager::openWithLoading(page, isEnter, isShowContent);
                                      } };

static const Driver::More road { "road", R"(
-- The home page, as a new child comes to it
function go_home(options)
    start(options or { device = "anna" })
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box") tap("Guest")
    wait("TrainPanl") wait_gone("LoginNode")
    wait(1)
end

-- The screen before a game, from the list on the home page
function choose_game(name)
    tap("Tabs/GameListPanl")
    wait(1)
    for _ = 1, 20 do
        if pcall(tap, name) then break end
        drag({ 0, -300 }, { 0, 100 }, 0.3)
        wait(0.7)
    end
    wait("GameReadyNode/Play")
    wait(0.5)
end

-- Plays a game from the list to the result of each level: without a mistake, and with one before each right answer.
-- Where a countdown runs it also ends by itself; elsewhere the game waits for a child that does something else.
--     play_game(7, "找星星", { is_open = function() … end, right = function() … end, wrong = function() … end })
-- after_mistakes = "太棒了！": what the child reads then, in a game that does not count them
function play_game(id, name, game)
    local board = "SingleGame" .. id
    local function play(is_clumsy)
        while true do
            wait(function() return visible("GameSettleNode") or visible(board) and game.is_open() end, 20)
            if visible("GameSettleNode") then break end
            if is_clumsy then
                game.wrong()
                wait(function() return visible("GameSettleNode") or game.is_open() end, 20)
            end
            if not visible("GameSettleNode") then game.right() end
            wait(0.1)
        end
        wait("LibertyPnl", 5)
    end
    local function enter(level)
        start_game(id, level, 1)
        wait_gone("GameSettleNode", 10) -- of the level before
        wait(board, 10) wait_gone("LoadingPage")
    end

    go_home()
    choose_game(name)
    tap("GameReadyNode/Play")
    wait(board) wait_gone("LoadingPage")
    play(false)
    expect_visible("太棒了！")
    expect(sent("REPORT_GAME_SETTLE_C2S"), 1)
    wait(3)
    tap("LibertyPnl/Next")
    wait_gone("GameSettleNode", 5)
    wait(board) wait_gone("LoadingPage")
    expect_visible(name .. " Lv.2")
    play(true)
    expect_visible(game.after_mistakes or "继续加油，你能行！")
    wait(3)
    back()
    wait("GameListPanl", 5)
    wait("2/20")

    enter(1)
    wait(600)
    expect(game.is_open())
    tap("Top/Menu")
    wait("GameMenuNode/Card/GoOn") wait(0.5)
    tap("GameMenuNode/Card/GoOn")
    wait_gone("GameMenuNode")
    play(false)

    for level = 3, 20 do
        for _, is_clumsy in ipairs { false, true } do
            enter(level)
            local is_timed = visible("Top/Countdown")
            play(is_clumsy)
            if is_timed and not is_clumsy then
                enter(level)
                wait("LibertyPnl", 200)
            end
        end
    end
end
)" };
