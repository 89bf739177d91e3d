/*
 * Plays lists of tracks on its object, several lists at once. Run() adds a Playing, which holds
 * the current track, the segment between two neighbouring keys and the progress within it.
 * Advance() waits for the delay, moves the progress by game time and hands it to PlayAnimation();
 * EndTrack() then picks the next track, begins the list again or ends the run. Runs that are over
 * are marked with isOver, and Advance() takes them out when it has gone through the list.
 */
#include "widgets/TrackPlayer.h"
#include "stage/HotFix.h"

COMPONENT(TrackPlayer, Component)

bool TrackPlayer::CanPlay() const { return !IsGone() && (isPlayOnDisable || (isOn && object->IsShown())); }

bool TrackPlayer::HasRuns(const void* mark) const
{
    return std::ranges::any_of(runs, [mark](const auto& run) { return !run->isOver && (!mark || run->mark == mark); });
}

void TrackPlayer::Run(std::vector<Track> tracks, bool isForward, const void* takesOver)
{
    // This comes before the checks, so an empty list of tracks also breaks the runs with that
    // mark.
    for (const auto& run : runs)
        if (takesOver && run->mark == takesOver)
            Break(*run);
    if (tracks.empty() || IsGone() || !(isOn || isPlayOnDisable) || !object->IsShown())
        return;
    // Runs are held by pointer, so that a reference to one stays good when an end action adds
    // another and the vector grows.
    runs.push_back(std::make_unique<Playing>(Playing { std::move(tracks), isForward, takesOver }));
    BeginRun(*runs.back());
    if (!isOn)
        TrackPlayer::Disabled(); // As if it had been switched off just now
}

void TrackPlayer::BeginRun(Playing& run)
{
    run.index = run.isForward ? 0 : run.tracks.size() - 1;
    BeginTrack(run);
}

void TrackPlayer::BeginTrack(Playing& run)
{
    // Pause and stop belong to the whole player: a track that begins in one run also ends the
    // pause of the others.
    isPause = isStop = run.isOver = run.hasBegun = false;
    const float delay = run.tracks[run.index]->delayTime;
    run.beginsAt = Clock::real + delay;
    if (delay <= 0)
        Init(run);
}

void TrackPlayer::Init(Playing& run)
{
    CommonAnimationBase& track = *run.tracks[run.index];
    run.hasBegun = true;
    run.segment = track.GetCurrentStartIndex();
    run.progress = track.foward ? 0 : 1;
    track.Init(object);
}

// It ends before its time.
void TrackPlayer::Break(Playing& run)
{
    if (!run.isOver && run.hasBegun)
        run.tracks[run.index]->TakeAway();
    run.isOver = true;
}

void TrackPlayer::Pause()
{
    HOTFIX();
    isPause = true;
}

void TrackPlayer::Continue()
{
    HOTFIX();
    isPause = false;
}

void TrackPlayer::Stop()
{
    HOTFIX();
    for (const auto& run : runs)
        Break(*run);
    isPause = false;
    isStop = true;
}

void TrackPlayer::Disabled()
{
    const Ref<Component> pages = isPlayOnDisable && HasRuns() ? livesAsLongAsPages() : nullptr;
    if (!pages)
        return TrackPlayer::Stop();
    if (!whileHidden.IsRunning())
        whileHidden = pages->Start(AdvanceWhileHidden());
}

Routine TrackPlayer::AdvanceWhileHidden()
{
    while (!IsActive() && HasRuns()) {
        WAIT(NextFrame());
        if (!IsActive())
            Advance();
    }
}

void TrackPlayer::Advance()
{
    // Runs added by an end action wait for the next call, as count is taken beforehand.
    for (size_t i = 0, count = runs.size(); i < count; ++i)
        if (!runs[i]->isOver)
            Advance(*runs[i]);
    std::erase_if(runs, [](const auto& run) { return run->isOver; });
}

void TrackPlayer::Advance(Playing& run)
{
    if (!run.hasBegun) {
        if (Clock::real < run.beginsAt - 1e-6)
            return;
        Init(run);
    }
    if (isPause)
        return;
    CommonAnimationBase& track = *run.tracks[run.index];
    const int keys = track.GetAnimationListCount();
    if (keys < 2)
        return EndTrack(run);

    // With speed 2 and a frame of 0.1 the progress grows by 0.2, so a segment takes five calls.
    // Without a play time it takes one.
    const float part = track.playTime > 0 ? track.GetSpeed() * Clock::step : 1;
    run.progress += track.foward ? part : -part;
    constexpr float nearly = 1e-4f; // Frame times are sums of floats.
    const bool isThere = track.foward ? run.progress > 1 - nearly : run.progress < nearly;
    if (isThere)
        run.progress = track.foward ? 1 : 0;
    run.segment = std::clamp(run.segment, 0, keys - 2);
    track.PlayAnimation(run.segment, run.progress);
    if (!isThere)
        return;
    // With 4 keys the segments are 0 to 2.
    if (track.foward ? run.segment + 2 >= keys : run.segment == 0)
        return EndTrack(run);
    run.segment += track.foward ? 1 : -1;
    run.progress = track.foward ? 0 : 1;
}

void TrackPlayer::EndTrack(Playing& run)
{
    const Track track = run.tracks[run.index];
    run.isOver = true; // for whoever asks in the end action
    track->PlayEndAction();
    if (track->pingPong)
        track->foward = !track->foward;

    const bool isLast = run.isForward ? run.index + 1 == run.tracks.size() : run.index == 0;
    if (!isLast || isLoop) { // A stop by the end action stops other runs only.
        // The end action may have hidden or destroyed the object; the run then stays over.
        if (!CanPlay())
            return;
        if (!isLast) {
            run.index += run.isForward ? 1 : size_t(-1);
            return BeginTrack(run);
        }
        // This turns the order of the tracks: A, B, C is followed by C, B, A.
        run.isForward ^= isPingPong;
        return BeginRun(run);
    }

    if (isBackInit && !object->IsGone())
        run.tracks[run.isForward ? 0 : run.tracks.size() - 1]->Init(object);
    // The closing steps wait until no other run is left; this one is over already and does not
    // count.
    if (HasRuns())
        return;
    isPause = false;
    isStop = true;
    lastEndAction();
    if (!isDisappear)
        return;
    if (disType == DisappearType::Disable)
        object->SetActive(false);
    else
        object->Destroy();
}
