#pragma once
#include "games/game34/Game34Controller.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// A text that turns honey as far as the voice has come
class Game34LearningSentence : public Component {
public:
    FIELDS(value, Upvalue, mask)
    METHODS(SetText, Read, Clear)

    void SetText(std::string_view text, float size);
    void Read(float to, float seconds); // to: 1 is its end
    void Clear();

private:
    Ref<Label> value, Upvalue; // the second one lies over the first, as far as the mask is open
    Ref<Object> mask;
};

class Game34Character : public Component {
public:
    FIELDS(value, underLine, shine)
    METHODS(Set, Appear, Shine)
    STATE(isBlank)

    void Set(const Game34Controller::Character& character, float size);
    void Appear(); // the child has found it
    void Shine();

    Ref<Label> value;
    Ref<Object> underLine, shine;
    bool isBlank = false; // It was missing at first.
};

// The poem on silk: whole, to be listened to, and then with gaps. The game and its tutorial show it.
class Game34Scroll : public Component {
public:
    FIELDS(title, writer, sentenceTemplate, characterTemplate, lines)
    METHODS(ShowPoem, ReadPoem, ShowGroup, ReadGroup)
    STATE(characters, pairs, poem, sentences)

    void ShowPoem(const Game34Controller& game);
    Routine ReadPoem(Game34Reading times = {});
    void ShowGroup(const Game34Controller& group);
    Routine ReadGroup(int first, int end); // with lights behind what was found

    std::vector<Ref<Game34Character>> characters; // of the group

private:
    void Resize(float height);
    static float Say(const std::string& sound);

    Ref<Game34LearningSentence> title, writer;
    Ref<Object> sentenceTemplate, characterTemplate, lines;
    std::vector<Ref<Game34LearningSentence>> pairs; // of sentences, a line each
    Game34Poem poem;
    int sentences = 0;
};
