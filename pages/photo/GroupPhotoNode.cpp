#include "pages/photo/GroupPhotoNode.h"
#include "framework/AudioManager.h"
#include "framework/MultilingualManager.h"
#include "framework/Native.h"
#include "framework/NativePhotosTool.h"
#include "framework/RuntimeTool.h"
#include "framework/Screenshots.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(GroupPhotoNode, Node)

void GroupPhotoNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(LeftButton->object, [this] { Start(MoveToLeft(1)); });
    UIUtils::OnClick(RightButton->object, [this] { Start(MoveToLeft(-1)); });
    UIUtils::OnClick(turnBtn, [this] { SwitchCamera(); });
    UIUtils::OnClick(btn, [this] { Start(TakePhoto()); });
    UIUtils::OnClick(againBtn, [this] { BackToFraming(); });
    UIUtils::OnClick(SaveBtn, [this] { NativePhotosTool::SavePicture(photo, PutAway()); });
    using Scene = ShareManager::WechatShareScene;
    const auto toWechat = [](Scene scene) {
        return [scene](const Pixels& card) { ShareManager::WechatShareImage(scene, card); };
    };
    UIUtils::OnClick(WeiXinBtn, [this, toWechat] { Start(ShareTo(App::Wechat, toWechat(Scene::Friend))); });
    UIUtils::OnClick(FriendBtn, [this, toWechat] { Start(ShareTo(App::Wechat, toWechat(Scene::FriendRound))); });
    UIUtils::OnClick(QQBtn, [this] { Start(ShareTo(App::QQ, ShareManager::QQShareImage)); });
}

void GroupPhotoNode::Open()
{
    HOTFIX();
    Node::Open();
    ShowCaption();
    PlayArrows();
    Start(SetUpCamera());
}

void GroupPhotoNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

// ---- The camera ----

static bool HasCamera() { return Camera::Count() > 0 && NativePermissionTool::HasPermission(PermissionCode::CAMERA); }

Routine GroupPhotoNode::SetUpCamera()
{
    HOTFIX_ROUTINE();
    if (!NativePermissionTool::HasPermission(PermissionCode::CAMERA)) {
        const auto isAnswered = std::make_shared<bool>(false);
        Native::Listen("GroupPhotoNode", "CameraPermission", [isAnswered](const std::string&) { *isAnswered = true; });
        if (NativePermissionTool::RequestPermission(PermissionCode::CAMERA, "GroupPhotoNode", "CameraPermission"))
            WAIT(When([isAnswered] { return *isAnswered; }));
    }
    constexpr int patience = 50; // frames until it is there
    for (int i = 0; i < patience && !HasCamera(); ++i)
        WAIT(NextFrame());
    if (!HasCamera())
        TipManager::OpenTip(TipType::SimpleTip, "请在设置中打开权限");
    while (!HasCamera()) // until the person comes back from there
        WAIT(Seconds(0.5f));
    turnBtn->SetActive(Camera::Count() > 1);
    camera->object->SetActive(true);
    WAIT(Seconds(3));
    if (!camera->Sees())
        TipManager::OpenTip(TipType::SimpleTip, "相机打不开。别的应用在用它吗？");
    while (!camera->Sees()) { // until that one lets it go
        camera->Changed();
        WAIT(Seconds(2));
    }
}

void GroupPhotoNode::SwitchCamera()
{
    HOTFIX();
    camera->SetFront(!camera->IsFront());
}

// Its picture fills the window of each frame, whatever shape it has.
void GroupPhotoNode::Update()
{
    HOTFIX();
    constexpr Vec2 window { 1080, 1010 };
    const Sprite seen = camera->Find<Picture>()->GetSprite();
    for (const Ref<Picture>& view : rawImages) {
        view->object->SetActive(bool(seen));
        if (!seen)
            continue;
        view->SetSprite(seen);
        view->object->SetSize(seen.Size() * std::max(window.x / seen.Size().x, window.y / seen.Size().y));
    }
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

// They run outwards, two by two.
void GroupPhotoNode::PlayArrows()
{
    HOTFIX();
    for (size_t i = 0; i < arrows.size(); ++i) {
        const Ref<Object> arrow = arrows[i];
        const Tween fades = Sequence(FadeTo(arrow, 0.8f, 0.6f).From(0.f), FadeTo(arrow, 0, 0.3f));
        const Tween moves = MoveTo(arrow, arrow->At() - Vec2 { 40, 0 }, 1.2f);
        Together(fades, moves).After(i < 2 ? 0 : 0.6f).Repeat();
    }
}

Routine GroupPhotoNode::MoveToLeft(int direction)
{
    HOTFIX_ROUTINE(direction);
    constexpr float seconds = 0.5f;
    const int count = int(layoutElements.size()), next = (frame - direction + count) % count;
    const Ref<Object> goes = layoutElements[frame], comes = layoutElements[next];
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

Routine GroupPhotoNode::TakePhoto()
{
    HOTFIX_ROUTINE();
    Content->SetActive(false);
    WAIT(When([this] { return LeftButton->IsEnabled(); })); // A frame may still be on its way.
    AudioManager::Instance()->PlayBeside("PlayPhoto", 1, 0.5f);
    UIUtils::PrintScreenNextFrame([node = Ref(this)](Pixels taken) {
        if (node)
            node->ShowPhoto(std::move(taken));
    });
}

void GroupPhotoNode::ShowPhoto(Pixels taken)
{
    photo = std::move(taken);
    ++photos;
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

// Once this photo is saved or sent; there may be another one by then.
std::function<void()> GroupPhotoNode::PutAway()
{
    return [node = Ref(this), number = photos] {
        if (node && node->photos == number)
            node->BackToFraming();
    };
}

void GroupPhotoNode::BackToFraming()
{
    HOTFIX();
    SharePanel->SetActive(false);
    Share->SetActive(false);
    Content->SetActive(true);
}

Routine GroupPhotoNode::ShareTo(App app, std::function<void(const Pixels&)> send)
{
    HOTFIX_ROUTINE(app, send);
    if (!ShareManager::HasApp(app))
        co_return;
    RuntimeTool::RecordTrack(object->name);
    ShareManager::shareComponent = object->name;
    const auto shared = [putAway = PutAway()](auto) { putAway(); };
    if (app == App::Wechat)
        ShareManager::SetShareWechatCallBack(shared);
    else
        ShareManager::SetShareQQCallBack(shared);
    Share->SetActive(true);
    UIUtils::PrintScreenNextFrame(std::move(send));
    WAIT(Seconds(1)); // One sees what goes out, and does not send it twice.
    Share->SetActive(false);
}

void GroupPhotoNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    if (isActiveClose && SharePanel->IsActive())
        return BackToFraming();
    Node::Close(isActiveClose);
}
