#pragma once
#include "stage/Hook.h"
#include "widgets/CommonAnimationTracks.h"

enum class DisappearType { Destroy, Disable };
CHOICES(DisappearType, Destroy, Disable)

// What plays tracks, one after another, and several such runs at once. Base of both keyframe animations.
//
// A run ends with its last track, when it is stopped, and when its object is hidden or destroyed; only the first of
// these tells the end actions.
class TrackPlayer : public Component {
public:
    FIELDS(point, angle, scale, color, alpha, size, fillAmount, isLoop, isPingPong, isFoward, isAutoPlay, isBackInit,
        isPlayOnDisable, isDisappear, disType)
    METHODS(Pause, Continue, Stop, IsPlaying, lastEndAction)
    STATE(isPause, isStop, whileHidden)

    // What it may move
    bool point = false, angle = false, scale = false, color = false, alpha = false, size = false, fillAmount = false;

    bool isLoop = false;
    bool isPingPong = false; // with isLoop: each time the other way
    bool isFoward = true;
    bool isAutoPlay = false;      // when it is shown
    bool isBackInit = false;      // At its end it goes back to where it began.
    bool isPlayOnDisable = false; // goes on while it is hidden, as long as there are pages
    bool isDisappear = false;     // At the end of all the object goes, as disType says.
    DisappearType disType = DisappearType::Destroy;
    static inline Hook<Ref<Component>()> livesAsLongAsPages;
    Event<> lastEndAction; // All that it played has ended.

    void Pause();
    void Continue();
    virtual void Stop(); // tells no end action
    bool IsPlaying() const { return !isPause && !isStop; }

    void AfterUpdate() override { Advance(); }
    double Rests() const override { return HasRuns() ? 0 : untilWoken; }
    void Disabled() override;

protected:
    using Track = std::shared_ptr<CommonAnimationBase>;
    TrackPlayer() = default;
    // `takesOver`: runs with the same mark are stopped first.
    void Run(std::vector<Track> tracks, bool isForward, const void* takesOver = nullptr);
    bool HasRuns(const void* mark = nullptr) const; // none: any
    bool isPause = false, isStop = true;

private:
    struct Playing {
        std::vector<Track> tracks;
        bool isForward;
        const void* mark;
        size_t index = 0;
        double beginsAt = 0; // in real time
        bool hasBegun = false, isOver = false;
        int segment = 0;
        float progress = 0;
    };
    void BeginRun(Playing& run);
    void BeginTrack(Playing& run);
    void Init(Playing& run);
    void Advance();
    void Advance(Playing& run);
    void EndTrack(Playing& run);
    void Break(Playing& run);
    Routine AdvanceWhileHidden();
    bool CanPlay() const;

    std::vector<std::unique_ptr<Playing>> runs; // End actions may begin further ones.
    RoutineRef whileHidden;
};
