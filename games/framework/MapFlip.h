#pragma once
#include "stage/Tween.h"
#include <vector>

// How a square board turns before the child's eyes, as the levels number it
enum class MapFlipType { None, HorizontalFlip, VerticalFlip, ClockwiseRotate, AnticlockwiseRotate };

// At random, or as `modes` follow each other; the first turn takes the second of them. None when there is one among
// them that is no turn.
std::vector<MapFlipType> MapFlips(const std::vector<int>& modes, int count, bool isRandom);

Tween FlipMap(Ref<Object> map, MapFlipType type); // It stays so.
// For modules: so, and on as the last turns of the round go, until so many are made. Then follows what follows.
Routine FlipMap(Component& map, int mode, int left, std::vector<MapFlipType> round, std::function<void()> then);

// For modules: the board comes along these three places.
Tween SlideMap(Ref<Component> map, Vec2 from, Vec2 middle, Vec2 to);

// A card turns over, and is changed when only its edge is seen.
Tween FlipCard(Ref<Component> card, std::function<void()> change, float seconds = 0.3f);
