#pragma once
#include "games/game38/Game38Board.h"
#include "stage/Routine.h"
#include "widgets/Liangliang.h"

// The basket is checked line by line, before the eyes of the child. Without sound the list is read on it, too.
class Game38ShopList : public Component {
public:
    FIELDS(panel, line, lines, liangliang)
    METHODS(Check, Show, Close)
    using Lines = std::vector<Game38Controller::Line>;
    Routine Check(Ref<Game38Board> board, Lines bought, Lines missing = {}); // opens it, too
    Routine Show(Ref<Game38Board> board, Lines wanted);                      // for as long as it takes to learn them
    void Close(std::function<void()> then);

private:
    std::vector<Ref<Object>> Open(const Game38Board& board, const Lines& shown);

    Ref<Object> panel, line, lines; // a template, and where its copies go
    Ref<Liangliang> liangliang;
};
