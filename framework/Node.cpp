#include "framework/Node.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/NativeMusicTools.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/OfflineManager.h"
#include "stage/Graphic.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UISwitchAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(Node, Component)

constexpr float lingers = 0.1f; // after it was closed
constexpr float softly = 0.12f; // comes what has no animation of its own; the one below is still there meanwhile

void Node::UIAdapt()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 65);
}

void Node::Init()
{
    HOTFIX();
    UIAdapt();
    const auto close = [this] { Close(true); };
    if (isClickMaskClose && maskLayer)
        UiEventListener::Get(maskLayer)->onClick.Add(this, [close](Ref<Object>) { close(); });
    if (btnClose)
        UiEventListener::Get(btnClose, "ButtonClick")->onClick.Add(this, [close](Ref<Object>) { close(); });
    object->SetActive(false);
    FrameworkNecessaryUtils::Log(object->name + "：Init");
}

// The pieces of a node that can be seen from the start, without its scenery, and where they lie
static std::vector<std::pair<Ref<Object>, Vec2>> PiecesOf(const Object& node)
{
    const Vec2 screen = Scene::CanvasSize();
    std::vector<std::pair<Ref<Object>, Vec2>> pieces;
    for (const Ref<Object>& piece : node.Children())
        if (const Vec3 at = piece->WorldAt(); std::abs(at.x) < screen.x / 2 && std::abs(at.y) < screen.y / 2)
            if (const Vec2 rest = screen - piece->Area().Size(); !piece->Find<Graphic>() || rest.x > 1 || rest.y > 1)
                pieces.emplace_back(piece, piece->At());
    return pieces;
}

// They rise a little, one after the other. Meanwhile others may move them, too: below a camera in the screen.
static void Rise(const std::vector<std::pair<Ref<Object>, Vec2>>& pieces)
{
    constexpr float below = 40;
    float later = 0;
    for (const auto& [piece, at] : pieces) {
        if (!piece->IsActive() || piece->At() != at) // Some come in a way of their own.
            continue;
        piece->SetAt(at - Vec2 { 0, below });
        Animate(piece.Get(), 0.f, below, 0.3f,
            [piece, risen = 0.f](float height) mutable {
                piece->SetAt(piece->At() + Vec2 { 0, height - std::exchange(risen, height) });
            })
            .After(std::exchange(later, later + 0.04f))
            .With(Ease::Pop)
            .InRealTime();
    }
}

void Node::Open()
{
    HOTFIX();
    ClearAudio();
    RuntimeTool::RecordTrack(object->name);
    if (!object->IsActive() && !animationMian)
        FadeTo(object, 1, softly).From(0).With(Ease::Out).InRealTime();
    const auto pieces = object->IsActive() || animationMian ? decltype(PiecesOf(*object)) {} : PiecesOf(*object);
    object->SetActive(true);
    Rise(pieces);
    FrameworkNecessaryUtils::Log(object->name + "：Open");
}

void Node::IntoOnline()
{
    HOTFIX();
    Open();
}

void Node::EnterAnimationEndAction()
{
    HOTFIX();
    RequestData();
}

void Node::PhysicClose()
{
    HOTFIX();
    Close(true);
}

void Node::ExitOnline() { HOTFIX(); }
void Node::ExitOutLine() { HOTFIX(); }
void Node::OfflineDataSave() { HOTFIX(); }
void Node::RequestData() { HOTFIX(); }

void Node::IntoOutLine()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "30012000490");
}

void Node::ExitAnimationEndAction()
{
    HOTFIX();
    if (OfflineManager::Instance()->IsOffline())
        ExitOutLine();
    else
        ExitOnline();
}

void Node::ClearAudio()
{
    HOTFIX();
    AudioManager::Instance()->ClearAllTempAudio();
}

// The callback comes first, then what the node itself does at the end of the animation.
bool Node::PlayAnimation(bool isEnter, std::function<void()> callback)
{
    HOTFIX(isEnter, callback);
    const auto done = [node = Ref(this), isEnter, callback = std::move(callback)] {
        if (callback)
            callback();
        if (!node)
            return;
        if (isEnter)
            node->EnterAnimationEndAction();
        else
            node->ExitAnimationEndAction();
    };
    if (animationMian)
        return isEnter ? animationMian->PlayEnterAnimation(done) : animationMian->PlayExitAnimation(done);
    done();
    return true;
}

static bool IsAtHome()
{
    const Ref<Page> page = PageManager::Instance->currentPage;
    return page && page->object->name == "MainPage";
}

// While one of these is open, its own music plays. The one that closes is one of them, too.
static bool HasOwnMusic(std::string_view closing)
{
    constexpr std::string_view names[] = { "GameMenuNode", "ShareNode", "BoxNode", "SingleGameRootNode" };
    return std::ranges::any_of(
        names, [closing](std::string_view name) { return name == closing || NodeManager::GetNode(name); });
}

void Node::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    if (IsGone() || isClosing)
        return;
    isClosing = true;
    ClearAudio();
    if (!AudioManager::Instance()->GetMusicMute()) {
        if (HasOwnMusic(object->name))
            NativeMusicTools::PauseMusic();
        else if (IsAtHome()) // The first screen and the sign-in have no music.
            AudioManager::Instance()->PlayGameBgm();
    }
    const Ref<Node> node = this;
    if (isActiveClose && animationMian && animationMian->exitAnimationType != NodeSwitchAnimationType::None) {
        const bool isPlayed = PlayAnimation(false, [node] {
            if (node)
                node->CloseNode();
        });
        if (!isPlayed) {
            isClosing = false;
            return;
        }
    } else {
        if (isActiveClose)
            FadeTo(object, 0, lingers).InRealTime();
        CloseNode();
    }
    std::vector<Ref<Node>>& history = *NodeManager::nodeHistory;
    if (!history.empty() && history.back() == node)
        history.pop_back();
    *NodeManager::currentNode = NodeManager::GetLastNode(false, false);
    FrameworkNecessaryUtils::Log(object->name + "：Close");
}

void Node::CloseNode()
{
    HOTFIX();
    if (closeAction)
        closeAction();
    if (afterClose)
        afterClose();
    UIUtils::DelayExecuteAction(lingers, [node = Ref(this)] {
        if (node)
            node->object->Destroy();
    });
}

void Node::SetSpriteAB(SpriteBundle ab)
{
    HOTFIX(ab);
    spriteAB = std::move(ab);
}

Sprite Node::GetSpriteByDefaultAB(std::string_view spriteName) const
{
    HOTFIX(spriteName);
    return BundleManager::GetSprite(spriteName, spriteAB);
}

std::optional<Json> Node::GetJsonData(std::string_view jsonName) const
{
    HOTFIX(jsonName);
    return BundleManager::GetCommonJsonData(jsonName, directoryPath + "/" + nodePath);
}

Ref<Object> Node::GetTemplate(std::string_view name)
{
    HOTFIX(name);
    return BundleManager::GetSceneObjectByUI(directoryPath + "/" + nodePath + "/Prefab/" + std::string(name));
}
