#include "pages/plan/TrainingRemaindNode.h"
#include "account/UserInfoModel.h"
#include "framework/Native.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "widgets/UiEventListener.h"

COMPONENT(TrainingRemaindNode, Node)

void TrainingRemaindNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(confirmBnt, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { OnConfirm(); });
    GetToggleCount();
    radioBtn->onValueChanged.Add<&TrainingRemaindNode::OpenOrClose>(this);
    for (const Ref<ScrollRectChildCenter>& wheel : { hourCenter, munitumCenter })
        wheel->onItemChanged.Add<&TrainingRemaindNode::ItemChanged>(this);
    if (silent)
        silent->SetActive(!Native::CallBool("Tool", "hasReminder"));
    hourContral->InstantiateData(24, 23);
    // Fives are quickly found; but another version may have kept a time between them.
    const std::string& time = UserInfoModel::Instance().trainingReminderTime;
    if (time.empty() || time.ends_with('0') || time.ends_with('5'))
        mimuteContral->InstantiateData(12, 55, 5);
    else
        mimuteContral->InstantiateData(60, 59);
    BindMsgEvent();
}

void TrainingRemaindNode::BindMsgEvent() { HOTFIX(); }

void TrainingRemaindNode::Open()
{
    HOTFIX();
    Node::Open();
    Layout::Now(object);
    RefulshTime();
    ReflushOption();
    InitRadioBtnStatus();
}

void TrainingRemaindNode::GetToggleCount()
{
    HOTFIX();
    OptionArray = OptionNode->FindAllBelow<RadioButton>(Object::WithHidden);
}

void TrainingRemaindNode::InitRadioBtnStatus()
{
    HOTFIX();
    radioBtn->SetValue(UserInfoModel::Instance().isReminder);
}

void TrainingRemaindNode::RefulshTime()
{
    HOTFIX();
    const std::string& time = UserInfoModel::Instance().trainingReminderTime;
    const size_t colon = time.find(':');
    if (time.empty())
        return WriteLog(LogKind::Warning, "本地训练时间为空！");
    if (colon == time.npos)
        return;
    _hour = time.substr(0, colon);
    _mimute = time.substr(colon + 1);
    if (hourContral->conentRect->Child(_hour))
        hourCenter->SetCenter(_hour);
    if (mimuteContral->conentRect->Child(_mimute))
        munitumCenter->SetCenter(_mimute);
}

void TrainingRemaindNode::ReflushOption()
{
    HOTFIX();
    for (const Ref<RadioButton>& option : OptionArray)
        option->SetValue(SearchFlagDay(std::atoi(option->object->name.c_str())));
}

bool TrainingRemaindNode::SearchFlagDay(int day)
{
    HOTFIX_STATIC(day);
    return std::ranges::count(UserInfoModel::Instance().trainingReminder, day) > 0;
}

void TrainingRemaindNode::OpenOrClose(bool isTrue)
{
    HOTFIX(isTrue);
    daysNote->SetText(isTrue ? "可以选几天" : "打开提醒后再选");
    const bool isEveryDay = isTrue && std::ranges::none_of(OptionArray, &RadioButton::IsTrue);
    for (const Ref<RadioButton>& option : OptionArray) {
        option->object->Child("Cover")->SetActive(!isTrue); // It takes the taps.
        if (isEveryDay)
            option->SetValue(true);
    }
}

void TrainingRemaindNode::ItemChanged(Ref<Object> entry, float away)
{
    HOTFIX(entry, away);
    entry->Find<Group>()->SetOpacity(std::max(1 - away, 0.3f));
    entry->SetScale(std::max(1 - away, 0.7f));
}

std::string TrainingRemaindNode::Time() const
{
    HOTFIX();
    const Ref<Object> hour = hourCenter->currentCenter, minute = munitumCenter->currentCenter;
    return hour && minute ? hour->name + ":" + minute->name : _hour + ":" + _mimute;
}

void TrainingRemaindNode::OnConfirm()
{
    HOTFIX();
    UserInfoModel& user = UserInfoModel::Instance();
    user.trainingReminder.clear();
    for (const Ref<RadioButton>& option : OptionArray)
        if (radioBtn->IsTrue() && option->IsTrue())
            user.trainingReminder.push_back(std::atoi(option->object->name.c_str()));
    user.isReminder = !user.trainingReminder.empty();
    user.trainingReminderTime = Time();

    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_RESET_TRAINING_REMINDER_C2S);
    protocol::ReportResetTrainingReminder_C2S& report = *msg.mutable_reportresettrainingreminder();
    report.mutable_days()->Assign(user.trainingReminder.begin(), user.trainingReminder.end());
    report.set_time(user.trainingReminderTime);
    report.set_isreminder(user.isReminder);
    MessageProcessor::Await(this, msg, nullptr);
}

void TrainingRemaindNode::ChangeTrainingRemainder()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, UserInfoModel::Instance().isReminder ? "80000800063" : "80000800064");
    Close(true);
}

static const MessageProcessor::Result accepted { protocol::REPORT_RESET_TRAINING_REMINDER_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<TrainingRemaindNode> node = NodeManager::GetNode<TrainingRemaindNode>();
        if (result.success())
            UserInfoModel::Instance().SetReminderOnPhone();
        if (node && result.success())
            node->ChangeTrainingRemainder();
    } };
