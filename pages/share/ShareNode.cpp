#include "pages/share/ShareNode.h"
#include "framework/MultilingualManager.h"
#include "framework/NativePhotosTool.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TextureTools.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OSSUtils.h"
#include "pages/home/Doors.h"
#include "stage/Image.h"

COMPONENT(ShareNode, Node)

using ShareType = ShareManager::ShareType;

[[maybe_unused]] static const auto& opened = Doors::shareLink = [](const Doors::Link& link, Doors::Door closed) {
    ShareNode::OpenSharePanelForUrl(link.component, link.title, link.url, link.text, std::move(closed));
};

[[maybe_unused]] static const auto& openedForPictures =
    Doors::shareImage = [](std::string_view component, const Pixels& picture, Doors::Door closed) {
        ShareNode::OpenSharePanelForImage(component, picture, std::move(closed));
    };

// ---- What is shared ----

static std::string Words(std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); }

Ref<ShareNode> ShareNode::Open(std::string_view component, ShareType type, std::function<void()> action)
{
    const Ref<ShareNode> node = NodeManager::OpenFloatNode<ShareNode>();
    if (!node)
        return nullptr;
    ShareManager::shareComponent = component;
    node->shareType = type;
    node->closeAction = std::move(action);
    return node;
}

void ShareNode::OpenSharePanelForUrl(std::string_view component, std::string_view title, std::string_view url,
    std::string_view content, std::function<void()> action)
{
    HOTFIX_STATIC(component, title, url, content, action);
    const Ref<ShareNode> node = Open(component, ShareType::Url, std::move(action));
    if (!node)
        return;
    node->shareTitle = Words(title);
    node->shareUrl = url;
    node->shareContent = Words(content);
}

void ShareNode::OpenSharePanelForImage(std::string_view component, Pixels picture, std::function<void()> action)
{
    if (const Ref<ShareNode> node = Open(component, ShareType::Image, std::move(action)))
        node->ShowPicture(std::move(picture));
}

void ShareNode::OpenSharePanelForImage(
    std::string_view component, Pixels picture, Pixels saved, std::function<void()> action)
{
    constexpr float room = 150; // for one more button
    const Ref<ShareNode> node = Open(component, ShareType::Image, std::move(action));
    if (!node)
        return;
    node->ShowPicture(std::move(picture));
    node->saveTexture = std::move(saved);
    node->btnSave->SetActive(true);
    node->sheet->SetAt(node->sheet->At() + Vec2 { 0, room });
    node->frame->SetAt(node->frame->At() + Vec2 { 0, room / 2 });
    node->frame->SetScale(0.89f);
}

void ShareNode::OpenSharePanelForText(
    std::string_view component, std::string_view content, std::function<void()> action)
{
    HOTFIX_STATIC(component, content, action);
    if (const Ref<ShareNode> node = Open(component, ShareType::Text, std::move(action)))
        node->shareContent = Words(content);
}

void ShareNode::OpenSharePanelForPrintScreen(std::string_view component, Pixels picture, std::string_view title,
    std::string_view content, std::function<void()> action)
{
    const Ref<ShareNode> node = Open(component, ShareType::Url, std::move(action));
    if (!node)
        return;
    node->shareTitle = Words(title);
    node->shareContent = Words(content);
    node->isStoring = true;
    OSSUtils::UploadFileToOSS(WriteJpeg(picture), UploadFileType::Share_Pic, [node](const std::string& address) {
        if (!node)
            return;
        node->isStoring = false;
        if (!address.empty())
            node->shareUrl = NetWorkConfigUtils::hosts.share + "/?id=" + address;
    });
    node->ShowPicture(std::move(picture));
}

void ShareNode::ShowPicture(Pixels picture)
{
    shared = std::move(picture);
    frame->SetActive(true);
    shareImage->SetSprite(MiscUtils::TextureToSprite(shared));
}

// ---- To whom ----

void ShareNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(btnWechat, [this] { ClickShareWechat(Scene::Friend); });
    UIUtils::OnClick(btnWechatRound, [this] { ClickShareWechat(Scene::FriendRound); });
    UIUtils::OnClick(btnQQ, [this] { ClickShareQQ(); });
    UIUtils::OnClick(btnSave, [this] { SavePhotoClick(); });
}

void ShareNode::ClickShareWechat(Scene scene)
{
    if (!ThirdPartySdkManager::IsWechatInstalled())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000350");
    if (shareType == ShareType::Url && shareUrl.empty())
        return TipManager::OpenTip(TipType::SimpleTip, isStoring ? "正在准备，请稍等" : "30012000140");
    if (shareType == ShareType::Text)
        ShareManager::WechatShareText(scene, shareContent);
    else if (shareType == ShareType::Url)
        ShareManager::WechatShareUrl(scene, shareUrl, shareTitle, shareContent);
    else
        ShareManager::WechatShareImage(scene, shared);
    Leave();
}

void ShareNode::ClickShareQQ()
{
    HOTFIX();
    if (!ThirdPartySdkManager::IsQQInstalled())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000440");
    if (shareType == ShareType::Url && shareUrl.empty())
        return TipManager::OpenTip(TipType::SimpleTip, isStoring ? "正在准备，请稍等" : "30012000140");
    if (shareType == ShareType::Url)
        ShareManager::QQShareUrl(shareUrl, shareTitle, shareContent);
    else if (shareType == ShareType::Image)
        ShareManager::QQShareImage(shared);
    Leave();
}

void ShareNode::Leave()
{
    RuntimeTool::RecordTrack(object->name);
    Close(true);
}

void ShareNode::SavePhotoClick()
{
    HOTFIX();
    NativePhotosTool::SavePicture(saveTexture);
}
