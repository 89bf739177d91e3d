#pragma once
#include "games/game38/Game38Board.h"
#include "stage/Routine.h"
#include "widgets/Liangliang.h"

// The basket is checked line by line, before the eyes of the child.
class Game38ShopList : public Component {
public:
    FIELDS(panel, line, lines, liangliang)
    METHODS(Check, Close)
    Routine Check(Ref<Game38Board> board, std::vector<Game38Controller::Line> bought); // opens it, too
    void Close(std::function<void()> then);

private:
    Ref<Object> panel, line, lines; // a template, and where its copies go
    Ref<Liangliang> liangliang;
};
