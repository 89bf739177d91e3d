#include "framework/EntryField.h"
#include "framework/DisplayTexts.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"

COMPONENT(EntryField, Component)

void EntryField::Created()
{
    UIUtils::OnClick(clear, [this] { input->SetText(""); });
    const auto showClear = [this] { clear->SetActive(!input->Text().empty()); };
    showClear(); // It may open with something written in it.
    input->onChange.Add(this, showClear);
    if (input->entry != Entry::Password)
        return;
    eye->object->SetActive(true);
    eye->onChange.Add<&EntryField::Look>(this);
    input->onEnd.Add(this, [this] { JudgeIsNull(input->Text()); });
}

void EntryField::JudgeIsNull(const std::string& password)
{
    HOTFIX_STATIC(password);
    if (RuntimeTool::InputPassOnEndEdit(password))
        TipManager::OpenTip(TipType::SimpleTip, "30012000340");
}

void EntryField::Look(bool isSeen)
{
    seen->SetActive(isSeen);
    hidden->SetActive(!isSeen);
    input->entry = isSeen ? Entry::Text : Entry::Password;
    input->Changed();
    input->Focus();
}
