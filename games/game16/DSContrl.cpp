/*
 * Draws one cell of the garden and changes its look as the game goes on. FlushType comes first: it
 * sets the cell back, picks its kind and keeps the arrow's angle for later. Bars, flowers and the
 * starting point share the one picture Pic, so each call is meant for the kind of cell that
 * FlushType has set.
 */
#include "games/game16/DSContrl.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/SequenceAnimation.h"

COMPONENT(DSContrl, Component)

void DSContrl::FlushType(const Game16Garden::Cell& cell)
{
    HOTFIX(cell);
    using Type = Game16Garden::Type;
    const bool isRing = cell.type == Type::Target || cell.type == Type::ShootPoint;
    const bool isEarth = !isRing && cell.type != Type::None;
    isAwake = false;
    towards = 90 * float(cell.Forward);
    BG->SetColor(isEarth ? earth : Color { 1, 1, 1, 0 });
    dot->SetActive(isEarth);
    NavNode->SetActive(false);
    vectoryDisplayAnim->SetActive(false);
    SpriteAnim->Stop();
    Pic->object->SetActive(isRing);
    if (isRing) // Nobody knows yet where the ball starts.
        SetPic(img_TargetNormal);
    else if (cell.type == Type::Ejection)
        SetPic(SpriteAnim->SpriteFrames.front(), 90 * float(int(cell.bar) % 2));
}

void DSContrl::SetPic(const Sprite& sprite, float angle)
{
    HOTFIX(sprite, angle);
    Pic->SetSprite(sprite);
    Pic->object->SetAngle(angle);
    // Undoes what the last look left behind, such as the scale 0 of a bar that has shrunk away.
    Pic->object->SetScale(1);
}

void DSContrl::ShowEjection(bool isShown)
{
    HOTFIX(isShown);
    constexpr float grows = 0.8f, shrinks = 0.3f;
    const Ref<Object> bar = Pic->object;
    // A bar that is already there is not grown again, as it would first jump to nothing.
    if (isShown && bar->IsActive())
        return;
    bar->SetActive(true);
    if (isShown)
        ScaleTo(bar, 1, grows).From(0.f).With(Ease::Pop);
    else
        ScaleTo(bar, 0, shrinks).With(Ease::In).Then(this, [bar] { bar->SetActive(false); });
}

// ---- The ring ----

static void Hop(const Ref<Object>& flower) { ScaleTo(flower, 1, 0.4f).From(0.6f).With(Ease::Pop); }

void DSContrl::ShowTarget()
{
    HOTFIX();
    isAwake = true;
    SetPic(img_TargetSelecting);
    Hop(Pic->object);
}

void DSContrl::TargetSelecteNormal()
{
    HOTFIX();
    isAwake = false;
    SetPic(img_TargetNormal);
}

void DSContrl::TargetSelected()
{
    HOTFIX();
    SetPic(img_TargetSelected);
    Hop(Pic->object);
}

void DSContrl::ShootNormal()
{
    HOTFIX();
    // Here the start shows itself for the first time; until now it looked like the other sleeping
    // flowers. The angle is the one from FlushType: Forward 3 gives 270 degrees.
    SetPic(img_ShootPointNormal, towards);
    Hop(Pic->object);
}

void DSContrl::ShootLight()
{
    HOTFIX();
    SetPic(img_ShootPointLight, towards);
}

void DSContrl::VictoryDisplay()
{
    HOTFIX();
    // The same picture as in ShowTarget, but isAwake is left alone, so the look does not tell
    // whether a flower is awake.
    SetPic(img_TargetSelecting);
    Hop(Pic->object);
    vectoryDisplayAnim->SetActive(true);
}

// ---- The ball passes ----

void DSContrl::Ejection()
{
    HOTFIX();
    const Ref<Object> bar = Pic->object;
    // A shrinking that is still under way would make the bar vanish while it is being hit.
    Tween::StopAll(*bar);
    bar->SetScale(1);
    bar->SetActive(true);
    SpriteAnim->Rewind();
}

void DSContrl::LightUp()
{
    HOTFIX();
    dot->SetActive(false);
    NavNode->SetActive(true);
}
