#pragma once
#include "framework/Node.h"
#include "games/framework/GameConfig.h"

class LibertyPnl;
class TaskTeachingPnl;
namespace protocol {
class ReportGameSettle_S2C;
}

// The end of a game: shows at once how it went, and tells the server. The coins follow with its answer.
class GameSettleNode : public Node {
public:
    FIELDS(PanelParent)
    METHODS(LoadPanelTemplate, CreatSetle, CreateLibertyPnl, CreateTaskTeachingPnl, RequestSettle, OpenSettelPnl)
    STATE(IsCrash, libertyPnl, taskTeachingPnl)

    void Init() override;
    void Open() override;
    void IntoOutLine() override; // The child sees how it went, whatever the network does.
    void PhysicClose() override;
    void Close(bool isActiveClose = true) override; // asked for: the game is left

    Ref<Object> LoadPanelTemplate(std::string_view panelName);

    bool IsCrash = false; // The network was lost during a game of a task.

private:
    void CreatSetle();
    void CreateLibertyPnl();
    void CreateTaskTeachingPnl();
    void RequestSettle(std::function<void(const protocol::ReportGameSettle_S2C&)> action);
    void OpenSettelPnl(const protocol::ReportGameSettle_S2C& answer);

    Ref<Object> PanelParent;
    Ref<LibertyPnl> libertyPnl;
    Ref<TaskTeachingPnl> taskTeachingPnl;
};
