#include "games/game37/Game37Hint.h"
#include "stage/HotFix.h"
#include "stage/Input.h"

COMPONENT(Game37Hint, Component)

Game37Hint::Way Game37Hint::Show(bool isFlat)
{
    HOTFIX(isFlat);
    const Way way = !Input::HasTilt() ? Keys : isFlat ? Tray : Phone;
    phone->SetActive(way == Phone);
    tray->SetActive(way == Tray);
    keys->SetActive(way == Keys);
    return way;
}
