#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "widgets/DataContral.h"
#include "widgets/RadioButton.h"
#include "widgets/ScrollRectChildCenter.h"

// On which days of the week, and at what time, the parents want to be reminded of the training
class TrainingRemaindNode : public Node {
public:
    FIELDS(confirmBnt, OptionNode, hourContral, mimuteContral, hourCenter, munitumCenter, radioBtn, daysNote, silent)
    METHODS(OnConfirm, ChangeTrainingRemainder, OpenOrClose, RefulshTime, ReflushOption, ItemChanged, Time,
        BindMsgEvent, SearchFlagDay, InitRadioBtnStatus, GetToggleCount)
    STATE(OptionArray, _hour, _mimute)

    void Init() override;
    void Open() override;
    void BindMsgEvent(); // for modules: its buttons are bound
    void OnConfirm();
    void ChangeTrainingRemainder(); // The server has accepted it.

private:
    void InitRadioBtnStatus();
    void GetToggleCount(); // finds the days
    void OpenOrClose(bool isTrue);
    void RefulshTime();
    void ReflushOption();
    static bool SearchFlagDay(int day); // whether the child is reminded then
    void ItemChanged(Ref<Object> entry, float away);
    std::string Time() const;

    Ref<Object> confirmBnt, OptionNode;
    Ref<Object> silent; // says that nothing rings here
    Ref<DataContral> hourContral, mimuteContral;
    Ref<ScrollRectChildCenter> hourCenter, munitumCenter;
    Ref<RadioButton> radioBtn;
    Ref<Label> daysNote;
    std::vector<Ref<RadioButton>> OptionArray; // named after the number of their day, from Monday
    std::string _hour, _mimute;                // as they were stored
};
