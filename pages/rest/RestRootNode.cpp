#include "pages/rest/RestRootNode.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/NativeMusicTools.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "pages/rest/Meditation1.h"
#include "widgets/UiEventListener.h"

COMPONENT(RestRootNode, Node)

// The way there from the home page: with what was heard last, or with a piece from its list
static const Filler rest(Doors::meditation, [] { RestRootNode::Open(Meditation1::LastTrack()); });
static const Filler music(Doors::music, [](int, int track) { RestRootNode::Open(track); });

void RestRootNode::Open(int track)
{
    HOTFIX_STATIC(track);
    const RestTrack* first = RestTrack::Playable(track);
    if (!first)
        return TipManager::OpenTip(TipType::SimpleTip, "MUSIC_NEEDS_NETWORK");
    if (const Ref<RestRootNode> node = NodeManager::OpenFloatNode<RestRootNode>()) {
        AudioManager::Instance()->StopMusic();
        node->player->Choose(first->mapId);
    }
}

void RestRootNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(btnBack, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { AskToLeave(); });
}

void RestRootNode::AskToLeave()
{
    HOTFIX();
    if (player->CloseLists())
        return;
    TipManager::OpenTip(TipType::ChooseTip, "确定退出？", 0, [node = Ref(this)] {
        if (node)
            node->Close(true);
    });
}

void RestRootNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    NativeMusicTools::StopMusic(true);
    Node::Close(isActiveClose); // The app's own music comes back.
}

void RestRootNode::FallAsleep()
{
    HOTFIX();
    Close(true);
    AudioManager::Instance()->StopMusic(); // The home page's would wake the child.
}
