#pragma once
#include "account/PhoneCode.h"
#include "stage/Control.h"

namespace protocol {
class Msg_C2S;
class Msg_S2C;
}

enum class PhoneType { NoBind, ReBindPhone, NewBindPhone }; // Rebinding begins with the old number.
CHOICES(PhoneType, NoBind, ReBindPhone, NewBindPhone)

// Binds a phone to the account: the code that is sent there proves that it is the family's. Before another number takes
// the place of one, that has to answer first.
class PhoneBinding : public Component {
public:
    FIELDS(phone, bindBtn, isCheckedFirst)
    METHODS(Begin, Type, BindLogicResult, Bound, onNewNumber, onKnown, SendVerCode, RequestCheckPhoneCode,
        BindChackPhoneCodeLogic, NewBind, RequestBindPhone, RequestPhoneRegisteredStatusC2S, CheckNewPhoneIsRegistLogic,
        BtnStatus)
    STATE(phoneType)
    void Created() override;
    void Begin(PhoneType wanted); // with empty fields

    PhoneType Type() const { return phoneType; }
    void BindLogicResult();     // The server has bound it.
    static std::string Bound(); // "138****1234"

    Ref<PhoneCode> phone;
    Event<> onNewNumber; // The old one has answered.
    Event<> onKnown;     // A guest has entered the number of an account.

private:
    void BtnStatus();
    void SendVerCode();
    void RequestPhoneRegisteredStatusC2S();
    void CheckNewPhoneIsRegistLogic(bool isRegistered);
    void Bind();
    void RequestCheckPhoneCode();
    void BindChackPhoneCodeLogic(const protocol::Msg_S2C& answer); // whether the code was right
    void NewBind();                                                // The old number has answered.
    void RequestBindPhone();

    Ref<Button> bindBtn;
    bool isCheckedFirst = true; // the code of a new number, before it is used
    PhoneType phoneType = PhoneType::NoBind;
};

// Of a phone or another account. Whether it was bound before the answer got lost, the server's record tells.
void SendBinding(Ref<Thing> owner, const protocol::Msg_C2S& msg);
