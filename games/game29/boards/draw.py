#!/usr/bin/env python3
"""The boards of game 29: writes tables/Game29MapDataConfig.json, a row for each round of tables/levels.txt.

A board is a random walk: its cells are shown, so one stroke can fill it. A fork is a cell of that walk from which one
could go on in more than one way; how many there are says how far ahead a child must look.
"""
import json
import os
import random

# Cells on each side, rounds of each level, and for each level how many cells are shown and how many forks there are
LEVELS = [
    (3, 5, [(4, 0), (5, 0), (6, 0), (6, 1), (7, 1), (8, 1)]),
    (4, 5, [(9, 2), (10, 2), (11, 3), (12, 3), (13, 3)]),
    (5, 5, [(15, 4), (16, 4), (18, 5), (19, 6), (20, 6), (21, 7)]),
    (6, 4, [(24, 7), (26, 8), (28, 9)]),
]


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


def main():
    rng, rows, known = random.Random(29), [], set()
    for side, rounds, levels in LEVELS:
        for count, wanted in levels:
            starts = []
            while len(starts) < rounds:
                way = walk(side, count, rng)
                if not way or not fills(way, side) or forks(way, side) != wanted:
                    continue
                board = (frozenset(way), way[0])
                # Each board is another one, and begins elsewhere than the one before.
                if board in known or way[0] in starts[-1:]:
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
