#pragma once
#include "games/game23/Game23Board.h"

// Changes the figure on a board, for modules that make puzzles of their own. A dot is named as in the levels' tables:
// editor:AddLine("1-0", "1-1"). Changes of what is not there raise an error; questions about it give nothing.
class Game23Editor : public Component {
public:
    FIELDS(board)
    METHODS(GenCheckerGrid, AddPoint, AddLine, RemoveLine, AddDragPoint, RemoveDragPoint, RemoveLineSegment, ModifyDim,
        AutoSubPoint, AutoAddExtraLine, ChangeDone, GetLineSegment, SearchAnSwerLineSegment, GetDifferentDirCnt,
        SearchAllFulcrumPoint, SearchUseContionPoint, SearchUseContionLine, GenPointDic, GenAnswerDirLenDic, UpSetPoint,
        Adsorbent, GetCheckerGrid, GetCheckerPoint, GetLine)
    using Dot = std::string;
    using Dots = std::vector<Dot>;

    void GenCheckerGrid(int dim);  // an empty honeycomb as wide as the board
    void AddPoint(const Dot& dot); // a star without a line
    void AddLine(const Dot& one, const Dot& two);
    void RemoveLine(const Dot& one, const Dot& two); // Stars without a line go, too; so with what follows.
    void AddDragPoint(const Dot& one, const Dot& two, const Dot& dot); // a star there, in the middle of their line
    void RemoveDragPoint(const Dot& dot); // Two lines that meet there become one; otherwise nothing changes.
    void RemoveLineSegment(const Dot& dot);
    void ModifyDim(const Dot& from, const Dot& to);
    void AutoSubPoint(int count);     // takes stars away, at the ends first
    void AutoAddExtraLine(int count); // by chance
    void UpSetPoint();                // Each star lies somewhere else, as when a level begins.
    bool ChangeDone() const { return board->Rules().IsSame(); }

    std::optional<Dots> GetLineSegment(const Dot& dot) const;          // the dots that its star is joined to
    std::optional<Dots> SearchAnSwerLineSegment(const Dot& dot) const; // so in the model
    int GetDifferentDirCnt(const Dot& dot) const;                      // directions in which lines leave it
    Dots SearchAllFulcrumPoint(int lines) const;                       // stars that so many lines meet at
    Dots SearchUseContionPoint(const Dot& dot) const;                  // stars that it could be joined to
    std::vector<Dots> SearchUseContionLine() const;                    // pairs of stars without a line
    // Straight lines from end to end, whatever stars lie on them; and those of the model
    std::vector<Dots> GenPointDic() const { return RunsOf(Figure()); }
    std::vector<Dots> GenAnswerDirLenDic() const { return RunsOf(board->Rules().model); }

    Dot Adsorbent(Vec2 at) const; // the dot nearest to a place on the canvas; empty: too far away
    Ref<Object> GetCheckerGrid(const Dot& dot) const;
    Ref<Object> GetCheckerPoint(const Dot& dot) const; // absent without a star
    Ref<Object> GetLine(const Dot& one, const Dot& two) const;

private:
    Game23Figure& Figure() const { return board->Rules().Now(); }
    void Lay(int dim, float space, Vec2 cell);                  // an empty honeycomb of dots of this size, so far apart
    int Find(const Game23Figure& figure, const Dot& dot) const; // the star there, or none
    int StarOn(const Dot& dot) const;
    std::optional<Dots> JoinedTo(const Game23Figure& figure, const Dot& dot) const;
    Dot NameOf(int place) const;
    std::vector<Dots> RunsOf(const Game23Figure& figure) const;
    Dots NamesOf(const Game23Figure& figure, const Game23Figure::Stars& stars) const;

    Ref<Game23Board> board;
};
