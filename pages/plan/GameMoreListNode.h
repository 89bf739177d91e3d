#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include <map>

class MoreListDay;
class MoreListGame;
class TaskRoad;
namespace protocol {
class Msg_S2C;
class Task;
class TaskItem;
enum TrainingCampEnum : int;
}

// A training camp: each of its days has four games of one ability, and a report that ends it.
class GameMoreListNode : public Node {
public:
    FIELDS(taskDayPrb, bgs, road, moreListGames, reportGo, dayParent, m_LoadingMask, campName, names, nowDay, seletDay)
    METHODS(OpenNode, RequestTask, ShownGames, Result, InitDay, InitTask, ReadReport)
    STATE(seletDayItem, trainingCampEnum, tasks, taskDays, reportedDay, lastDay)

    static void OpenNode(protocol::TrainingCampEnum camp);

    void Init() override;
    void RequestData() override;
    void RequestTask(int dayNum);

    std::vector<protocol::TaskItem> ShownGames() const;
    int nowDay = 0, seletDay = 0; // today, 0 until it is known; the one that is shown
    Ref<MoreListDay> seletDayItem;
    protocol::TrainingCampEnum trainingCampEnum;

    GameMoreListNode();
    ~GameMoreListNode() override;

private:
    void Ask(int day, std::function<void()> lost = nullptr);
    void Result(const protocol::Msg_S2C& answer);
    void InitDay();
    void InitTask(const protocol::Task& task, int day);
    void ReadReport();

    Ref<Object> taskDayPrb, reportGo, dayParent, m_LoadingMask;
    std::vector<Ref<Object>> bgs; // by camp
    Ref<TaskRoad> road;
    std::vector<Ref<MoreListGame>> moreListGames;
    Ref<Label> campName;
    std::vector<std::string> names; // by camp

    std::map<int, protocol::Task> tasks;
    std::vector<Ref<MoreListDay>> taskDays;
    int reportedDay = 0; // whose report has opened by itself
    int lastDay = 0;     // No further one is open today.
};
