#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"

// The road through a day of training: its stops one after another, and the way between them. Daily plan and camps have
// one each.
class TaskRoad : public Component {
public:
    FIELDS(stops, lines, color1, color2)
    METHODS(Show, Now)

    void Show(int done);     // so many stops; the next one is open. Those that are hidden do not count.
    Ref<Object> Now() const; // the open one; there may be none

    std::vector<Ref<Object>> stops; // each with its looks: Later, Round, Now and Done

private:
    void ShowStop(Ref<Object> stop, int after) const; // after: The child is so many stops further.
    std::vector<Ref<Picture>> lines;
    Color color1, color2; // beyond the child, and as far as it has come
};

// Why a day or a stop does not open: said and shown.
void TellClosed(std::string_view sound, std::string_view text);

// Moves a strip of day cards so that this one, counted from 0, stands in the middle.
void CentreDay(Ref<Object> dayParent, int index);
