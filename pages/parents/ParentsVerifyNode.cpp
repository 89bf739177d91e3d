#include "pages/parents/ParentsVerifyNode.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "pages/parents/TimeLimit.h"
#include "stage/Random.h"
#include <numeric>

COMPONENT(ParentsVerifyNode, Node)

void ParentsVerifyNode::Open(ParentsVerifyType verifyType, std::function<void()> callback)
{
    HOTFIX_STATIC(int(verifyType), callback);
    const Ref<ParentsVerifyNode> gate = verifyType == ParentsVerifyType::timeLimitVerify
        ? NodeManager::OpenFloatNode<ParentsVerifyNode>()
        : NodeManager::OpenNode<ParentsVerifyNode>();
    if (gate) {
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
    const bool isClockwise = Random::Chance(0.5f);
    topicTxt->SetText(isClockwise ? "顺时针旋转360°" : "逆时针旋转360°");
    mClockwise->SetActive(isClockwise);
    mClockwiseLeft->SetActive(!isClockwise);
    mAnnularSlider->SetRandom(isClockwise);
    mAnnularSlider->onFull.Add<&ParentsVerifyNode::ResestEvent>(this);
    RuntimeTool::LoadHeadbyHeadIdOrUrl([face = circleImage](Sprite head) { face->SetSprite(std::move(head)); });

    std::vector<int> numbers(9);
    std::iota(numbers.begin(), numbers.end(), 1);
    std::ranges::shuffle(numbers, Random());
    for (size_t i = 0; i < digits.size(); ++i)
        digits[i]->SetText(std::to_string(numbers[i]));
}

void ParentsVerifyNode::ResestEvent()
{
    HOTFIX();
    if (IsClosing())
        return;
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
    AudioManager::Instance()->StopMusinResum();
}
