/*
 * Shows one tile, turns it by quarters and switches the pictures standing on it. Init comes first,
 * as it tells whether the tile is the start or the end, which StartPointAnim then shows.
 */
#include "games/game15/Game15ItemView.h"
#include "stage/Tween.h"

COMPONENT(Game15ItemView, Component)

static constexpr float quarter = -90;

void Game15ItemView::Init(const Game15ItemModel& model, Sprite road)
{
    HOTFIX(model, road);
    isStart = model.IsStart;
    isEnd = model.IsEnd;
    turns = model.RotateNumber;
    _groundImage->SetSprite(std::move(road));
    _groundImage->object->SetAngle(quarter * float(turns));
}

void Game15ItemView::ClickRotate(bool isLinked)
{
    HOTFIX(isLinked);
    isInRotate = true;
    // The count goes up at once and is not brought back to 0 after a whole turn: from 3 to 4 the
    // angle runs from -270 to -360, onwards and not back. Whoever calls must ask IsInRotate
    // before.
    TurnTo(_groundImage, quarter * float(++turns), _rotateTime).Then(this, [this] { isInRotate = false; });
    if (isLinked)
        link->SetActive(true);
}

void Game15ItemView::StartPointAnim()
{
    HOTFIX();
    _onGroundImage->SetActive(isStart);
    OnEndImage->SetActive(isEnd);
}

void Game15ItemView::SetAngerImg()
{
    HOTFIX();
    constexpr float impatient = 3;
    _onGroundImage->SetActive(false);
    OnAngerImg->SetActive(true);
    After(impatient, [this] {
        // HideAllImg may have come within the three seconds. Then the picture at the start must
        // stay hidden too.
        if (!OnAngerImg->IsActive())
            return;
        OnAngerImg->SetActive(false);
        _onGroundImage->SetActive(true);
    });
}

void Game15ItemView::OpenTreasure()
{
    HOTFIX();
    OnEndImage->Find<Picture>()->SetSprite(openTreasure);
    ScaleTo(OnEndImage, 1, 0.3f).From(1.3f).With(Ease::Pop);
}

void Game15ItemView::HideAllImg()
{
    HOTFIX();
    _onGroundImage->SetActive(false);
    OnAngerImg->SetActive(false);
}

void Game15ItemView::ItemEndAnim()
{
    HOTFIX();
    ScaleTo(object, 0, 0.25f).With(Ease::In);
}
