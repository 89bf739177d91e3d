/*
 * Lets parents change the child's name, sex, birthday and age band, and sends them to the server.
 * Open fills the fields from UserInfoModel, and ConfirmBtnClick decides whether to ask before
 * SendMessageReserUserInfo reads them again. Nothing is written to the model here: the node closes
 * only when the handler at the end gets a successful answer.
 */
#include "pages/parents/PersonalDataNode.h"
#include "account/UserInfoModel.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/parents/BirthSelectNode.h"
#include "utils/LogUtils.h"
#include <fmt/chrono.h>

COMPONENT(PersonalDataNode, Node)

void PersonalDataNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(confirmBtn, [this] { ConfirmBtnClick(); });
    UIUtils::OnClick(birthdayBtn, [this] {
        // The picker may outlast this node, so the callback holds a Ref and does nothing once the
        // node is gone. An age of 6 sets the lower band, 7 the upper one.
        BirthSelectNode::Open(birthday, [node = Ref(this)](DateTime date) {
            if (!node)
                return;
            node->SetBirthDay(date);
            // Its age band; the parents may still choose the other one.
            (RuntimeTool::GetAgeByNow(date) < 7 ? node->toggleAgeSix : node->toggleAgeTwelve)->Set(true);
        });
    });
    nickName->onEnd.Add(this, [this] { NickNameEndEdit(nickName->Text()); });
}

void PersonalDataNode::Open()
{
    HOTFIX();
    Node::Open();
    RefreshOrInitSimpleInfo(UserInfoModel::Instance().simple);
}

void PersonalDataNode::RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info)
{
    HOTFIX(info);
    nickName->SetText(info.nick);
    // Stands there while no birthday is known; SetBirthDay writes over it.
    birthdayText->SetText(MultilingualManager::GetTextDescribeFromId("30000600190"));
    if (info.birthday)
        SetBirthDay(MiscUtils::BirthdayOf(info.birthday));
    toggleMan->Set(info.sex == protocol::SEX_MALE);
    toggleWomen->Set(info.sex == protocol::SEX_FEMALE);
    toggleAgeSix->Set(info.ageType == protocol::AGE_TYPE_3_6);
    toggleAgeTwelve->Set(info.ageType == protocol::AGE_TYPE_7_10);
}

void PersonalDataNode::SetBirthDay(DateTime date)
{
    HOTFIX(date);
    // The number is what gets compared and sent, the label only shows it. Both have to change
    // together, so set a birthday through this method.
    birthday = MiscUtils::GetMillisecondsTimeStampByDateTime(date);
    birthdayText->SetText(fmt::format("{:%Y-%m-%d}", CalendarOf(date)));
}

int PersonalDataNode::AgeType() const
{
    // The lower band wins if both are set. With neither, AGE_TYPE_NORMAL is compared and sent.
    return toggleAgeSix->IsSet()   ? protocol::AGE_TYPE_3_6
        : toggleAgeTwelve->IsSet() ? protocol::AGE_TYPE_7_10
                                   : protocol::AGE_TYPE_NORMAL;
}

void PersonalDataNode::NickNameEndEdit(const std::string& name)
{
    HOTFIX(name);
    LogUtils::Log("nickName编辑结束： " + name);
    RuntimeTool::IsIllicitContent(name);
}

void PersonalDataNode::ConfirmBtnClick()
{
    HOTFIX();
    const SimpleUserInfoModel& now = UserInfoModel::Instance().simple;
    // Name and sex are sent without a question. Another birthday or age band has to be confirmed,
    // since training depends on them.
    if (birthday == now.birthday && AgeType() == now.ageType)
        return SendMessageReserUserInfo();
    TipManager::OpenTip(TipType::ChooseTip, "30000600610", 0, [node = Ref(this)] {
        if (node)
            node->SendMessageReserUserInfo();
    });
}

void PersonalDataNode::SendMessageReserUserInfo()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_RESET_USER_INFO_C2S);
    protocol::SimpleUserInfo& profile = *msg.mutable_requestresetuserinfo()->mutable_simpleinfo();
    // Begins with the profile as it is known, so that what this screen doesn't set goes back
    // unchanged.
    profile = UserInfoModel::Instance().SimpleUser();
    profile.set_nickname(nickName->Text());
    profile.set_sex(toggleMan->IsSet() ? protocol::SEX_MALE
            : toggleWomen->IsSet()     ? protocol::SEX_FEMALE
                                       : protocol::SEX_DEFAULT);
    profile.set_agetype(protocol::AgeType(AgeType()));
    profile.set_birthday(birthday);
    MessageProcessor::Await(this, msg, nullptr);
}

void PersonalDataNode::ResetUserInfoBack()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "SAVED");
    Close(true);
}

static const MessageProcessor::Result saved { protocol::REQUEST_RESET_USER_INFO_C2S,
    [](const protocol::CommonResult_S2C& result) {
        // The answer comes later, when the node may be closed already. After a refusal it stays
        // open with all that was entered.
        const Ref<PersonalDataNode> node = NodeManager::GetNode<PersonalDataNode>();
        if (node && result.success())
            node->ResetUserInfoBack();
    } };
