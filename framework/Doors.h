#pragma once
#include "stage/Hook.h"
#include "stage/Sheet.h"
#include "stage/Sprite.h"
#include <functional>
#include <optional>

// Where the home page leads. The screens behind it open their doors themselves:
//     static const Filler opened(Doors::meditation, [] { … });
// What stands before a closed door is not shown.
namespace Doors {
using Door = std::function<void()>;
struct Assessment {
    Sprite icon;
    std::string name;
    Door open;
};
inline Hook<std::optional<Assessment>(int surveyId)> assessment; // none: there is none with this number
inline Hook<void(int ability)> abilityHelp;
inline Hook<void()> meditation, film, drawing, contentReport;
inline Hook<void(int music, int track)> music; // the rest room with a piece of music

inline Hook<bool(int gameId)> game; // the screen before a game, in free play; false: it did not open
inline Hook<int()> lastFreeGame;    // that was left just now, 0: none

// The web page that shows what is shared; empty: there is none, and nothing offers to share a link.
std::string SharePage();
// The share page, with a link; ids of texts or texts themselves. `component` tells the server what was shared.
struct Link {
    std::string component, title, url, text;
    Pixels picture {}; // It is stored, and its address ends the link.
};
inline Hook<void(Link)> shareLink;
inline Hook<void(std::string_view component, const Pixels& picture)> shareImage;

// A node that opens without further words; closed as long as there is no template of it.
Door Node(std::string_view name, bool isFloat = false);
}
