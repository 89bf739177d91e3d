#pragma once
#include "content/Table.h"
#include "games/framework/SingleGameBase.h"

// The base of a game whose rounds are rows of a table:
//
//     struct Game7Round {
//         FIELDS(roundId, tiles)
//         int roundId = 0, tiles = 4;
//         int Target() const { return 5; } // so many right answers end the round; 0: they don't
//     };
//     class Game7Node : public GameOf<Game7Round> { …  Round().tiles  … };
//     static const Table rounds { "Game7_*PassConfig", ColumnsOf<Game7Round>(), CheckEach<Game7Round, CheckRound> };
template <class Row> class GameOf : public SingleGameBase {
public:
    void InitGameModel(int id, int level) override
    {
        HOTFIX(id, level);
        gameModel = std::make_unique<Model>(this);
    }

protected:
    const Row& Round() const { return static_cast<const Config&>(*gameModel->gameConfig.roundConfig).round; }

private:
    struct Config : GameRoundConfig {
        void Read(const Json& row) override
        {
            round = {};
            ReadRow(FieldsOf<Row>(), &round, row);
            curRoundTargetCount = round.Target();
        }
        Row round;
    };
    struct Model : GameModelBase {
        explicit Model(SingleGameBase* game)
            : GameModelBase(std::make_shared<Config>(), game)
        {
        }
        void RefreshRoundData(GameRoundConfig*) override { }
    };
};
