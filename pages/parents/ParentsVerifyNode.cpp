/*
 * Puts a ring, which has to be turned a full circle, in front of what is for parents, and then
 * does what the caller asked for. The static Open makes the node and only then gives it the kind
 * of check and the callback, so Init must not rely on them. The slider reports a full turn to
 * ResestEvent, which goes on through SkipNode, and the end of a drag to OnStroke, which counts the
 * failures. The digits only bring the ring back to its start.
 */
#include "pages/parents/ParentsVerifyNode.h"
#include "account/LoginNode.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "pages/home/GameListPanl.h"
#include "pages/parents/TimeLimit.h"
#include "stage/Random.h"
#include <numeric>

COMPONENT(NumBtnItem, Component)
COMPONENT(ParentsVerifyNode, Node)

static const Filler atSignIn(LoginNode::askParents, [](std::function<void()> passed) {
    ParentsVerifyNode::Open(ParentsVerifyType::callbackVerify, std::move(passed));
});

void ParentsVerifyNode::Open(ParentsVerifyType verifyType, std::function<void()> callback)
{
    HOTFIX_STATIC(verifyType, callback);
    // The check for the time lock has to lie over all pages, where the lock is: HoldLock knows it
    // by their common parent and then leaves it on top.
    const Ref<ParentsVerifyNode> gate = verifyType == ParentsVerifyType::timeLimitVerify
        ? NodeManager::OpenFloatNode<ParentsVerifyNode>()
        : NodeManager::OpenNode<ParentsVerifyNode>();
    if (gate) {
        if (verifyType == ParentsVerifyType::timeLimitVerify)
            TimeLimitNode::LayOver(gate);
        gate->verifyType = verifyType;
        gate->endCallBack = std::move(callback);
    }
    AudioManager::Instance()->StopMusinResum();
    AudioManager::Instance()->PlaySound("80000800SignIphone");
}

void ParentsVerifyNode::Init()
{
    HOTFIX();
    Node::Init();
    // Drawn once per node. The text, the arrow and the slider must all follow this one value, and
    // Down hands it to the slider again.
    IsClockwise = Random::Chance(0.5f);
    topicTxt->SetText(IsClockwise ? "顺时针旋转360°" : "逆时针旋转360°");
    mClockwise->SetActive(IsClockwise);
    mClockwiseLeft->SetActive(!IsClockwise);
    mAnnularSlider->SetRandom(IsClockwise);
    mAnnularSlider->onFull.Add<&ParentsVerifyNode::ResestEvent>(this);
    mAnnularSlider->onDragging.Add(this, [this] { isStroke = true; });
    mAnnularSlider->onEndDragged.Add<&ParentsVerifyNode::OnStroke>(this);
    RuntimeTool::LoadHeadbyHeadIdOrUrl([face = circleImage](Sprite head) { face->SetSprite(std::move(head)); });
    InitData();
}

void ParentsVerifyNode::IntoOutLine()
{
    HOTFIX();
    IntoOnline();
}

void ParentsVerifyNode::InitData()
{
    std::vector<int> numbers(9);
    std::iota(numbers.begin(), numbers.end(), 1);
    // Each digit takes another number from 1 to 9, so digits may hold nine entries at most.
    std::ranges::shuffle(numbers, Random());
    for (size_t i = 0; i < digits.size(); ++i) {
        digits[i]->Init(numbers[i]);
        Touch::On(digits[i]->object)->onPress.Add(this, [this](const TouchEvent&) { Down(); });
    }
}

void ParentsVerifyNode::Down()
{
    HOTFIX();
    mAnnularSlider->SetRandom(IsClockwise);
    mAnnularSlider->object->SetActive(true);
}

// It has to be turned in one go.
void ParentsVerifyNode::OnStroke()
{
    constexpr int tries = 2;
    // A full turn has closed the node already, so the end of that drag is no failure. A touch that
    // ends without any dragging isn't one either.
    if (IsClosing() || !std::exchange(isStroke, false))
        return;
    mAnnularSlider->SetNormalizedValue(0);
    // The first failed drag makes failures 1 and leaves the ring at its start for another; the
    // second makes it 2, which shows the tip and closes.
    if (++failures < tries)
        return;
    TipManager::OpenTip(TipType::SimpleTip, "按住圆钮，沿着箭头转一整圈");
    Close(true);
}

void ParentsVerifyNode::ResestEvent()
{
    HOTFIX();
    if (IsClosing())
        return;
    if (verifyType == ParentsVerifyType::timeLimitVerify)
        Close(true); // first: what the lock held goes on as it was, without the music of a node that closes
    SkipNode();
    Close(true);
}

void ParentsVerifyNode::SkipNode()
{
    HOTFIX();
    switch (verifyType) {
    case ParentsVerifyType::timeLimitVerify:
        return TimeLimitTimerNew::Instance()->Unlock();
    case ParentsVerifyType::settingVerify:
        NodeManager::OpenNode("ParentsControlNode");
        return;
    case ParentsVerifyType::callbackVerify:
        // Open allows a check without a callback; passing it then just closes the node.
        if (endCallBack)
            endCallBack();
        return;
    case ParentsVerifyType::feedBackNodeVerify:
        if (const Doors::Door feedback = Doors::Node("FeedBackNode", true))
            feedback();
        return;
    case ParentsVerifyType::None:
        return;
    }
}

void ParentsVerifyNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    // Runs after a failure as well as after a full turn, so the game list takes taps again either
    // way.
    GameListPanl::IsCanClick = true;
    AudioManager::Instance()->StopMusinResum();
}

// ---- The numbers ----

void NumBtnItem::Init(int digit)
{
    HOTFIX(digit);
    num->SetText(std::to_string(digit));
    object->name = num->Text();
    // SetFailMarkStatus puts this colour back, so Init has to come first.
    usual = imgColor->color;
}

void NumBtnItem::SetFailMarkStatus(bool isWrong)
{
    HOTFIX(isWrong);
    constexpr Color tint { 179 / 255.f, 162 / 255.f, 149 / 255.f, 1 };
    constexpr float seen = 0.3f;
    if (isWrong)
        anim->PlayAngle(0);
    else
        imgColor->SetColor(tint);
    After(seen, [this] { imgColor->SetColor(usual); });
}
