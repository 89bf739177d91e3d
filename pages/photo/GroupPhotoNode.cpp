#include "pages/photo/GroupPhotoNode.h"
#include "framework/AudioManager.h"
#include "framework/MultilingualManager.h"
#include "framework/NativePhotosTool.h"
#include "framework/RuntimeTool.h"
#include "framework/Screenshots.h"
#include "framework/ShareManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"

COMPONENT(GroupPhotoNode, Node)

void GroupPhotoNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(LeftButton->object, [this] { Start(MoveToLeft(1)); });
    UIUtils::OnClick(RightButton->object, [this] { Start(MoveToLeft(-1)); });
    UIUtils::OnClick(turnBtn, [this, isFront = true]() mutable { camera->SetFront(isFront = !isFront); });
    UIUtils::OnClick(btn, [this] { TakePhoto(); });
    UIUtils::OnClick(againBtn, [this] { BackToFraming(); });
    UIUtils::OnClick(SaveBtn, [this] {
        if (NativePhotosTool::SavePicture(photo))
            BackToFraming();
    });
    using Scene = ShareManager::WechatShareScene;
    const auto toWechat = [](Scene scene) {
        return [scene](const Pixels& card) { ShareManager::WechatShareImage(scene, card); };
    };
    UIUtils::OnClick(btnWechat, [this, toWechat] { ShareTo(App::Wechat, toWechat(Scene::Friend)); });
    UIUtils::OnClick(btnWechatRound, [this, toWechat] { ShareTo(App::Wechat, toWechat(Scene::FriendRound)); });
    UIUtils::OnClick(btnQQ, [this] { ShareTo(App::QQ, ShareManager::QQShareImage); });
}

void GroupPhotoNode::Open()
{
    HOTFIX();
    Node::Open();
    ShowCaption();
    Start(SetUpCamera());
}

// ---- The camera ----

Routine GroupPhotoNode::SetUpCamera()
{
    HOTFIX_ROUTINE();
    NativePermissionTool::RequestPermission(PermissionCode::CAMERA, "GroupPhotoNode", "CameraPermission");
    constexpr int patience = 50; // frames until it is there
    for (int i = 0; i < patience && Camera::Count() == 0; ++i)
        WAIT(NextFrame());
    turnBtn->SetActive(Camera::Count() > 1);
    if (Camera::Count() == 0)
        TipManager::OpenTip(TipType::SimpleTip, "请在设置中打开权限");
    camera->object->SetActive(Camera::Count() > 0);
}

// Its picture fills the window, whatever shape it has.
void GroupPhotoNode::Update()
{
    constexpr Vec2 window { 1080, 1010 };
    const Vec2 sees = camera->Find<Picture>()->OwnSize();
    if (camera->Sees() && sees.x > 0 && sees.y > 0)
        camera->object->SetSize(sees * std::max(window.x / sees.x, window.y / sees.y));
}

// ---- The frames ----

void GroupPhotoNode::ShowCaption()
{
    HOTFIX();
    static constexpr const char* strs[] = { "80000800112", "80000800110", "80000800109", "80000800111" };
    constexpr float edges = 130, seen = 1.2f;
    text->SetText(MultilingualManager::GetTextDescribeFromId(strs[frame]));
    common->SetSize({ text->PreferredWidth() + edges, common->Size().y });
    Tween::StopAll(*common);
    Sequence(ScaleTo(common, 1, 0.3f).From(0.f).With(Ease::Pop), ScaleTo(common, 0, 0.3f).With(Ease::In).After(seen));
}

Routine GroupPhotoNode::MoveToLeft(int direction)
{
    HOTFIX_ROUTINE(direction);
    constexpr float seconds = 0.5f;
    const int count = int(layoutElements.size()), next = (frame - direction + count) % count;
    const Ref<Object> goes = layoutElements[size_t(frame)], comes = layoutElements[size_t(next)];
    const float width = object->Area().Width() * float(direction);
    LeftButton->SetEnabled(false);
    RightButton->SetEnabled(false);
    Tween::StopAll(*common);
    common->SetScale(0);
    comes->SetActive(true);
    MoveTo(comes, {}, seconds).From(Vec2 { -width, 0 }).With(Ease::InOut);
    WAIT(MoveTo(goes, { width, 0 }, seconds).With(Ease::InOut));
    goes->SetActive(false);
    frame = next;
    ShowCaption();
    LeftButton->SetEnabled(true);
    RightButton->SetEnabled(true);
}

// ---- The photo ----

void GroupPhotoNode::TakePhoto()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("PlayPhoto");
    Content->SetActive(false);
    UIUtils::PrintScreenNextFrame([node = Ref(this)](Pixels taken) {
        if (node)
            node->ShowPhoto(std::move(taken));
    });
}

void GroupPhotoNode::ShowPhoto(Pixels taken)
{
    photo = std::move(taken);
    const Sprite sprite = Sprite::Of(std::make_unique<Texture>(photo));
    image->SetSprite(sprite);
    ShareIcon->SetSprite(sprite);
    for (const Ref<Object>& paper : papers) { // as wide or as low as the photo
        constexpr float border = 54;
        const Vec2 room = paper->Size() - Vec2 { border, border }, size { float(photo.width), float(photo.height) };
        paper->SetSize(size * std::min(room.x / size.x, room.y / size.y) + Vec2 { border, border });
    }
    SharePanel->SetActive(true);
    flash->SetActive(true);
    FadeTo(flash, 0, 0.4f).From(1.f).Then(this, [this] { flash->SetActive(false); });
}

void GroupPhotoNode::BackToFraming()
{
    HOTFIX();
    SharePanel->SetActive(false);
    Content->SetActive(true);
}

void GroupPhotoNode::ShareTo(App app, std::function<void(const Pixels&)> send)
{
    HOTFIX(app, send);
    if (app == App::Wechat && !ThirdPartySdkManager::IsWechatInstalled())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000350");
    if (app == App::QQ && !ThirdPartySdkManager::IsQQInstalled())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000440");
    RuntimeTool::RecordTrack(object->name);
    ShareManager::shareComponent = object->name;
    Share->SetActive(true);
    UIUtils::PrintScreenNextFrame([node = Ref(this), send = std::move(send)](const Pixels& card) {
        send(card);
        if (!node)
            return;
        node->Share->SetActive(false);
        node->BackToFraming();
    });
}

void GroupPhotoNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    if (isActiveClose && SharePanel->IsActive())
        return BackToFraming();
    Node::Close(isActiveClose);
}
