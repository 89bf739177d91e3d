/*
 * Shows one poem in two ways: as pairs of sentences that change colour while they are read, and as
 * single characters with gaps. ShowPoem has to come first, because it stores the poem whose sounds
 * ReadPoem and ReadGroup play. Both views are built in the same container, and Resize empties it,
 * so ShowGroup leaves no pairs and ShowPoem no characters.
 */
#include "games/game34/Game34Scroll.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game34LearningSentence, Component)
COMPONENT(Game34Character, Component)
COMPONENT(Game34Scroll, Component)

// ---- A line that is read ----

void Game34LearningSentence::SetText(std::string_view text, float size)
{
    HOTFIX(text, size);
    for (const Ref<Label>& one : { value, Upvalue }) {
        one->size = size;
        one->SetText(text);
    }
    // The object takes the width of its text, because Read opens the mask to a share of it. The
    // upper label gets the same room, however narrow the mask is.
    const Vec2 room { value->PreferredWidth() + 4, object->Size().y };
    object->SetSize(room);
    Upvalue->object->SetSize(room);
    Clear();
}

void Game34LearningSentence::Read(float to, float seconds)
{
    HOTFIX(to, seconds);
    SizeTo(mask, { object->Size().x * to, object->Size().y }, seconds).With(Ease::Linear);
}

void Game34LearningSentence::Clear()
{
    HOTFIX();
    // A running tween would open the mask again after it was closed.
    Tween::StopAll(*mask);
    mask->SetSize({ 0, object->Size().y });
}

// ---- A character ----

void Game34Character::Set(const Game34Controller::Character& character, float size)
{
    HOTFIX(character, size);
    constexpr Color given { 0x5F / 255.f, 0xAB / 255.f, 1 }, found { 1, 0xA8 / 255.f, 0x64 / 255.f };
    isBlank = character.isBlank;
    value->size = size;
    value->SetText(character.value);
    // isBlank picks the colour, isEmpty picks whether the character or the line is shown. A gap
    // thus has its colour ready when Appear shows it.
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

void Game34Character::Shine()
{
    HOTFIX();
    constexpr Color onLight { 0x9A / 255.f, 0x45 / 255.f, 0x12 / 255.f };
    constexpr float seconds = 0.4f;
    TintTo(value, onLight, seconds);
    shine->SetActive(true);
    ScaleTo(shine, 1, seconds).From(0.f).With(Ease::Pop);
}

// ---- The scroll ----

void Game34Scroll::Resize(float height)
{
    object->SetSize({ object->Size().x, height });
    UIUtils::DestroyChildren(lines);
    // The objects are gone, so the references go too. ReadPoem checks for missing pairs.
    pairs.clear();
    characters.clear();
}

void Game34Scroll::ShowPoem(const Game34Controller& game)
{
    HOTFIX(game);
    const std::vector<std::string>& all = game.sentences;
    constexpr float top = 232, pitch = 124, margins = 236, room = 864, largest = 70;
    poem = game.poem;
    sentences = int(all.size());
    // One line for two sentences, rounded up: 4 sentences give 236 + 2 * 124 = 484, 5 give 608.
    Resize(margins + pitch * float((sentences + 1) / 2));
    title->SetText(poem.Poetry, 62);
    writer->SetText(poem.Writer, 38);
    std::vector<std::string> texts;
    // Starts at 1, as room is divided by it.
    size_t longest = 1;
    for (int i = 0; i < sentences; i += 2) {
        texts.push_back(all[i] + (i + 1 < sentences ? "，" + all[i + 1] : "") + "。");
        longest = std::max(longest, CharactersOf(texts.back()).size());
    }
    for (const std::string& text : texts) {
        const Ref<Object> line = sentenceTemplate->Copy(lines);
        line->SetAt({ 0, -top - pitch * float(pairs.size()) });
        line->SetActive(true);
        pairs.push_back(line->Find<Game34LearningSentence>());
        pairs.back()->SetText(text, std::min(largest, room / float(longest)));
    }
}

float Game34Scroll::Say(const std::string& sound)
{
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(sound, "Game/SingleGame/SingleGame34");
    // Without a sound the length is 0, so a reading goes on to its next part after the pause.
    return said ? said->Length() : 0;
}

// Each part is a sound of its own, or all are in one, which tells when it comes to them.
Routine Game34Scroll::ReadPoem(Game34Reading times)
{
    HOTFIX_ROUTINE(times);
    constexpr float pause = 0.4f;
    struct Part {
        Ref<Game34LearningSentence> line;
        float to;
        std::string sound;
    };
    const std::string name = fmt::format("game34_{}_", poem.PoetryID);
    std::vector<Part> parts { { title, 1, name + "title" }, { writer, 1, name + "writer" } };
    // Five sentences open their lines to 0.5, 1, 0.5, 1 and 1, since the last stands alone. After
    // ShowGroup there are no pairs, and these parts are only heard.
    for (int i = 0; i < sentences; ++i)
        parts.push_back({ size_t(i / 2) < pairs.size() ? pairs[i / 2] : nullptr, i % 2 || i + 1 == sentences ? 1 : 0.5f,
            poem.SoundOf(i) });
    for (const Part& part : parts)
        if (part.line) // Its gaps may stand there instead.
            part.line->Clear();

    const std::vector<Game34Reading::Span> spans = times.Spans();
    // The single sound needs a span for each part, so four sentences need six with title and
    // writer. Otherwise each part is played by its own name.
    const bool isOne = !poem.Whole.empty() && spans.size() >= parts.size();
    const double begun = Clock::now;
    if (isOne)
        Say(poem.Whole);
    for (size_t i = 0; i < parts.size(); ++i) {
        // Measured from the start of the sound, so late frames do not add up.
        if (isOne)
            WAIT(When([&] { return Clock::now >= begun + double(spans[i].from); }));
        const float seconds = isOne ? spans[i].to - spans[i].from : Say(parts[i].sound);
        if (parts[i].line)
            parts[i].line->Read(parts[i].to, seconds);
        WAIT(Seconds(isOne ? seconds : seconds + pause));
    }
}

void Game34Scroll::ShowGroup(const Game34Controller& group)
{
    HOTFIX(group);
    constexpr float height = 724, top = 209, pitch = 128, room = 880, widest = 172, largest = 104;
    Resize(height);
    title->Clear();
    writer->Clear();
    // At least one entry, since the largest of an empty range is undefined.
    std::vector<int> lengths(size_t(std::max(group.end - group.first, 1)));
    for (const Game34Controller::Character& one : group.characters)
        ++lengths.at(one.line);
    // Seven characters in the longest line get 880 / 7, about 126 each; five would get 176 and are
    // held at 172.
    const float width = std::min(widest, room / float(std::ranges::max(lengths)));
    std::vector<int> written(lengths.size());
    for (const Game34Controller::Character& one : group.characters) {
        // Centres each line: five characters stand at -2 to 2, four at -1.5 to 1.5.
        const float column = float(written[one.line]++) - float(lengths[one.line] - 1) / 2;
        const Ref<Object> made = characterTemplate->Copy(lines);
        made->SetAt({ width * column, -top - pitch * float(one.line) });
        made->SetActive(true);
        characters.push_back(made->Find<Game34Character>());
        characters.back()->Set(one, std::min(largest, width * 0.8f));
        characters.back()->underLine->SetScale(width / widest);
    }
}

Routine Game34Scroll::ReadGroup(int first, int end)
{
    HOTFIX_ROUTINE(first, end);
    for (const Ref<Game34Character>& one : characters)
        if (one->isBlank)
            one->Shine();
    for (int i = first; i < end; ++i)
        WAIT(Seconds(Say(poem.SoundOf(i)) + 0.2f));
}
