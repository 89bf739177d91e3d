#include "pages/video/VideoPlayUPNode.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "pages/plan/GameTaskListNode.h"
#include "widgets/UiEventListener.h"

COMPONENT(VideoPlayUPNode, FilmNode)

// The first day of the plan begins with it.
static const Filler firstDay(GameTaskListNode::playFilm, [](std::function<void()> then) {
    if (const Ref<VideoPlayUPNode> node =
            VideoPlayUPNode::PlayMovieByUrl(NetWorkConfigUtils::FileUrl("tivora_app/movie/movie1.mp4"), true))
        node->afterClose = std::move(then);
    else
        then();
});

Ref<VideoPlayUPNode> VideoPlayUPNode::PlayMovieByUrl(const std::string& from, bool isOpenCloseTip)
{
    HOTFIX_STATIC(from, isOpenCloseTip);
    const Ref<VideoPlayUPNode> node = from.empty() ? nullptr : NodeManager::OpenNode<VideoPlayUPNode>();
    if (!node)
        return nullptr;
    node->isOpenCloseTip = isOpenCloseTip;
    node->PlayMovie(from);
    return node;
}

Ref<VideoPlayUPNode> VideoPlayUPNode::FullScreenPlayVideo(
    const std::string& from, int frame, std::function<void(int frame)> closeCallback)
{
    HOTFIX_STATIC(from, frame, closeCallback);
    const Ref<VideoPlayUPNode> node = PlayMovieByUrl(from, false);
    if (node)
        node->FullScreen(frame, std::move(closeCallback));
    return node;
}

void VideoPlayUPNode::Init()
{
    HOTFIX();
    FilmNode::Init();
    UiEventListener::Get(closeTip)->onClick.Set(this, [this](Ref<Object>) { Close(true); });
}

void VideoPlayUPNode::AtEnd()
{
    HOTFIX();
    closeTip->SetActive(isOpenCloseTip);
}
