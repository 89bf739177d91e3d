#include "games/framework/MapFlip.h"
#include "framework/AudioManager.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include <algorithm>

std::vector<MapFlipType> MapFlips(const std::vector<int>& modes, int count, bool isRandom)
{
    std::vector<MapFlipType> flips;
    if (modes.empty() || std::ranges::any_of(modes, [](int mode) { return mode < 1 || mode > 4; }))
        return flips;
    for (int i = 1; i <= count; ++i)
        flips.push_back(
            MapFlipType(modes[isRandom ? size_t(Random::Below(int(modes.size()))) : size_t(i) % modes.size()]));
    return flips;
}

Tween FlipMap(Ref<Object> map, MapFlipType type)
{
    constexpr float seconds = 0.8f, lifted = 0.8f; // so small that its corners stay on the screen
    static constexpr Vec3 changes[] = { {}, { 0, 180, 0 }, { 180, 0, 0 }, { 0, 0, -90 }, { 0, 0, 90 } };
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
    Sequence(ScaleTo(map, lifted, seconds / 2).With(Ease::OutSine), ScaleTo(map, 1, seconds / 2).With(Ease::InSine));
    return TurnTo(map, map->Angles() + changes[int(type)], seconds).With(Ease::InOut);
}

Routine FlipMap(Component& map, int mode, int left, std::vector<MapFlipType> round, std::function<void()> then)
{
    constexpr float untilItTurns = 1;
    std::vector<MapFlipType> turns = MapFlips({ mode }, 1, false);
    turns.insert(turns.end(), round.end() - std::clamp(left - 1, 0, int(round.size())), round.end());
    for (const MapFlipType turn : turns) {
        WAIT(Seconds(untilItTurns));
        WAIT(FlipMap(map.object, turn));
    }
    then();
}

Tween SlideMap(Ref<Component> map, Vec2 from, Vec2 middle, Vec2 to)
{
    constexpr float quick = 0.35f, slow = 0.2f;
    map->object->SetActive(true);
    return Sequence(MoveTo(map, middle, quick).From(from), MoveTo(map, to, slow));
}

Tween FlipCard(Ref<Component> card, std::function<void()> change, float seconds)
{
    return Sequence(ScaleTo(card, { 0, 1, 1 }, seconds / 2).With(Ease::InSine).Then(&*card, std::move(change)),
        ScaleTo(card, 1, seconds / 2).With(Ease::OutSine));
}
