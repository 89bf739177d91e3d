#include "pages/rest/RestRootNode.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/EternalAppObject.h"
#include "framework/FileTools.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/Invitation.h"
#include "framework/NativeMusicTools.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/rest/Meditation1.h"
#include "stage/Screen.h"
#include "utils/Folders.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"
#include <filesystem>
#include <fmt/format.h>

COMPONENT(RestRootNode, Node)

// The way there from the home page: with what was heard last, or with a piece from its list
static const Filler rest(Doors::meditation, [] { RestRootNode::Open(Meditation1::LastTrack()); });
static const Filler music(Doors::music, [](int scene, int track) { RestRootNode::Open(track, scene); });

void RestRootNode::Open(int track, int scene)
{
    HOTFIX_STATIC(track, scene);
    if (scene == 1) { // Others know their own tracks.
        const RestTrack* first = RestTrack::Playable(track);
        if (!first)
            return TipManager::OpenTip(TipType::SimpleTip, "MUSIC_NEEDS_NETWORK");
        track = first->mapId;
    }
    if (const Ref<RestRootNode> node = NodeManager::OpenFloatNode<RestRootNode>()) {
        AudioManager::Instance()->StopMusic();
        node->LoadRestTemplate(protocol::MEDITATION, scene, track);
        node->MeditationBtnStatus(protocol::MEDITATION);
    }
}

void RestRootNode::Started()
{
    HOTFIX();
    if (currentRest)
        return;
    const RestTrack* first = RestTrack::Playable(Meditation1::LastTrack());
    if (!first) {
        TipManager::OpenTip(TipType::SimpleTip, "MUSIC_NEEDS_NETWORK");
        return Close(false);
    }
    AudioManager::Instance()->StopMusic();
    LoadRestTemplate(protocol::MEDITATION, 1, first->mapId);
}

void RestRootNode::IntoOutLine()
{
    HOTFIX();
    Node::Open();
}

void RestRootNode::PhysicClose()
{
    HOTFIX();
    AskToLeave();
}

void RestRootNode::MeditationBtnStatus(int restType) { HOTFIX(restType); }

void RestRootNode::LoadRestTemplate(protocol::MusicGameType restType, int restId, int restChildId)
{
    HOTFIX(restType, restId, restChildId);
    const std::string name = protocol::MusicGameType_Name(restType) + std::to_string(restId);
    Ref<Object> scene = GetTemplate(name);
    if (!scene) // A further one comes in a folder of its own.
        scene = BundleManager::GetSceneObjectByUI(
            fmt::format("Rest/{}/{}/Prefab/{}", protocol::MusicGameType_Name(restType), name, name));
    if (!scene)
        return;
    if (currentRest)
        currentRest->object->Destroy();
    FrameworkNecessaryUtils::AttachAndReset(scene, restPnl);
    btnClose->SetIndex(-1);
    currentRest = scene->FindBelow<RestBase>(Object::WithHidden);
    if (!currentRest)
        return;
    constexpr float cameraMargin = 65;
    SafeAreaMoveDown::MoveDownUI(currentRest->moveDownObjects, cameraMargin);
    btnClose->SetActive(!currentRest->btnBack);
    UiEventListener::Get(currentRest->btnBack ? currentRest->btnBack : btnClose, "ButtonClick")
        ->onClick.Set(this, [this](Ref<Object>) { AskToLeave(); });
    currentRest->restRootNode = this;
    currentRest->Init(restType, restId, restChildId);
}

bool RestRootNode::GetShowCrash(const std::string& file)
{
    HOTFIX(file);
    const bool isStored =
        std::filesystem::is_regular_file(GlobalVariableUtils::AudioFolderPath() + MiscUtils::SafeName(file));
    if (currentRest && currentRest->crash)
        currentRest->crash->SetActive(!isStored);
    return isStored;
}

void RestRootNode::AskToLeave()
{
    HOTFIX();
    if (currentRest && currentRest->CloseLists())
        return;
    if (currentRest)
        currentRest->Hold(true);
    TipManager::OpenTip(
        TipType::ChooseTip, "确定退出？", 0,
        [node = Ref(this)] {
            if (node)
                node->Close(true);
        },
        [rest = currentRest] {
            if (rest)
                rest->Hold(false);
        });
    Invitation::InviteToTip("RestLeave");
}

void RestRootNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    NativeMusicTools::StopMusic(true);
    EternalAppObject::Instance->KeepAwake();
    Node::Close(isActiveClose); // The app's own music comes back.
    if (currentRest)
        currentRest->Close();
}

void RestRootNode::FallAsleep()
{
    HOTFIX();
    Close(true);
    TipManager::Instance()->CloseAllTip(); // Nobody has answered whether to leave.
    AudioManager::Instance()->StopMusic(); // The home page's would wake the child.
    Screen::SetSleeps(true);
    const Ref<Object> night = BundleManager::GetSceneObjectByUI("Prefab/Rest/Night");
    night->SetParent(EternalAppObject::Instance->rootCanvas);
    const Ref<UiEventListener> touch = UiEventListener::Get(night);
    touch->onClick.Set(&*touch, [](Ref<Object> touched) {
        touched->Destroy();
        EternalAppObject::Instance->KeepAwake();
        AudioManager::Instance()->PlayGameBgm();
    });
}
