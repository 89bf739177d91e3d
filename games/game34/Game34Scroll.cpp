#include "games/game34/Game34Scroll.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game34LearningSentence, Component)
COMPONENT(Game34Character, Component)
COMPONENT(Game34Scroll, Component)

// ---- A line that is read ----

void Game34LearningSentence::SetText(std::string_view text, float size)
{
    for (const Ref<Label>& one : { value, Upvalue }) {
        one->size = size;
        one->SetText(text);
    }
    const Vec2 room { value->PreferredWidth() + 4, object->Size().y };
    object->SetSize(room);
    Upvalue->object->SetSize(room);
    Clear();
}

void Game34LearningSentence::Read(float to, float seconds)
{
    SizeTo(mask, { object->Size().x * to, object->Size().y }, seconds).With(Ease::Linear);
}

void Game34LearningSentence::Clear()
{
    Tween::StopAll(*mask);
    mask->SetSize({ 0, object->Size().y });
}

// ---- A character ----

void Game34Character::Set(const Game34Controller::Character& character, float size)
{
    constexpr Color given { 0x5F / 255.f, 0xAB / 255.f, 1 }, found { 0xDA / 255.f, 0x7D / 255.f, 0x44 / 255.f };
    isBlank = character.isBlank;
    value->size = size;
    value->SetText(character.value);
    value->SetColor(character.isBlank ? found : given);
    value->object->SetActive(!character.isEmpty);
    underLine->SetActive(character.isEmpty);
}

void Game34Character::Appear()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("GameDelete");
    underLine->SetActive(false);
    value->object->SetActive(true);
    ScaleTo(value, 1, 0.4f).From(0.f).With(Ease::Pop);
}

// ---- The scroll ----

void Game34Scroll::Resize(float height)
{
    object->SetSize({ object->Size().x, height });
    UIUtils::DestroyChildren(lines);
    sentences.clear();
    characters.clear();
}

void Game34Scroll::ShowPoem(const Game34Poem& poem)
{
    HOTFIX(poem);
    const std::vector<std::string> all = poem.Sentences();
    constexpr float top = 232, pitch = 124, margins = 236, large = 70, small = 54;
    Resize(margins + pitch * float(all.size()) / 2);
    poemId = poem.PoetryID;
    title->SetText(poem.Poetry, 62);
    writer->SetText(poem.Writer, 38);
    for (size_t i = 0; i < all.size(); i += 2) {
        const Ref<Object> line = sentenceTemplate->Copy(lines);
        line->SetAt({ 0, -top - pitch * float(i) / 2 });
        line->SetActive(true);
        sentences.push_back(line->Find<Game34LearningSentence>());
        const bool isLong = CharactersOf(all[i]).size() > 5;
        sentences.back()->SetText(all[i] + "，" + all[i + 1] + "。", isLong ? small : large);
    }
}

float Game34Scroll::Say(int poem, const std::string& part)
{
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(
        "game34_" + std::to_string(poem) + "_" + part, "Game/SingleGame/SingleGame34");
    return said ? said->Length() : 0;
}

Routine Game34Scroll::ReadPoem()
{
    HOTFIX_ROUTINE();
    constexpr float pause = 0.4f;
    title->Clear();
    writer->Clear();
    for (const Ref<Game34LearningSentence>& line : sentences)
        line->Clear();
    for (const auto& [line, part] : { std::pair { title, "title" }, { writer, "writer" } }) {
        const float seconds = Say(poemId, part);
        line->Read(1, seconds);
        WAIT(Seconds(seconds + pause));
    }
    for (size_t i = 0; i < 2 * sentences.size(); ++i) {
        const float seconds = Say(poemId, std::to_string(i + 1));
        sentences[i / 2]->Read(i % 2 ? 1 : 0.5f, seconds);
        WAIT(Seconds(seconds + pause));
    }
}

void Game34Scroll::ShowGroup(const Game34Controller& group)
{
    HOTFIX(group);
    constexpr float height = 724, top = 209, pitch = 128, room = 880, widest = 172, largest = 104;
    Resize(height);
    title->Clear();
    writer->Clear();
    const int columns = int(group.characters.size()) / (group.end - group.first);
    const float width = std::min(widest, room / float(columns));
    for (int i = 0; i < std::ssize(group.characters); ++i) {
        const Ref<Object> made = characterTemplate->Copy(lines);
        made->SetAt({ width * (float(i % columns) - float(columns - 1) / 2), -top - pitch * float(i / columns) });
        made->SetActive(true);
        characters.push_back(made->Find<Game34Character>());
        characters.back()->Set(group.characters[i], std::min(largest, width * 0.8f));
        characters.back()->underLine->SetScale(width / widest);
    }
}

Routine Game34Scroll::ReadGroup(int first, int end)
{
    HOTFIX_ROUTINE(first, end);
    for (const Ref<Game34Character>& one : characters)
        if (one->isBlank) {
            one->shine->SetActive(true);
            ScaleTo(one->shine, 1, 0.4f).From(0.f).With(Ease::Pop);
        }
    for (int i = first; i < end; ++i)
        WAIT(Seconds(Say(poemId, std::to_string(i + 1)) + 0.2f));
}
