#include "pages/reports/ValueGuidanceNode.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/CommonConfigManager.h"
#include "framework/DisplayTexts.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/charts/LineChart.h"
#include "utils/Linq.h"
#include "utils/Preferences.h"
#include "widgets/Tab.h"
#include "widgets/UiEventListener.h"

COMPONENT(ValueGuidanceNode, Node)
COMPONENT(TrainedPart, Component)

namespace {
struct AgeTips {
    FIELDS(age, languageId)
    int age = 0;
    std::vector<std::string> languageId;
};
const Table tips { "ValueTips", ColumnsOf<AgeTips>() };
}

bool ValueGuidanceNode::OpenWhenDue(std::function<void()> then)
{
    HOTFIX_STATIC(then);
    const std::string key = UserInfoModel::ValueGuidanceKey(); // The app may have been closed since the sign-in.
    bool& isDue = UserInfoModel::Instance().simple.springBox;
    if (!isDue && !Preferences::Has(key))
        return false;
    const Ref<ValueGuidanceNode> node = NodeManager::OpenFloatNode<ValueGuidanceNode>();
    if (!node)
        return false;
    Preferences::Delete(key);
    isDue = false;
    node->afterClose = std::move(then);
    return true;
}

void ValueGuidanceNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(openTaskBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Close(true); });
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->onChange.Set(this, [this, i](bool isSet) {
            if (isSet)
                Choose(protocol::Ability(10 * (int(i) + 1)));
        });
    UserInfoModel& user = UserInfoModel::Instance();
    RefreshOrInitSimpleInfo(user.simple);
    user.userSimpleInfoChange.Add<&ValueGuidanceNode::RefreshOrInitSimpleInfo>(this);
}

void ValueGuidanceNode::RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info)
{
    HOTFIX(info);
    nickName->SetText(RuntimeTool::ReduceNickNameToLength(info.nick, 13));
    RuntimeTool::LoadHeadbyHeadIdOrUrl([face = headImage](Sprite picture) {
        if (face)
            face->SetSprite(std::move(picture));
    });
}

void ValueGuidanceNode::RequestData()
{
    HOTFIX();
    chosen = protocol::ABILITY_FOCUS;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_TRAINING_ABILITY_C2S);
    msg.mutable_requestusertrainingability()->set_ability(chosen);
    msg.mutable_requestusertrainingability()->set_num(requestNum);
    MessageProcessor::Await(this, msg, nullptr, nullptr, { .how = Asking::UntilAnswered });
}

// Whoever has asked
template <void (ValueGuidanceNode::*hear)(const protocol::Msg_S2C&)> static void Tell(const protocol::Msg_S2C& answer)
{
    if (const Ref<ValueGuidanceNode> node = NodeManager::GetNode<ValueGuidanceNode>())
        (node.Get()->*hear)(answer);
}
static const MessageProcessor::Arrival all { protocol::REQUEST_USER_TRAINING_ABILITY_S2C,
    Tell<&ValueGuidanceNode::RequestUserTrainingAbilityS2C> },
    line { protocol::REQUEST_USER_TRAINING_ABILITY_CHART_S2C, Tell<&ValueGuidanceNode::RequestUserTraninChartS2C> };

void ValueGuidanceNode::RequestUserTrainingAbilityS2C(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    const protocol::RequestUserTrainingAbility_S2C& all = answer.requestusertrainingability();
    loading->SetActive(false);
    SetTips(all.groupmark());
    SetTaskBtnTxt(all.button());
    InitAbilitys({ all.arrays().begin(), all.arrays().end() });
    Keep(all.chat());
}

void ValueGuidanceNode::InitAbilitys(const std::vector<int>& ids)
{
    HOTFIX(ids);
    const SingleGameManager& games = SingleGameManager::Instance();
    UIUtils::DestroyChildren(abilityParent);
    for (const int id : ids) {
        const Ref<TrainedPart> part = abilityItemTemplate->object->Copy(abilityParent)->Find<TrainedPart>();
        part->object->SetActive(true);
        part->icon->SetSprite(games.GetGameTrainOptionImg(std::to_string(id)));
        part->name->SetText(games.GetGameTrainOptionName(std::to_string(id)));
    }
}

// ---- The lines ----

void ValueGuidanceNode::Choose(protocol::Ability ability)
{
    HOTFIX(ability);
    chosen = ability;
    if (const auto line = known.find(ability); line != known.end())
        return BrokenLineData(line->second);
    brokenLineDiagram->object->SetActive(false); // It would seem to be this one's.
    empty->SetActive(false);
    lineLoading->SetActive(true);
    SendMessageRequestUserTraining(ability, requestNum);
}

void ValueGuidanceNode::SendMessageRequestUserTraining(protocol::Ability ability, int count)
{
    HOTFIX(ability, count);
    if (!protocol::Ability_IsValid(ability))
        throw std::invalid_argument("there is no such ability");
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_TRAINING_ABILITY_CHART_C2S);
    msg.mutable_requestusertrainingabilitychart()->set_ability(ability);
    msg.mutable_requestusertrainingabilitychart()->set_num(count);
    MessageProcessor::Await(this, msg, nullptr, nullptr, { .how = Asking::UntilAnswered });
}

void ValueGuidanceNode::RequestUserTraninChartS2C(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    Keep(answer.requestusertrainingabilitychart().chat());
}

void ValueGuidanceNode::Keep(const protocol::TrainingAbilityChat& chat)
{
    std::vector<float>& values = known[chat.ability()];
    values.assign(chat.value().begin(), chat.value().end());
    if (const size_t points = size_t(std::max(requestNum, 2)); values.size() < points)
        values.insert(values.begin(), points - values.size(), 0);
    if (chat.ability() == chosen) // It may come when the next tab is open.
        BrokenLineData(values);
}

void ValueGuidanceNode::BrokenLineData(const std::vector<float>& values)
{
    HOTFIX(values);
    // Without some days of play there is no line yet.
    const bool isWhole = values.size() > 1 && std::ranges::min(values) > 0;
    lineLoading->SetActive(false);
    brokenLineDiagram->object->SetActive(isWhole);
    empty->SetActive(!isWhole);
    if (!isWhole)
        return;
    brokenLineDiagram->values = brokenLineDiagram->lineRateList = values;
    brokenLineDiagram->CreateBottomLine();
    brokenLineDiagram->CreateSelectLine();
}

// ---- Words ----

void ValueGuidanceNode::SetTips(const std::string& groupMark)
{
    HOTFIX(groupMark);
    if (Preferences::GetText("ValueGuidance") == groupMark)
        tipsTxt->SetText("@" + Preferences::GetText("ValueTips"));
    else
        GetAgeText(GetAge(), groupMark);
}

int ValueGuidanceNode::GetAge() const
{
    HOTFIX();
    return UserInfoModel::Instance().Age();
}

void ValueGuidanceNode::GetAgeText(int age, const std::string& groupMark)
{
    HOTFIX(age, groupMark);
    const Json* table = CommonConfigManager::GetCacheData("ValueTips");
    for (const AgeTips& row : table ? RowsOf<AgeTips>(*table) : std::vector<AgeTips>())
        if (row.age == age && !row.languageId.empty()) {
            Preferences::SetText("ValueGuidance", groupMark);
            Preferences::SetText("ValueTips", Linq::Random(row.languageId));
            tipsTxt->SetText("@" + Preferences::GetText("ValueTips"));
        }
}

void ValueGuidanceNode::SetTaskBtnTxt(protocol::ValueButton kind)
{
    HOTFIX(kind);
    constexpr const char* words[] = { "@30000300647", "@30000300645", "@30000300646" };
    if (kind >= 0 && kind < int(std::size(words)))
        TaskBtnTxt->SetText(words[kind]);
}
