#pragma once
#include "stage/Object.h"

namespace protocol {
class GameStatus;
class Msg_S2C;
class RequestGameLevelRecord_S2C;
}

// The stars of free play on this device, level by level, so that they can be seen and won without a network. What was
// won here goes to the server, and the server's stars come back.
class OutLineGameManager : public Component {
public:
    FIELDS(outLineGameModels)
    METHODS(Instance, ConfirmModel, SetLocalGameModel, SetTold, AskLevels, KeepLevels, HasNews, Save, GetLineGameModel,
        getLvStatus, refreshHistoryMaxLevel, GetGameStatus, UploadingGameModel, RequestGameModel, SetGameStute,
        Synchronization)
    STATE(isAsking, modelId, winsSinceUpload)

    struct OutLineGameModel {
        FIELDS(gameId, oneStarLevels, twoStarLevels, threeStarLevels, needUpdGameLevel, historyMaxLevel, isNeedRequest,
            enableMaxLevel, lastGameLevel)
        int gameId = 0;
        std::vector<int> oneStarLevels, twoStarLevels, threeStarLevels;
        std::vector<int> needUpdGameLevel; // won here, not told yet
        int historyMaxLevel = 0;
        bool isNeedRequest = false;
        int enableMaxLevel = 0; // the server's word: so many are open. 0: It was never asked.
        int lastGameLevel = 0;  // and this one is offered
    };
    using Model = OutLineGameModel;

    static Ref<OutLineGameManager> Instance();

    void Created() override;
    void ConfirmModel(); // takes the current user's
    void SetLocalGameModel(int gameId, int gameLv, int starNum);
    void SetTold(int gameId, int gameLv, int starNum);                   // The server has counted so many.
    void AskLevels(int gameId);                                          // which are open now: for journeys
    void KeepLevels(const protocol::RequestGameLevelRecord_S2C& record); // what the server says of them
    bool HasNews() const;                                                // for the server
    void Save();
    Model* GetLineGameModel(int gameId);
    int GetStar(int gameLevel, int gameId);
    static bool getLvStatus(int gameLevel, const Model& model); // it waits for the server
    static void refreshHistoryMaxLevel(Model& model);
    static protocol::GameStatus GetGameStatus(const Model& model);

    void UploadingGameModel();
    void RequestGameModel(bool commonResult);
    void SetGameStute(const protocol::GameStatus& status);

    std::vector<Model> outLineGameModels;

    void Synchronization(const protocol::Msg_S2C& msg);
    bool isAsking = false; // Until it has heard the stars itself, an answer to others may be older than what was won.

private:
    std::string modelId; // names the user's stars in the preferences
    struct Win {
        FIELDS(game, level, star)
        int game, level, star;
    };
    std::vector<Win> winsSinceUpload;
};
