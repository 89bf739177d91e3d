#!/usr/bin/env python3
"""The roads of game 15: writes tables/Game15MapDataConfig.json, a row for each round of tables/levels.txt.

A road goes over all tiles of its board. Only such ones are taken whose tiles can be turned into no other whole road:
else a child finds that one, and nothing happens.
"""
import json
import os
import random

SIZES = {1: (3, 3), 2: (4, 4), 3: (5, 4), 4: (2, 2)}  # as Game15MapSizeConfig has them
BOARDS = [4] * 9 + [1] * 15 + [2] * 6 + [1] * 9 + [2] * 6 + [3] * 6
SIDES = {(-1, 0): 0, (0, 1): 1, (1, 0): 2, (0, -1): 3}  # a quarter turn clockwise each, from the top on
STRAIGHT, TURN = 0, 1


def neighbours(cell, size):
    return [(cell[0] + r, cell[1] + c) for r, c in SIDES if 0 <= cell[0] + r < size[0] and 0 <= cell[1] + c < size[1]]


def kind(before, after):
    """Of a tile between its two neighbours; at the ends of the road there is only one."""
    return TURN if before and after and before[0] != after[0] and before[1] != after[1] else STRAIGHT


def lay(size, rng):
    """A random way over all cells; None when it got stuck."""
    road = [(rng.randrange(size[0]), rng.randrange(size[1]))]
    while len(road) < size[0] * size[1]:
        free = [n for n in neighbours(road[-1], size) if n not in road]
        if not free:
            return None
        road.append(rng.choice(free))
    return road


def whole_roads(road, size):
    """How many roads over all cells the same tiles can be turned into."""
    kinds = {cell: kind(a, b) for a, cell, b in zip([None] + road, road, road[1:] + [None])}

    def count(way):
        if len(way) == len(road):
            return way[-1] == road[-1]
        ahead = [n for n in neighbours(way[-1], size) if n not in way]
        if len(way) > 1:
            ahead = [n for n in ahead if kind(way[-2], n) == kinds[way[-1]]]
        return sum(count(way + [n]) for n in ahead)

    return count(road[:1])


def tile(before, cell, after, number, rng):
    sides = [SIDES[other[0] - cell[0], other[1] - cell[1]] for other in (before, after) if other]
    what = kind(before, after)
    if what == TURN:  # It joins the side that its picture has at the top and the next one.
        turned = next(side for side in range(4) if {side, (side + 1) % 4} == set(sides))
    else:  # The footprints lead to the end.
        turned = sides[-1] if after else (sides[0] + 2) % 4
    return {"ItemType": str(what), "OriginalRotate": str(turned), "ImageIndex": str(rng.randrange(4 if what == TURN else 2)),
            "IsStart": "false" if before else "true", "IsEnd": "false" if after else "true", "NumberIndex": str(number)}


def main():
    rng, rows, last = random.Random(15), [], None
    for number in BOARDS:
        size, road = SIZES[number], None
        while not road or road == last or whole_roads(road, size) != 1:
            road = lay(size, rng)
        last = road
        tiles = {cell: tile(a, cell, b, i, rng) for i, (a, cell, b) in enumerate(zip([None] + road, road, road[1:] + [None]))}
        rows.append(json.dumps({"map": {"MapId": str(number)}, "items": [tiles[cell] for cell in sorted(tiles)]}))
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../tables/Game15MapDataConfig.json"), "w") as out:
        out.write("[\n" + ",\n".join(rows) + "\n]\n")


if __name__ == "__main__":
    main()
