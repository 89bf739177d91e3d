#!/usr/bin/env python3
"""The figures of game 5, and how they are cut into pieces: writes tables/Game5MapDateConfig.json.

Cut at random, small pieces fit where big ones belong, and whoever drops pieces wherever they fit gets stuck. So each
cut is also played like that, and the kindest one is kept.
"""
import itertools
import json
import os
import random

COLORS = {"R": "#FF7268", "O": "#FF9E4F", "Y": "#FFD045", "G": "#6CDB88", "B": "#62B8F4", "P": "#F79BC8", "V": "#A98BEA",
          "T": "#DCA36A", "M": "#9C5B3C",
          "W": "#FFFFFF", "K": "#7A6A92"}

# Name, how many pieces, and its rows; small letters below them fix the pieces by hand.
FIGURES = [
    ("爱心", 2, "R..R RRRR RRRR .RR.", "a..b aabb aabb .ab."),
    ("西瓜", 3, "RRR WWW GGG", "abc abc abc"),
    ("汉堡", 4, "TTTT GGGG MMMM TTTT", "abcd abcd abcd abcd"),
    ("小船", 3, "..R. .RR. BBBB .BB."),
    ("皇冠", 3, "Y..Y YYYY YRBY YYYY"),
    ("蘑菇", 3, ".RR. RRRR .WW. .WW."),
    ("小树", 4, ".GGG. GGGRG GRGGG .GGR. ..T.."),
    ("苹果", 4, "..TG. .RRR. RRRRR RRRRR .RRR."),
    ("火箭", 5, "..R.. .WWW. .WBW. RWWWR R.Y.R"),
    ("雨伞", 5, "..P.. .PYP. PPYPP ..T.. .TT.."),
    ("花朵", 6, ".PPP. PPYPP .PPP. ..G.. GGGGG"),
    ("茶杯", 6, "WWWW.. BBBBBB BBBB.B BBBB.B BBBBBB BBBB.."),
    ("甜甜圈", 6, ".PPPP. PPYPPP PB..PP PP..YP PPBPPP .PPPP."),
    ("机器人", 7, "..YY.. BBBBBB B.BB.B BBBBBB BRRRRB .BBBB."),
    ("城堡", 8, "R.....R Y..R..Y YY.Y.YY YYYYYYY YBYYYBY YYYTYYY YYYTYYY"),
    ("汽车", 8, "..TT... .RRRRR. .RBRBR. RRRRRRR RRRRRRY RRRRRRR .K...K."),
    ("恐龙", 8, "....GGG ....GKG ....GGG G..GGG. GGGGGG. .GGYGG. .GG.GG."),
    ("小猫", 8, "O.....O OO...OO OOOOOOO OKOOOKO OOOPOOO .OOOOO. ..OOO.."),
    ("蝴蝶", 8, "VV...VV VYV.VYV VVVKVVV .VVKVV. .PPKPP. PYPKPYP PP...PP"),
    ("猫头鹰", 8, "T.....T TTTTTTT TWWTWWT TWKTKWT TTTYTTT TTTTTTT .TT.TT."),
]
TWO_COLOURS = (7, 8)  # On these levels pieces have them,
ALIKE = 18  # and from this one on they look nearly alike.
LONGEST = 3  # The longer a piece, the smaller all of them lie in the tray.


def neighbours(cell):
    r, c = cell
    return ((r - 1, c), (r + 1, c), (r, c - 1), (r, c + 1))


def is_short(piece, longest):
    return max(max(cell) for cell in shape(piece)) < longest


def cut(cells, count, longest, rng):
    """Connected pieces of two to six cells, grown from as many seeds; None when some do not work out."""
    pieces = [[seed] for seed in rng.sample(sorted(cells), count)]
    free = cells - {piece[0] for piece in pieces}
    while free:
        able = [(len(p) + 2 * rng.random(), p, [n for cell in p for n in neighbours(cell) if n in free and is_short(p + [n], longest)]) for p in pieces if len(p) < 6]
        able = [one for one in able if one[2]]
        if not able:
            return None
        _, piece, edge = min(able, key=lambda one: one[0])
        piece.append(rng.choice(edge))
        free.remove(piece[-1])
    return pieces if all(len(p) > 1 for p in pieces) else None


def shape(piece):
    top, left = min(r for r, _ in piece), min(c for _, c in piece)
    return frozenset((r - top, c - left) for r, c in piece)


def stuck(cells, pieces, rng, games):
    """How often a child gets stuck that drops pieces wherever they fit. A set of cells is a number with a bit for each."""
    size = 1 + max(max(cell) for cell in cells)
    full = sum(1 << r * size + c for r, c in cells)
    places = []
    for one in map(shape, pieces):
        inside = [(r, c) for r in range(size) for c in range(size) if all((r + y, c + x) in cells for y, x in one)]
        places.append([sum(1 << (r + y) * size + c + x for y, x in one) for r, c in inside])
    lost = 0
    for _ in range(games):
        free = full
        for one in rng.sample(places, len(places)):
            fitting = [place for place in one if place & free == place]
            if not fitting:
                lost += 1
                break
            free ^= rng.choice(fitting)
    return lost / games


def cost(level, paint, pieces, lost):
    colours = sum(len({paint[cell] for cell in p}) > 1 for p in pieces) / len(pieces)
    kinds = len({shape(p) for p in pieces})
    boxes = len({(max(r for r, _ in shape(p)), max(c for _, c in shape(p))) for p in pieces}) / len(pieces)
    same = len(pieces) - kinds  # Two that are the same are one riddle less.
    return lost + (boxes + same if level >= ALIKE else -0.3 * colours if level in TWO_COLOURS else 0)


def best(level, cells, paint, count, rng):
    for longest in range(LONGEST, max(max(cell) for cell in cells) + 2):
        tries = (cut(cells, count, longest, rng) for _ in range(8000))
        cuts = list(itertools.islice(filter(None, tries), 500))
        if len(cuts) > 20:
            break
    rough = sorted(cuts, key=lambda one: cost(level, paint, one, stuck(cells, one, rng, 12)))
    return min(rough[:20], key=lambda one: cost(level, paint, one, stuck(cells, one, rng, 200)))


def main():
    table = []
    for level, (name, count, rows, *fixed) in enumerate(FIGURES, 1):
        rng, rows = random.Random(level), rows.split()
        paint = {(r, c): p for r, row in enumerate(rows) for c, p in enumerate(row) if p != "."}
        if fixed:
            by = fixed[0].split()
            pieces = [[cell for cell in paint if by[cell[0]][cell[1]] == letter] for letter in "abcd"[:count]]
        else:
            pieces = best(level, set(paint), paint, count, rng)
        group = {cell: k for k, piece in enumerate(pieces, 1) for cell in piece}
        print(level, name, "gets stuck %d of 100 times" % (100 * stuck(set(paint), pieces, rng, 1000)))
        for r, row in enumerate(rows):
            print("   ", "".join("%s" % (group.get((r, c)) or ".") for c in range(len(row))), row)
        table.append({"PassID": level, "AnswerName": name, "Dim": "%d,%d" % (len(rows), len(rows[0])), "GridList": [
            {"GroupID": group.get((r, c), 0), "Dim": "%d,%d" % (r, c), "Active": str(int((r, c) in group)),
             "Color": ",".join("%.3g" % (int(COLORS.get(p, "#000000")[k:k + 2], 16) / 255) for k in (1, 3, 5)) + ",1"}
            for r, row in enumerate(rows) for c, p in enumerate(row)]})
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "tables", "Game5MapDateConfig.json"), "w") as out:
        out.write("[\n" + ",\n".join(json.dumps(row, ensure_ascii=False) for row in table) + "\n]\n")


if __name__ == "__main__":
    main()
