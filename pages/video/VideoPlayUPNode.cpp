#include "pages/video/VideoPlayUPNode.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "pages/plan/GameTaskListNode.h"
#include "widgets/UiEventListener.h"

COMPONENT(VideoPlayUPNode, FilmNode)

// The first day of the plan begins with it.
[[maybe_unused]] static const auto& firstDay = GameTaskListNode::playFilm = [](std::function<void()> then) {
    if (const Ref<VideoPlayUPNode> node = VideoPlayUPNode::PlayMovieByUrl("movie1", true))
        node->closeAction = std::move(then);
    else
        then();
};

Ref<VideoPlayUPNode> VideoPlayUPNode::PlayMovieByUrl(const std::string& from, bool isOpenCloseTip)
{
    HOTFIX_STATIC(from, isOpenCloseTip);
    const Ref<VideoPlayUPNode> node = NodeManager::OpenNode<VideoPlayUPNode>();
    if (!node)
        return nullptr;
    node->isOpenCloseTip = isOpenCloseTip;
    node->PlayMovie(from);
    return node;
}

void VideoPlayUPNode::Init()
{
    HOTFIX();
    FilmNode::Init();
    UiEventListener::Get(closeTip)->onClick.Set(this, [this](Ref<Object>) { Close(true); });
}
