#pragma once
#include "framework/Node.h"
#include "stage/InputField.h"
#include "stage/Toggle.h"
#include "utils/Dates.h"

struct SimpleUserInfoModel;

// The child's name, sex and age. Age and birthday decide how hard its training is.
class PersonalDataNode : public Node {
public:
    FIELDS(nickName, birthdayText, birthdayBtn, toggleMan, toggleWomen, toggleAgeSix, toggleAgeTwelve, confirmBtn)
    METHODS(RefreshOrInitSimpleInfo, SetBirthDay, ResetUserInfoBack, ConfirmBtnClick, SendMessageReserUserInfo,
        NickNameEndEdit)
    STATE(birthday)

    void Init() override;
    void Open() override;
    void RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info);
    void SetBirthDay(DateTime date);
    void ResetUserInfoBack(); // The server has accepted it.

private:
    void NickNameEndEdit(const std::string& name); // tells when it has a word that is not for children
    void ConfirmBtnClick();
    void SendMessageReserUserInfo();
    int AgeType() const;

    Ref<InputField> nickName;
    Ref<Label> birthdayText;
    Ref<Object> birthdayBtn, confirmBtn;
    Ref<Toggle> toggleMan, toggleWomen, toggleAgeSix, toggleAgeTwelve;
    int64_t birthday = 0; // milliseconds since 1970; 0: not known
};
