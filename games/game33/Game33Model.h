#pragma once
#include "games/game33/Game33Painting.h"

// All pictures as this child has left them.
class Game33Model {
public:
    FIELDS(fresh, models)
    Game33Model() = default;
    explicit Game33Model(const Json& table);

    int Count() const { return int(models.size()); }
    const Game33ItemModel& AsLeft(int index) const { return models.at(index); }
    const Game33ItemModel& AtFirst(int index) const { return fresh.at(index); }
    bool IsPainted(int index) const { return AsLeft(index).itemType != AtFirst(index).itemType; }
    int LastIndex() const; // what the child worked on last

    void SetLastIndex(int index) const;
    void Save(int index, const Game33ItemModel& picture); // with its drawing, which lists show

private:
    void Store() const;
    void KeepDrawing(int index) const;

    std::vector<Game33ItemModel> fresh, models;
};
