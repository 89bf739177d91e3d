#!/usr/bin/env python3
"""The boards of game 29: writes tables/Game29MapDataConfig.json, a row for each round of tables/levels.txt.

A board is a random walk: its cells are shown, so one stroke can fill it. A fork is a cell of that walk from which one
could go on in more than one way; how many there are says how far ahead a child must look. How many of 100 blind strokes
get stuck says whether it has to look at all; how many of 100 tidy ones, which always go to the leaf with the fewest
others beside it, whether it has to look further than that.
"""
import json
import os
import random

# For each level its cells on each side, how many of them are shown, how many forks there are, how many of 100 blind
# strokes get stuck, at least and at most, and how many tidy ones at least
LEVELS = [
    (3, 4, 0, 0, 0, 0), (3, 5, 0, 0, 0, 0), (3, 6, 0, 0, 0, 0), (3, 6, 1, 25, 55, 0), (3, 7, 1, 40, 60, 0),
    (3, 8, 2, 50, 85, 0), (4, 9, 2, 50, 75, 30), (4, 10, 2, 60, 80, 35), (4, 11, 3, 65, 85, 40), (4, 12, 3, 70, 90, 45),
    (4, 13, 3, 75, 95, 50), (5, 15, 4, 80, 95, 50), (5, 16, 4, 82, 97, 55), (5, 18, 5, 85, 100, 60),
    (5, 19, 6, 88, 100, 65), (5, 20, 6, 90, 100, 70), (5, 21, 7, 92, 100, 75), (6, 24, 7, 94, 100, 75),
    (6, 26, 8, 95, 100, 80), (6, 28, 9, 96, 100, 85),
]
ROUNDS = 8  # of each level


def beside(cell, side):
    r, c = cell
    return [(y, x) for y, x in ((r - 1, c), (r, c + 1), (r + 1, c), (r, c - 1)) if 0 <= y < side and 0 <= x < side]


def walk(side, count, rng):
    """As long as wanted; None when it got stuck."""
    way = [(rng.randrange(side), rng.randrange(side))]
    while len(way) < count:
        free = [cell for cell in beside(way[-1], side) if cell not in way]
        if not free:
            return None
        way.append(rng.choice(free))
    return way


def fills(way, side):
    """No row or column is empty, unless there are too few cells for it."""
    return sum(len({cell[axis] for cell in way}) for axis in (0, 1)) >= min(2 * side, len(way) + 1)


def forks(way, side):
    return sum(len([cell for cell in beside(at, side) if cell in way[i + 1:]]) > 1 for i, at in enumerate(way))


def stuck(way, side, is_tidy=False):
    """Of 100 strokes that go on anywhere, or tidily"""
    rng, count = random.Random(1), 0
    for _ in range(400):
        at, left = way[0], set(way[1:])
        while free := [cell for cell in beside(at, side) if cell in left]:
            if is_tidy:
                others = [sum(cell in left for cell in beside(leaf, side)) for leaf in free]
                free = [leaf for leaf, count in zip(free, others) if count == min(others)]
            at = rng.choice(free)
            left.remove(at)
        count += bool(left)
    return count / 4


def main():
    rng, rows, known = random.Random(29), [], set()
    for side, count, wanted, least, most, least_tidy in LEVELS:
        starts = []
        while len(starts) < ROUNDS:
            way = walk(side, count, rng)
            if not way or not fills(way, side) or forks(way, side) != wanted:
                continue
            board = (frozenset(way), way[0])
            # Each board is another one, and begins elsewhere than the one before.
            if board in known or way[0] in starts[-1:] or not least <= stuck(way, side) <= most:
                continue
            if stuck(way, side, is_tidy=True) < least_tidy:
                continue
            known.add(board)
            starts.append(way[0])
            cells = [(r, c) for r in range(side) for c in range(side)]
            rows.append(json.dumps({"mapDateId": len(rows) + 1, "row": side, "rank": side,
                                    "isStart": [int(cell == way[0]) for cell in cells], "isShow": [int(cell in way) for cell in cells]}))
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../tables/Game29MapDataConfig.json"), "w") as out:
        out.write("[\n" + ",\n".join(rows) + "\n]\n")


if __name__ == "__main__":
    main()
