/*
 * Fills a box with words and a picture or a replay button with its animation. SetData stores the
 * content and then has RefreshView work out the height; a click on the button goes through
 * ReplayAudio, which calls onReplay and starts the animation. SetData reads isCanReplayAudio, so
 * that has to be set before.
 */
#include "for-modules/TextWithSprite.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(TextWithSprite, Component)

void TextWithSprite::Created()
{
    if (!text)
        text = object->Child("Text")->Find<Label>();
    if (const Ref<Object> child = image ? nullptr : object->Child("Image")) // Some are of words alone.
        image = child->Find<Picture>();
    vadioAnim->SetActive(false);
    UiEventListener::Get(vadioAnim)->onClick.Set(this, [this](Ref<Object>) { ReplayAudio(); });
}

void TextWithSprite::SetData(const std::string& words, const Sprite& picture, bool resizes)
{
    HOTFIX(words, picture, resizes);
    vadioAnim->SetActive(isCanReplayAudio);
    if (image)
        image->object->SetActive(!isCanReplayAudio);
    if (isCanReplayAudio)
        SetAudioAnimStatus(true);
    text->SetText(words);
    isAutoResize = resizes;
    isHasImage = image && picture;
    if (isHasImage)
        image->SetSprite(picture);
    RefreshView();
}

void TextWithSprite::SetAudioAnimStatus(bool isPlaying)
{
    HOTFIX(isPlaying);
    playingObj->SetActive(isPlaying);
    parsingObj->SetActive(!isPlaying);
    seqAnim->delayTime = 0;
    // While the object is not shown nothing plays, and the code below stops at the last frame.
    seqAnim->AutoPlay = isPlaying && seqAnim->object->IsShown();
    if (seqAnim->AutoPlay) {
        seqAnim->FPS = 4;
        return seqAnim->Play(false);
    }
    seqAnim->Stop();
    seqAnim->SetSprite(seqAnim->FrameCount() - 1);
}

void TextWithSprite::ReplayAudio()
{
    HOTFIX();
    if (!isCanReplayAudio)
        return;
    onReplay();
    SetAudioAnimStatus(true);
}

void TextWithSprite::RefreshView()
{
    HOTFIX();
    constexpr float below = 30, speaker = 360;
    if (!isAutoResize)
        return;
    // Words 50 high with a space of 20 give 100; a picture 80 high then sits at -100 and makes it
    // 180, while a speaker without a picture makes it 460.
    float height = text->PreferredHeight() + float(textImageSpace) + below;
    if (image)
        image->object->SetActive(isHasImage);
    if (isHasImage) {
        const Vec2 size = image->GetSprite().Size();
        image->object->SetSize(size);
        image->object->SetAt({ image->object->At().x, -height });
        height += size.y;
    } else if (isCanReplayAudio) {
        height += speaker;
    }
    object->SetSize({ object->Size().x, height });
}
