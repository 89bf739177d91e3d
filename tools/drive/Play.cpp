#include "framework/PageManager.h"
#include "games/framework/SingleGameManager.h"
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
