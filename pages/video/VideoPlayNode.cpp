#include "pages/video/VideoPlayNode.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "net/NetWorkConfigUtils.h"
#include "stage/Scene.h"

COMPONENT(VideoPlayNode, FilmNode)

static const Filler introduction(
    Doors::film, [] { VideoPlayNode::PlayMovieByUrl(NetWorkConfigUtils::FileUrl("tivora_app/movie/movie.mp4")); });

Ref<VideoPlayNode> VideoPlayNode::PlayMovieByUrl(const std::string& from)
{
    HOTFIX_STATIC(from);
    const Ref<VideoPlayNode> node = from.empty() ? nullptr : NodeManager::OpenFloatNode<VideoPlayNode>();
    if (node)
        node->PlayMovie(from);
    return node;
}

Ref<VideoPlayNode> VideoPlayNode::FullScreenPlayVideo(
    const std::string& from, int frame, std::function<void(int frame)> closeCallback)
{
    HOTFIX_STATIC(from, frame, closeCallback);
    const Ref<VideoPlayNode> node = PlayMovieByUrl(from);
    if (node)
        node->FullScreen(frame, std::move(closeCallback));
    return node;
}

void VideoPlayNode::Init()
{
    HOTFIX();
    FilmNode::Init();
    const Vec2 canvas = Scene::CanvasSize();
    movieRectTransform->SetSize({ canvas.y, canvas.x });
}
