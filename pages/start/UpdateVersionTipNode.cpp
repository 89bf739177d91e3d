#include "pages/start/UpdateVersionTipNode.h"
#include "framework/NodeManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/start/StartPage.h"
#include "stage/Scene.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "widgets/Paragraphs.h"

COMPONENT(UpdateVersionTipNode, Node)

static void GoOn()
{
    if (StartPage::Instance)
        StartPage::Instance->CheckNewVersion();
}

void UpdateVersionTipNode::OpenNode(const protocol::RequestAppInfo_S2C& info, bool isOpen)
{
    HOTFIX_STATIC(info, isOpen);
    const std::string &version = info.version(), own = MiscUtils::GetVersionName();
    const bool isNewest = version == own || (version == "2.6.0" && own == "2.7.0")
        || MiscUtils::CheckVersion(version, MiscUtils::GetBigVersionName()) < 0;
    if (isOpen && isNewest) {
        if (NodeManager::GetNode("ParentsControlNode"))
            TipManager::OpenTip(TipType::SimpleTip, "30013000210");
        return;
    }
    if (!isOpen && Preferences::GetText(lastUpdateTipKey) == version)
        return GoOn();
    if (const Ref<UpdateVersionTipNode> node = NodeManager::OpenFloatNode<UpdateVersionTipNode>())
        node->InitData(info);
    else if (!isOpen)
        GoOn();
}

void UpdateVersionTipNode::InitData(const protocol::RequestAppInfo_S2C& info)
{
    HOTFIX(info);
    version = info.version();
    size = info.size();
    Preferences::SetText(lastUpdateTipKey, version);
    updateTitleTxt->SetText("v" + version + "版本更新");
    SetParagraphs(updateContentTxt, info.updateinfo(), "\n");
}

void UpdateVersionTipNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(btnUpdate, [this] {
        if (!NativeMarketTools::OpenMarket())
            return Close(true);
        Scene::onFocus.Add(this, [this](bool isBack) { // without the update, or the app would have ended
            if (isBack)
                Close(true);
        });
    });
}

void UpdateVersionTipNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    if (IsClosing())
        return;
    Node::Close(isActiveClose);
    if (isActiveClose)
        GoOn();
}

void UpdateVersionTipNode::IntoOutLine()
{
    HOTFIX();
    Open();
}
