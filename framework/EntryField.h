#pragma once
#include "stage/InputField.h"
#include "stage/Toggle.h"

// A line to write in, with a button that empties it. A password can be looked at, and is told when it cannot be one.
//
//     Number  use=Controls/EntryField icon=Common/Icon/icon-phone hint=手机号 entry=phone limit=11
class EntryField : public Component {
public:
    FIELDS(input, clear, eye, seen, hidden)
    METHODS(JudgeIsNull)
    void Created() override;
    static void JudgeIsNull(const std::string& password); // tells when it cannot be one

private:
    void Look(bool isSeen);

    Ref<InputField> input;
    Ref<Object> clear; // there while something is written
    Ref<Toggle> eye;   // for a password
    Ref<Object> seen, hidden;
};
