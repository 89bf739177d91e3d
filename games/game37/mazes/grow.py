#!/usr/bin/env python3
"""The mazes of game 37: writes tables/Game37MapDataConfig.json, a row for each round of tables/levels.txt.

Rooms lie on every second cell. The first levels have a single lane that never leads up; the others are grown from room to
room, and start and house are chosen by the way between them.
"""
import json
import os
import random

SIZES = {1: (7, 7), 2: (9, 9), 3: (11, 9), 4: (13, 11)}  # rows and columns, as Game37MapSizeConfig has them
LEVELS = [(1, 6), (1, 8), (1, 12), (1, 8), (1, 10), (1, 12), (2, 14), (2, 16), (3, 18), (3, 20), (3, 22),  # size, way
          (4, 24), (4, 28), (4, 32), (4, 38), (4, 42), (4, 46), (4, 46), (4, 50), (4, 54)]
LANES, NEIGHBOURS = 3, 18  # levels up to the first are lanes; from the second on one hedge parts start and house
START, HOUSE = 1, 2


def beside(cell, step, size):
    return [(cell[0] + r, cell[1] + c) for r, c in ((step, 0), (-step, 0), (0, step), (0, -step))
            if 0 <= cell[0] + r < size[0] and 0 <= cell[1] + c < size[1]]


def between(a, b):
    return (a[0] + b[0]) // 2, (a[1] + b[1]) // 2


def lane(size, way, rng):
    """A single way, with hedge all around."""
    while True:
        rooms = [(1, rng.randrange(1, size[1], 2))]
        while len(rooms) <= way // 2:
            free = [n for n in beside(rooms[-1], 2, size) if n not in rooms and n[0] >= rooms[-1][0]]
            if not free:
                break
            rooms.append(rng.choice(free))
        if len(rooms) > way // 2 and rooms[-1][0] > 1:
            return set(rooms) | {between(a, b) for a, b in zip(rooms, rooms[1:])}, rooms[0], rooms[-1]


def grow(size, rng):
    """A walk through all rooms that turns back at dead ends."""
    way = [(0, 0)]
    free = {(0, 0)}
    while way:
        ahead = [n for n in beside(way[-1], 2, size) if n not in free]
        if not ahead:
            way.pop()
            continue
        room = rng.choice(ahead)
        free |= {room, between(way[-1], room)}
        way.append(room)
    return free


def ways(free, start, size):
    far, edge = {start: 0}, [start]
    for cell in edge:
        for n in beside(cell, 1, size):
            if n in free and n not in far:
                far[n] = far[cell] + 1
                edge.append(n)
    return far


def garden(size, way, are_neighbours, rng):
    while True:
        free = grow(size, rng)
        ends = [c for c in free if sum(n in free for n in beside(c, 1, size)) == 1]
        rooms = sorted(c for c in free if c[0] % 2 == 0 and c[1] % 2 == 0)
        pairs = [(a, b) for a in rooms for b, far in ways(free, a, size).items() if far == way
                 and (b in beside(a, 2, size) if are_neighbours else a in ends and b in ends)]
        if pairs:
            return free, *rng.choice(sorted(pairs))


def listed(numbers):
    return ",".join(str(number) for number in numbers)


def main():
    rng = random.Random(37)
    rows, seen = [], set()
    for level, (size_id, way) in enumerate(LEVELS, 1):
        size, made = SIZES[size_id], 0
        while made < 3:
            free, start, house = lane(size, way, rng) if level <= LANES else garden(size, way, level >= NEIGHBOURS, rng)
            cells = [(r, c) for r in range(size[0]) for c in range(size[1])]
            walls = [int(cell not in free) for cell in cells]
            if str(walls) in seen:
                continue
            seen.add(str(walls))
            made += 1
            rows.append({"mapDateId": len(rows) + 1, "row": size[0], "rank": size[1], "itemShows": listed(walls),
                         "startOrEnd": listed(START if c == start else HOUSE if c == house else 0 for c in cells)})
    file = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "tables", "Game37MapDataConfig.json")
    with open(file, "w") as out:
        out.write("[\n" + ",\n".join(json.dumps(row) for row in rows) + "\n]\n")


if __name__ == "__main__":
    main()
