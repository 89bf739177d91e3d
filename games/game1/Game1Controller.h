#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Script.h"

// Every tile of a board has a twin but one. Which ones there are, without a picture of them.
enum class Game1ItemRotateType { None, Clockwise, Counterclockwise };
CHOICES(Game1ItemRotateType, None, Clockwise, Counterclockwise)

struct Game1ItemModel { // one look
    FIELDS(ColorIndex, TextureIndex, RotateType, Count, IsAnswer, HasRotatedSiblings)
    int ColorIndex = 0, TextureIndex = 0;
    Game1ItemRotateType RotateType = Game1ItemRotateType::None;
    int Count = 0; // how many tiles have it
    bool IsAnswer = false;
    bool HasRotatedSiblings = false; // The same turns, or stands still, elsewhere on the board.
};

enum Game1Difference { ByColor, ByTexture, ByClockwise, ByCounterclockwise }; // what the single tile has for itself

struct Game1Round {
    FIELDS(roundId, targetNumber, colorCount, textureCount, itemCount, clockwiseItemCount, counterclockwiseItemCount,
        differentType, isRefresh)
    int roundId = 0, targetNumber = 0;
    int colorCount = 0, textureCount = 0, itemCount = 0;
    int clockwiseItemCount = 0, counterclockwiseItemCount = 0; // twins that turn; a single one would be a second answer
    std::vector<int> differentType { ByColor };                // one of them for each board
    ExactlyOne isRefresh;                                      // A mistake brings a new board.
    int Target() const { return targetNumber; }
};

class Game1Controller {
public:
    FIELDS(colors, textures)
    METHODS(GetSubRoundItemModels)
    int colors = 0, textures = 0; // how many there are to choose from

    // The looks of a new board; none when its round asks for what cannot be.
    std::vector<Game1ItemModel> GetSubRoundItemModels(const Game1Round& round) const;

private:
    std::vector<Game1ItemModel> Attempt(
        const Game1Round& round, int difference, int clockwise, int counterclockwise, int mostLooks) const;
};
