#pragma once
#include "stage/Fields.h"
#include "stage/text/Characters.h"

struct Game34Poem { // a row of Game34PoetryLibrary
    FIELDS(PoetryID, Poetry, Writer, Content)
    int PoetryID = 0;
    std::string Poetry, Writer; // the title, and who wrote it
    std::string Content;        // its sentences end in ， and 。

    std::vector<std::string> Sentences() const;
};

// A poem with gaps, in groups of four sentences, and the characters on the leaves that fall.
class Game34Controller {
public:
    struct Character {
        std::string value;
        bool isBlank = false; // was missing at first
        bool isEmpty = false; // is missing
    };

    Game34Controller() = default;
    explicit Game34Controller(std::vector<Game34Poem> poems)
        : poems(std::move(poems))
    {
    }

    void Open(int poetryId);
    void NextGroup(int spaceCount); // so many gaps in each sentence
    bool IsLastGroup() const { return end >= int(sentences.size()); }
    int EmptyLeft() const;
    int Find(std::string_view leaf) const; // the first gap that it fills; −1: none
    void Fill(int character) { characters.at(character).isEmpty = false; }

    Game34Poem poem;
    std::vector<std::string> sentences; // of the whole poem
    int first = 0, end = 0;             // of the group
    std::vector<Character> characters;  // of the group; all its sentences have as many
    std::vector<std::string> leaves;

private:
    std::vector<Game34Poem> poems;
};
