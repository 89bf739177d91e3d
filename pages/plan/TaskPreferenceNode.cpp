#include "pages/plan/TaskPreferenceNode.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/DisplayTexts.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "utils/Dates.h"
#include "utils/MiscUtils.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(TaskPreferenceNode, Node)

static const Table weights { "Weight",
    { { "Id", Table::Number }, { "Content", Table::TextId }, { "Default", Table::Number } } };

void TaskPreferenceNode::Init()
{
    HOTFIX();
    Node::Init();
    _jsonData = GetJsonData("Weight");
    UiEventListener::Get(submit, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { OnSubmitClick(); });
}

static int YearsSince(int64_t birthday) { return MiscUtils::DateTimeToAge(MiscUtils::BirthdayOf(birthday)); }

TaskPreferenceNode::Age TaskPreferenceNode::AgeOf(int64_t birthday)
{
    const int years = birthday ? YearsSince(birthday) : 5;
    return years < 5 ? Age::FourOrYounger : years < 7 ? Age::FiveAndSix : Age::SevenOrOlder;
}

void TaskPreferenceNode::Open()
{
    HOTFIX();
    Node::Open();
    loading->SetActive(true);
    submit->SetActive(false);
    RuntimeTool::LoadHeadbyHeadIdOrUrl([face = headIcon](Sprite picture) {
        if (face)
            face->SetSprite(std::move(picture));
    });
    const SimpleUserInfoModel& child = UserInfoModel::Instance().simple;
    userName->SetText(RuntimeTool::ReduceNickNameToLength(child.nick, 13));
    userAge->SetText(child.birthday                   ? fmt::format("{}岁", YearsSince(child.birthday))
            : child.ageType == protocol::AGE_TYPE_3_6 ? "3-6岁"
                                                      : "7-10岁");
    for (const Ref<Toggle>& option : toggles)
        option->object->Child("Word")->Find<Label>()->SetText("");
    MessageProcessor::Hear<&TaskPreferenceNode::OnTaskPreferenceIDReceived>(
        this, protocol::REQUEST_USER_TRAINING_PREFERENCES_S2C);
    MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_USER_TRAINING_PREFERENCES_C2S), nullptr,
        nullptr, { .how = Asking::UntilAnswered });
}

void TaskPreferenceNode::OnTaskPreferenceIDReceived(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    _age = AgeOf(UserInfoModel::Instance().simple.birthday);
    const int stored = std::atoi(answer.requestusertrainingpreferences().preferencesid().c_str());
    int option = 0;
    if (stored >= 1 && stored <= optionsOfAge * 3) {
        const Age ofAge = Age((stored - 1) / optionsOfAge);
        if (ofAge == _age)
            option = (stored - 1) % optionsOfAge;
        _age = ofAge;
    }
    toggles.at(option)->Set(true);
    ShowOptions();
}

void TaskPreferenceNode::ShowOptions()
{
    for (int i = 0; i < optionsOfAge; ++i) {
        const Json* row =
            MiscUtils::MathJsonByIndex(*_jsonData, std::to_string(int(_age) * optionsOfAge + i + 1), "Id");
        const bool isAdvised = row && row->TryGetInt("Default", 0) == 1;
        toggles[i]->object->Child("Word")->Find<Label>()->SetText(
            (row ? MultilingualManager::GetTextDescribeFromId(row->TryGetString("Content", "")) : "")
            + (isAdvised ? "<size=38><color=#A85B0B>　（推荐）</color></size>" : ""));
    }
    loading->SetActive(false);
    submit->SetActive(true);
}

void TaskPreferenceNode::OnSubmitClick()
{
    HOTFIX();
    if (loading->IsActive()) // What was wished before is not known yet.
        return;
    const auto chosen = std::ranges::find_if(toggles, [](const Ref<Toggle>& one) { return one->IsSet(); });
    const int id = chosen == toggles.end() ? 0 : int(_age) * optionsOfAge + int(chosen - toggles.begin()) + 1;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_TRAINING_PREFERENCES_C2S);
    msg.mutable_requestusertrainingpreferences()->set_preferencesid(std::to_string(id));
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        OnTaskPreferenceIDReceived(answer);
        constexpr float seconds = 5;
        TipManager::OpenTip(TipType::AlertTip, "30012000662", seconds, [node = Ref(this)] {
            if (node)
                node->Close(true);
        });
    });
}

static const MessageProcessor::Result refused { protocol::REQUEST_USER_TRAINING_PREFERENCES_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (!result.success() && NodeManager::GetNode<TaskPreferenceNode>())
            TipManager::OpenTip(TipType::SimpleTip, "请求超时");
    } };
