#include "games/game36/Game36MapManager.h"
#include "framework/AudioManager.h"
#include "framework/InputUtils.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "stage/text/Characters.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game36MapManager, Component)

static constexpr std::string_view folder = "Game/SingleGame/SingleGame36";
static constexpr float apart = 0.1f; // between the letters of a word, when they come and go

// Each character as a text of its own; together no wider than their place.
static std::vector<Ref<Label>> Write(Ref<Object> place, Ref<Label> pattern, std::string_view text)
{
    std::vector<Ref<Label>> written;
    UIUtils::DestroyChildren(place);
    for (const std::string& character : CharactersOf(text)) {
        const Ref<Object> made = pattern->object->Copy(place);
        made->SetActive(true);
        written.push_back(made->Find<Label>());
        written.back()->SetText(character);
    }
    place->SetScale(std::min(1.f, place->Parent()->Size().x / Layout::WantedSize(*place).x));
    return written;
}

// From the first letter on they come, from the last one on they go.
static float Fade(const std::vector<Ref<Label>>& text, bool isShown)
{
    for (size_t i = 0; i < text.size(); ++i) {
        const Tween fade = FadeTo(text[i], isShown ? 1 : 0, 2 * apart);
        if (isShown)
            fade.From(0.f);
        fade.After(apart * float(isShown ? i + 1 : text.size() - 1 - i));
    }
    return apart * float(text.size() + 2);
}

float Game36MapManager::ShowTextLetter(bool isShown)
{
    HOTFIX(isShown);
    return Fade(allLetter, isShown);
}

float Game36MapManager::ShowTargetText(bool isShown)
{
    HOTFIX(isShown);
    return Fade(allChainFont, isShown);
}

void Game36MapManager::CreatItem(const Game36Word& word)
{
    HOTFIX(word);
    for (const Ref<Game36Item>& old : std::exchange(allItems, {}))
        old->object->Destroy();
    rules = { word.Name };
    for (const std::string& letter : CharactersOf(word.Name)) {
        if (letter == " ")
            continue;
        const Vec2 point = GetRandomPoint();
        const Ref<Object> made = itemTf->Copy(parentTran);
        const Ref<Game36Item> item = made->Find<Game36Item>();
        made->SetActive(true);
        item->Init(letter, point);
        UiEventListener::Get(made)->onDown.Add(this, [this, item](Ref<Object>) { ClcikItem(item); });
        allItems.push_back(item);
    }
    allLetter = Write(englishTxtTran, EtextTf, word.Name);
    allChainFont = Write(chainTxtTran, ChainTf, word.Chinese);
    ShowTextLetter(true);
    ShowTargetText(true);
}

float Game36MapManager::RoomAt(Vec2 point) const
{
    constexpr float overlap = 10;
    const Vec2 room = itemTf->Size() - Vec2 { overlap, overlap };
    float nearest = 1;
    for (const Ref<Game36Item>& item : allItems) {
        const Vec2 way = item->object->At() - point;
        nearest = std::min(nearest, std::max(std::abs(way.x) / room.x, std::abs(way.y) / room.y));
    }
    return nearest;
}

bool Game36MapManager::IsCanUse(Vec2 point) const
{
    HOTFIX(point);
    return RoomAt(point) >= 1;
}

// Clear of the other bubbles; where there is no room left, as far from them as was found.
Vec2 Game36MapManager::GetRandomPoint() const
{
    HOTFIX();
    constexpr int tries = 100;
    const Vec2 CreateLimitArea = parentTran->Size() / 2;
    Vec2 best;
    float farthest = -1;
    for (int i = 0; i < tries; ++i) {
        const Vec2 point { Random::Between(-CreateLimitArea.x, CreateLimitArea.x),
            Random::Between(-CreateLimitArea.y, CreateLimitArea.y) };
        if (IsCanUse(point))
            return point;
        if (const float nearest = RoomAt(point); nearest > farthest) {
            farthest = nearest;
            best = point;
        }
    }
    return best;
}

void Game36MapManager::PlayEnterAnim(std::function<void()> callback)
{
    HOTFIX(callback);
    if (callback)
        callback();
    constexpr float latest = 0.4f, grows = 0.35f;
    for (const Ref<Game36Item>& item : allItems)
        ScaleTo(item, 1, grows).From(0.f).After(Random::Between(0.f, latest)).With(Ease::Pop);
}

float Game36MapManager::PlayExitAnim(std::function<void()> callback)
{
    HOTFIX(callback);
    const float longest = std::max(ShowTextLetter(false), ShowTargetText(false));
    if (callback)
        After(longest, std::move(callback));
    return longest;
}

Ref<Game36Item> Game36MapManager::Next() const
{
    HOTFIX();
    const auto next = std::ranges::find_if(
        allItems, [this](const Ref<Game36Item>& item) { return !item->isAway && rules.IsNext(item->curChar); });
    return next == allItems.end() ? nullptr : *next;
}

void Game36MapManager::ClcikItem(Ref<Game36Item> item)
{
    HOTFIX(item);
    if (item->isAway || rules.IsDone() || InputUtils::GetTouchCount(*parentTran) > 1)
        return;
    if (IsFull())
        return item->Shake();
    const Ref<AudioManager> audio = AudioManager::Instance();
    const bool isRight = rules.IsNext(item->curChar);
    if (!cleanerAnim->IsPlaying())
        audio->PlaySound("cleaner", folder);
    Stop(breath);
    breath = Start(Breathe(false));
    refused = isRight ? nullptr : item;
    refusals = isRight ? 0 : refusals + 1;
    item->Suck(targetTran->At()).Then(this, [this, item, isRight] {
        if (isRight)
            return item->object->SetActive(false);
        Stop(breath);
        breath = Start(Refuse(item));
    });
    if (isRight) {
        spoken = audio->PlayTempSound("game36_" + item->curChar, folder);
        CheckResult(item->curChar);
    }
}

// A slip costs little. Who only guesses waits longer each time: looking is quicker.
Routine Game36MapManager::Refuse(Ref<Game36Item> item)
{
    HOTFIX_ROUTINE(item);
    constexpr float first = 0.5f, longer = 1.5f, longest = 4.5f;
    draught->SetActive(false);
    for (const double end = Clock::now + double(std::min(first + longer * float(refusals - 1), longest));
         Clock::now < end;) {
        if (!cleanerAnim->IsPlaying()) // It chews.
            cleanerAnim->PlayAll();
        WAIT(NextFrame());
    }
    AudioManager::Instance()->PlaySound("wrong", folder);
    item->Spit();
    WAIT(Breathe(true));
}

static void Hop(Ref<Label> letter)
{
    constexpr float large = 1.25f, seconds = 0.12f;
    Sequence(ScaleTo(letter, large, seconds), ScaleTo(letter, 1, seconds));
}

void Game36MapManager::CheckResult(const std::string& letter)
{
    HOTFIX(letter);
    if (!rules.IsNext(letter))
        return;
    const Ref<Label> written = allLetter.at(rules.charsIndex);
    written->SetColor(resultColor);
    Hop(written);
    rules.Spell();
    onLetter();
    if (rules.IsDone())
        Start(SayWord());
}

Routine Game36MapManager::SayWord()
{
    HOTFIX_ROUTINE();
    constexpr float pause = 0.5f, silent = 0.6f; // The last letter still flies, and "W" takes its time.
    WAIT(Seconds(std::max(pause, spoken ? spoken->Length() : 0)));
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(rules.allchars, folder);
    ShowSign(Answer::Right, panel);
    if (const Ref<Liangliang> liangliang = Liangliang::Near(*object))
        liangliang->Feel(Mood::Glad, 2);
    WAIT(Trumpet(said ? said->Length() : silent));
    onWord();
}

// Letter by letter, as the child has spelled it
Routine Game36MapManager::Trumpet(float seconds)
{
    HOTFIX_ROUTINE(seconds);
    Stop(breath);
    draught->SetActive(false);
    cleaner->SetSprite(busy);
    for (const Ref<Label>& letter : std::vector(allLetter)) { // The next word may come meanwhile.
        AudioManager::Instance()->PlaySound("trumpet", folder);
        cleanerAnim->PlayAll();
        puff->SetActive(false);
        puff->SetActive(true);
        Hop(letter);
        WAIT(Seconds(seconds / float(allLetter.size())));
    }
    puff->SetActive(false);
    cleaner->SetSprite(calm);
}

// In, with the letter; or out again, when it is a wrong one.
Routine Game36MapManager::Breathe(bool isOut)
{
    HOTFIX_ROUTINE(isOut);
    constexpr float lasts = 0.6f;
    if (!cleanerAnim->IsPlaying())
        cleanerAnim->PlayAll();
    draught->SetActive(!isOut);
    puff->SetActive(isOut);
    cleaner->SetSprite(isOut ? busy : calm);
    WAIT(Seconds(lasts));
    draught->SetActive(false);
    puff->SetActive(false);
    cleaner->SetSprite(calm);
}
