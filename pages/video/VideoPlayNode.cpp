#include "pages/video/VideoPlayNode.h"
#include "framework/NodeManager.h"
#include "pages/home/Doors.h"
#include "stage/Scene.h"

COMPONENT(VideoPlayNode, FilmNode)

[[maybe_unused]] static const auto& introduction = Doors::film = [] { VideoPlayNode::PlayMovieByUrl("movie"); };

Ref<VideoPlayNode> VideoPlayNode::PlayMovieByUrl(const std::string& from)
{
    HOTFIX_STATIC(from);
    const Ref<VideoPlayNode> node = NodeManager::OpenFloatNode<VideoPlayNode>();
    if (node)
        node->PlayMovie(from);
    return node;
}

void VideoPlayNode::Init()
{
    HOTFIX();
    FilmNode::Init();
    const Vec2 canvas = Scene::CanvasSize();
    movieRectTransform->SetSize({ canvas.y, canvas.x });
}
