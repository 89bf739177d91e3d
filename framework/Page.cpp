#include "framework/Page.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/OfflineManager.h"
#include "stage/HotFix.h"
#include "stage/Template.h"
#include "widgets/SafeAreaMoveDown.h"

COMPONENT(Page, Component)

void Page::RefreshAdaptUI()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 65);
}

void Page::InitData(SpriteBundle ab, std::string directory)
{
    HOTFIX(ab, directory);
    spriteAB = std::move(ab);
    resourceDirectory = std::move(directory);
}

void Page::Init()
{
    HOTFIX();
    RefreshAdaptUI();
    object->SetActive(false);
    FrameworkNecessaryUtils::Log(object->name + "：Init");
}

void Page::Open()
{
    HOTFIX();
    const bool isFirst = object->name == "StartPage"; // Nobody is known yet, and it looks for the network itself.
    if (!isFirst)
        RuntimeTool::RecordTrack(object->name);
    TipManager::Instance()->CloseAllTip();
    object->SetActive(true);
    if (!isFirst)
        OnNetwork(OfflineManager::Instance()->IsOffline());
    FrameworkNecessaryUtils::Log(object->name + "：Open");
}

// Without a network the child plays on; the page hears when it is back.
void Page::OnNetwork(bool isOffline)
{
    Event<bool>& changes = OfflineManager::Instance()->refreshOffline;
    if (isOffline)
        return changes.Add<&Page::OnNetwork>(this);
    changes.Remove<&Page::OnNetwork>(this);
    IntoOnline();
}

void Page::IntoOnline() { HOTFIX(); }
void Page::IntoOutLine() { HOTFIX(); }
void Page::ExitOnline() { HOTFIX(); }
void Page::ExitOutLine() { HOTFIX(); }

void Page::Close()
{
    HOTFIX();
    object->SetActive(false);
    if (OfflineManager::Instance()->IsOffline())
        ExitOutLine();
    else
        ExitOnline();
    AudioManager::Instance()->StopMusic();
    FrameworkNecessaryUtils::Log(object->name + "：Close");
}

Sprite Page::GetSpriteByDefaultAB(std::string_view spriteName) const
{
    HOTFIX(spriteName);
    return BundleManager::GetSprite(spriteName, spriteAB);
}

std::optional<Json> Page::GetJsonData(std::string_view jsonName) const
{
    HOTFIX(jsonName);
    return BundleManager::GetCommonJsonData(jsonName, resourceDirectory);
}

Ref<Object> Page::OpenTemplate(std::string_view name)
{
    HOTFIX(name);
    return BundleManager::GetSceneObjectByUI(resourceDirectory + "/Prefab/" + std::string(name));
}
