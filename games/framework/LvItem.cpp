#include "games/framework/LvItem.h"
#include "framework/AudioManager.h"
#include "framework/TipManager.h"
#include "net/OfflineManager.h"
#include "stage/HotFix.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(LvItem, Component)

void LvItem::Init(bool isLock, int starNum, int level, int game, bool isPlayCa, bool isUp)
{
    HOTFIX(isLock, starNum, level, game, isPlayCa, isUp);
    gameId = game;
    lockIcon->SetActive(!isLock);
    starParent->SetActive(isLock);
    lvId->object->SetActive(isLock);
    upIcon->SetActive(isUp);
    for (const Ref<Label>& number : { lvId, lvIdNow })
        number->SetText(std::to_string(level));
    for (int i = 0; i < std::ssize(staritems); ++i)
        staritems[i]->SetActive(i == starNum - 1);
    UiEventListener::Get(object, "ButtonClick")->onClick.Set<&LvItem::OnClick>(this);
    lightObj->SetActive(isPlayCa && isLock);
    if (lightObj->IsActive())
        After(0.4f, [this] { ca->PlayAll(); });
}

void LvItem::InitOffline(const FreeLevels& levels, const OutLineGameManager::Model& won, int next)
{
    HOTFIX(levels, won, next);
    const bool isOpen = levels.IsOpenOffline(lvIdNum, won.gameId) || levels.IsOpenOffline(lvIdNum, won);
    const auto has = [this](const std::vector<int>& stars) { return std::ranges::count(stars, lvIdNum) > 0; };
    const int starNum = has(won.threeStarLevels) ? 3 : has(won.twoStarLevels) ? 2 : has(won.oneStarLevels);
    Init(isOpen, starNum, lvIdNum, won.gameId, lvIdNum == next, OutLineGameManager::getLvStatus(lvIdNum, won));
}

void LvItem::OnClick()
{
    HOTFIX();
    if (!lockIcon->IsActive())
        return onChosen(lvIdNum);
    lockAnim->PlayAll();
    TellWhyLocked();
}

void LvItem::TellWhyLocked()
{
    HOTFIX_STATIC();
    const bool isOffline = OfflineManager::Instance()->IsOffline();
    const std::string_view voice = isOffline ? "GameLVListNodeTip2" : "GameLVListNodeTip1";
    AudioManager::PlayCommon(voice);
    TipManager::OpenTip(TipType::AlertTip, isOffline ? "30013000450" : "30013000400", 0,
        [voice] { AudioManager::Instance()->StopTargetTempSound(voice); });
}
