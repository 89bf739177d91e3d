#!/usr/bin/env python3
"""The figures of game 23: writes tables/Game23MapDataConfig.json.

A figure is drawn by lines over the dots of a honeycomb. Each dot is told by its row and, behind it, by how many half
steps it lies from the left; the middle row of the small honeycomb is 10 12 14, that of the large one 20 22 24 26 28.
"""
import json
import os

SMALL, LARGE = 3, 5
FIGURES = [  # Each star is a corner, an end, or a place where lines meet: elsewhere on a line none would be missed.
    ("三角形", SMALL, "01 14 21 01"),
    ("六边形", SMALL, "01 03 14 23 21 10 01"),
    ("菱形", SMALL, "01 03 14 12 01"),
    ("长方形", SMALL, "01 03 23 21 01"),
    ("梯形", SMALL, "01 03 14 10 01"),
    ("菱形", LARGE, "04 26 44 22 04"),
    ("箭头", LARGE, "20 28, 06 28 46"),
    ("小旗", LARGE, "42 02 15 22"),
    ("风筝", LARGE, "04 13 24 15 04, 24 44"),
    ("雨伞", LARGE, "20 04 28 20, 24 44"),
    ("房子", LARGE, "22 04 26 46 42 22 26"),
    ("小鱼", LARGE, "11 31 22 11, 22 15 28 35 22"),
    ("帐篷", LARGE, "13 31 35 13, 13 17 37 35, 13 33"),
    ("钻石", LARGE, "20 02 06 28 44 20 28, 02 24 06"),
    ("小船", LARGE, "20 28 46 42 20, 22 04 26"),
    ("火箭", LARGE, "04 13 33 35 15 04, 13 15, 33 42, 35 46"),
    ("风车", LARGE, "24 02 04 24, 24 28 37 24, 24 42 31 24"),
    ("六角星", LARGE, "02 28 42 02, 06 20 46 06"),
    ("谷仓", LARGE, "20 04 28 20, 22 42 46 26, 22 46, 26 42"),
    ("剪刀", LARGE, "02 35 37 46 35, 06 33 31 42 33"),
]


def cells(dim):
    middle = dim // 2
    return {(row, 2 * column + abs(row - middle)): "%d-%d" % (row, column)
            for row in range(dim) for column in range(dim - abs(row - middle))}


def records(dim, lines):
    names, joins = cells(dim), {}
    for line in lines.split(","):
        stars = [names[int(star[0]), int(star[1])] for star in line.split()]
        for one, other in zip(stars, stars[1:]):
            joins.setdefault(one, []).append(other)
            joins.setdefault(other, []).append(one)
    figure = [{"Dim": star, "IsTarget": "1", "Connection": joined} for star, joined in joins.items()]
    return figure, figure + [{"Dim": name, "IsTarget": "0", "Connection": None} for name in names.values() if name not in joins]


def row(number, name, dim, lines):
    answer, checker = records(dim, lines)
    return {"PassName": str(number), "Name": name, "MapData": {"Dim": dim, "AnswerChecker": answer, "Checker": checker}}


if __name__ == "__main__":
    rows = [json.dumps(row(number, *figure), ensure_ascii=False) for number, figure in enumerate(FIGURES, 1)]
    target = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "tables", "Game23MapDataConfig.json")
    with open(target, "w", encoding="utf-8") as out:
        out.write("[\n" + ",\n".join(rows) + "\n]\n")
