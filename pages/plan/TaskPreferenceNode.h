#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Toggle.h"

namespace protocol {
class Msg_S2C;
}

// Which kind of daily training the parents want: four options for each age, under numbers of their own.
class TaskPreferenceNode : public Node {
public:
    FIELDS(headIcon, userName, userAge, toggles, submit, loading)
    METHODS(OnTaskPreferenceIDReceived, OnSubmitClick)
    STATE(_age, _jsonData)

    void Init() override;
    void Open() override;
    void OnTaskPreferenceIDReceived(const protocol::Msg_S2C& answer);
    void OnSubmitClick();

private:
    enum class Age { FourOrYounger, FiveAndSix, SevenOrOlder };
    static Age AgeOf(int64_t birthday);
    void ShowOptions();

    static constexpr int optionsOfAge = 4;
    Ref<Picture> headIcon;
    Ref<Label> userName, userAge;
    std::vector<Ref<Toggle>> toggles;
    Ref<Object> submit, loading;

    Age _age = Age::FiveAndSix;
    std::optional<Json> _jsonData; // a row for each number
};
