#pragma once
#include "pages/video/FilmNode.h"

// An upright film. At its end a tap anywhere may lead on.
class VideoPlayUPNode : public FilmNode {
public:
    FIELDS(closeTip)
    METHODS(PlayMovieByUrl, FullScreenPlayVideo)
    STATE(isOpenCloseTip)
    static Ref<VideoPlayUPNode> PlayMovieByUrl(const std::string& from, bool isOpenCloseTip); // none: It did not open.
    static Ref<VideoPlayUPNode> FullScreenPlayVideo(
        const std::string& from, int frame, std::function<void(int frame)> closeCallback);
    void Init() override;

private:
    void AtEnd() override;
    Ref<Object> closeTip;
    bool isOpenCloseTip = false;
};
