#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include "stage/text/Characters.h"

struct Game34Poem { // a row of Game34PoetryLibrary
    FIELDS(PoetryID, Poetry, Writer, Content, Subsection, Whole)
    int PoetryID = 0;
    std::string Poetry, Writer;          // the title, and who wrote it
    std::string Content;                 // its sentences end in ， and 。
    std::vector<std::string> Subsection; // the sound of each sentence; without it game34_1_1, …
    std::string Whole;                   // one sound for all, read at the times of Game34Audio; there may be none

    std::vector<std::string> Sentences() const;
    std::string SoundOf(int sentence) const;
};

struct Game34Reading { // a row of Game34Audio: when what is read, in seconds from the beginning of a poem's only sound
    FIELDS(RoundId, NameTime, WriterTime, PoetryStarTime, PoetryEndTime)
    int RoundId = 0;
    std::vector<float> NameTime, WriterTime;          // from and to
    std::vector<float> PoetryStarTime, PoetryEndTime; // of each sentence

    struct Span {
        float from, to;
    };
    std::vector<Span> Spans() const; // of the title, the writer and each sentence
};

// A poem with gaps, in groups of four sentences, and the characters on the leaves that fall.
class Game34Controller {
public:
    FIELDS(poem, sentences, first, end, characters, leaves, poems)
    METHODS(Open, GapsOf, NextGroup, Write, IsLastGroup, EmptyLeft, Find, Fill)
    struct Character {
        FIELDS(value, line, isBlank, isEmpty)
        std::string value;
        int line = 0;         // of the group
        bool isBlank = false; // was missing at first
        bool isEmpty = false; // is missing
    };

    Game34Controller() = default;
    explicit Game34Controller(std::vector<Game34Poem> poems)
        : poems(std::move(poems))
    {
    }

    void Open(int poetryId);
    int GapsOf(int spaceCount) const; // of the whole poem, with so many in each sentence
    void NextGroup(int spaceCount);
    void Write(int from, int to); // these sentences, without a gap
    bool IsLastGroup() const { return end >= int(sentences.size()); }
    int EmptyLeft() const;
    int Find(std::string_view leaf) const; // the first gap that it fills; −1: none
    void Fill(int character);

    Game34Poem poem;
    std::vector<std::string> sentences; // of the whole poem
    int first = 0, end = 0;             // of the group
    std::vector<Character> characters;  // of the group
    std::vector<std::string> leaves;

private:
    std::vector<Game34Poem> poems;
};
