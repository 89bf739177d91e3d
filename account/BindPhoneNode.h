#pragma once
#include "account/PhoneBinding.h"
#include "framework/Node.h"

// Binds only a phone. Modules open it; the app's own way is the BindWQNode.
class BindPhoneNode : public Node {
public:
    FIELDS(
        binding, btnReBind, btnBindText, inputPhoneTitle, inputConten, unBindTextMark, bindTextMark, loginChooseTipPanl)
    METHODS(ReBind, BindLogicResult)

    void Init() override;
    void Open() override;
    void ReBind(); // begins anew
    void BindLogicResult();

private:
    void Ask(PhoneType type, std::string_view mark, std::string_view title, std::string_view button);

    Ref<PhoneBinding> binding;
    Ref<Object> btnReBind, inputConten, unBindTextMark, loginChooseTipPanl;
    Ref<Label> btnBindText, inputPhoneTitle, bindTextMark;
};
