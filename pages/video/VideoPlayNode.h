#pragma once
#include "pages/video/FilmNode.h"

// A wide film on an upright phone: all of it is turned, so that the phone is held sideways.
class VideoPlayNode : public FilmNode {
public:
    FIELDS(movieRectTransform)
    METHODS(PlayMovieByUrl, FullScreenPlayVideo)
    static Ref<VideoPlayNode> PlayMovieByUrl(const std::string& from); // none: It did not open.
    static Ref<VideoPlayNode> FullScreenPlayVideo(
        const std::string& from, int frame, std::function<void(int frame)> closeCallback);
    void Init() override;

private:
    Ref<Object> movieRectTransform;
};
