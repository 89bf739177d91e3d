#pragma once
#include "framework/Node.h"
#include "stage/Control.h"
#include "stage/InputField.h"

// Asks for some words to be written before an account is deleted.
class LogOutCommitPanel : public Component {
public:
    FIELDS(btnMaskClose, btnCancel, btnOk, inputField, desText)
    METHODS(Init, Open, Close, LogOut, CheckRight)
    void Init();
    void Open();
    void Close();

private:
    void CheckRight(const std::string& typed);
    void LogOut();

    Ref<Object> btnMaskClose, btnCancel;
    Ref<Button> btnOk;
    Ref<InputField> inputField;
    Ref<Label> desText; // these words
};

// Deletes the account for good.
class LogOutNode : public Node {
public:
    FIELDS(btnLogOut, panel, desText)
    void Init() override;
    void Open() override;
    void PhysicClose() override;

private:
    Ref<Object> btnLogOut;
    Ref<LogOutCommitPanel> panel;
    Ref<Label> desText;
};
