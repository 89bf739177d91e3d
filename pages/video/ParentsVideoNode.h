#pragma once
#include "framework/Node.h"
#include "net/protocol/messages.pb.h"
#include "stage/Film.h"
#include "stage/Label.h"
#include "stage/Slider.h"

class RestClock;

struct ParentClass { // a row of ParentClassDataConfig
    FIELDS(ID, ListName, IconName, Data, Time)
    int ID = 0;
    std::string ListName, IconName, Data; // its title's text id, its picture, its film
    int Time = 0;                         // seconds
};

// A course in the list of cards, or in the one over the player
class ParentsVideoItem : public Component {
public:
    FIELDS(icon, title, note, isPlaying)
    Ref<Picture> icon;
    Ref<Label> title, note;
    Ref<Object> isPlaying; // marks the course that plays
};

// Short courses for parents. Each goes on where it was left.
class ParentsVideoNode : public Node {
public:
    FIELDS(film, Click, controls, pause, slider, nowTime, allTime, Title, text, item, itemRoot, listItem, listItemRoot,
        singleType, listType, backBtn, nextBtn, lastBtn, videoListBtn, playPanl, listPanl, Loading, none, clockBtn,
        clock)
    METHODS(Fill, ChangeId, ClosePlayer, ReportParentCourseRecord, Fail, ShowList, Tap, SetPause, ChangeType, End)
    STATE(rows, parentCourses, cur, items, isPause, isDown, isSingle, hiding, sleeping, waiting)

    void Init() override;
    void Open() override;
    void PhysicClose() override;
    void Close(bool isActiveClose) override;
    void Update() override;

private:
    void Fill(const protocol::Msg_S2C& answer);
    const ParentClass* RowOf(int id) const;
    Ref<ParentsVideoItem> AddItem(const Ref<ParentsVideoItem>& from, Ref<Object> into, const ParentClass& row);
    void ChangeId(const protocol::ParentCourse& wanted);
    void GoBy(int way); // to the next one, or back
    void ClosePlayer();
    void ReportParentCourseRecord();
    void Fail();
    void ShowList();
    void Tap();
    void SetPause(bool value);
    void HideControls(float after); // so many seconds, unless it pauses
    void ChangeType();
    void End();

    std::vector<ParentClass> rows;
    std::vector<protocol::ParentCourse> parentCourses; // as the server has them, and as far as they were watched since
    int cur = -1;                                      // among them, the one that plays

    Ref<Film> film;
    Ref<Object> Click, controls, pause, Loading;
    Ref<Object> none; // No courses came.
    Ref<Slider> slider;
    Ref<Label> nowTime, allTime, Title, text;
    Ref<ParentsVideoItem> item, listItem;
    Ref<Object> itemRoot, listItemRoot;
    std::vector<Ref<ParentsVideoItem>> items;
    Ref<Object> singleType, listType; // the two buttons for what follows a course: the same again, or the next one
    Ref<Object> backBtn, nextBtn, lastBtn, videoListBtn, playPanl, listPanl;
    bool isPause = false, isDown = false, isSingle = false; // isDown: a finger holds the slider
    Ref<Object> clockBtn;
    Ref<RestClock> clock; // ends the player after so long
    RoutineRef hiding, sleeping, waiting;
};
