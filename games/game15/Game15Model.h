#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include "utils/Json.h"

struct Game15Round { // how the road of a round is mixed up
    FIELDS(RoundId, InfluenceOne, InfluenceFour, MinRoatationCount, MaxRoatationCount)
    int RoundId = 0;                                  // its place in Game15MapDataConfig, from 1 on
    int InfluenceOne = 0;                             // so many tiles turn alone,
    int InfluenceFour = 0;                            // so many take three others along, and all others one or two
    int MinRoatationCount = 0, MaxRoatationCount = 0; // quarter turns for all tiles together
    int Target() const { return 1; }
};

enum Game41ItemType { Straight, Turn };

struct Game15ItemModel { // a tile
    FIELDS(ItemType, OriginalRotate, ImageIndex, IsStart, IsEnd, NumberIndex, RotateNumber, LinkedItemList)
    METHODS(IsRecover, IsOpen)
    int ItemType = Straight; // joins top and bottom, or top and right, when it is not turned
    int OriginalRotate = 0;  // quarter turns clockwise with which the road is whole
    int ImageIndex = 0;      // among the pictures of its type
    bool IsStart = false, IsEnd = false;
    int NumberIndex = 0; // its place along the road

    int RotateNumber = 0;            // quarter turns clockwise now
    std::vector<int> LinkedItemList; // turn with it, but not it with them

    bool IsRecover() const;
    bool IsOpen(int side) const; // 0: top, and on clockwise
};

// The road of a round: its tiles, row by row, how they are mixed up, and what a tap does.
class Game15Model {
public:
    FIELDS(items, columns)
    METHODS(MixUp, Turned, Click, CheckVictory, Next, IsJoined, BindAllItemLinkedList, AssignItemsRotateNum)
    Game15Model() = default;
    // a whole road, from Game15MapDataConfig; the board has no room for further tiles
    Game15Model(const Json& row, int rows, int columns);

    void MixUp(const Game15Round& round);
    std::vector<int> Turned(int tile) const; // what a tap on this turns
    void Click(int tile);
    bool CheckVictory() const;
    int Next() const; // a tile to turn now: it lies wrong, and none that does takes it along; −1: the road is whole
    bool IsJoined() const; // One gets from the start to the end, though perhaps not over all tiles.

    std::vector<Game15ItemModel> items;

private:
    void BindAllItemLinkedList(const Game15Round& round);
    bool Moves(int tile, int other) const; // also by way of further tiles
    void AssignItemsRotateNum(int turns);
    bool IsDull(const std::vector<int>& dealt) const;
    void Rotate(int tile, int turns);
    int Neighbour(int tile, int side) const; // −1: the board ends there

    int columns = 0;
};
