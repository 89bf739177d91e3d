#include "for-modules/GameTeachWrongTips.h"
#include "stage/HotFix.h"
#include "widgets/CommonAnimation.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameTeachWrongTips, Component)
COMPONENT(GameTeachingTop, Component)

void GameTeachWrongTips::Created()
{
    HOTFIX();
    UiEventListener::Get(object)->onClick.Set<&GameTeachWrongTips::OnClick>(this);
}

void GameTeachWrongTips::Show(std::string_view id, std::function<void()> callBack)
{
    HOTFIX(id, callBack);
    SetContentID(id);
    Show(std::move(callBack));
}

void GameTeachWrongTips::Show(std::function<void()> callBack, const std::optional<std::string>& text)
{
    HOTFIX(callBack, text);
    if (text) {
        txt_content->SetText(*text);
        RefushRectSize();
    }
    farme->SetScale(0);
    ScaleAnim->scaleEndAction.Set(this, [this, callBack = std::move(callBack)] { ShowEnd(callBack); });
    ScaleAnim->isFoward = true;
    object->SetActive(true);
    farme->SetActive(true);
    ScaleAnim->Play();
}

void GameTeachWrongTips::ShowEnd(std::function<void()> callBack)
{
    HOTFIX(callBack);
    isInput = true;
    ScaleAnim->isFoward = false;
    ScaleAnim->scaleEndAction.Set(this, [this, callBack = std::move(callBack)] {
        farme->SetActive(false);
        object->SetActive(false);
        isInput = false;
        if (callBack)
            callBack();
    });
}

void GameTeachWrongTips::Hide()
{
    HOTFIX();
    ScaleAnim->Play();
}

void GameTeachWrongTips::OnClick()
{
    HOTFIX();
    if (std::exchange(isInput, false))
        Hide();
}

void GameTeachWrongTips::SetContentID(std::string_view id)
{
    HOTFIX(id);
    txt_content->SetMultilingualID(id);
    RefushRectSize();
}

void GameTeachWrongTips::RefushRectSize()
{
    HOTFIX();
    constexpr float charactersInLine = 17;
    const float width = txt_content->PreferredWidth();
    const Writing writing = txt_content->AsWritten();
    const float limit = charactersInLine * writing.size;
    farme->SetSize(width < limit ? Vec2 { width, writing.size }
                                 : Vec2 { limit, writing.size * std::ceil(width / limit) + writing.lineHeight });
}

void GameTeachingTop::Created()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI({ object }, 20);
}
