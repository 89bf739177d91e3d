#pragma once
#include "stage/Sheet.h"
#include "stage/Sprite.h"
#include <functional>
#include <optional>

// Where the home page leads. The screens behind it open their doors themselves:
//     [[maybe_unused]] static const auto& opened = Doors::meditation = [] { … };
// What stands before a closed door is not shown.
namespace Doors {
using Door = std::function<void()>;
struct Assessment {
    Sprite icon;
    std::string name;
    Door open;
};
inline std::function<std::optional<Assessment>(int surveyId)> assessment; // none: there is none with this number
inline std::function<void(int ability)> abilityHelp;
inline Door meditation, film, drawing, contentReport;
inline std::function<void(int music, int track)> music; // the rest room with a piece of music

inline std::function<bool(int gameId)> game; // the screen before a game, in free play; false: it did not open
inline std::function<int()> lastFreeGame;    // that was left just now, 0: none

// The web page that shows what is shared; empty: there is none, and nothing offers to share a link.
std::string SharePage();
// The share page, with a link; ids of texts or texts themselves. `component` tells the server what was shared.
struct Link {
    std::string component, title, url, text;
    Pixels picture {}; // It is stored, and its address ends the link.
};
inline std::function<void(Link)> shareLink;
inline std::function<void(std::string_view component, const Pixels& picture)> shareImage;

// A node that opens without further words; closed as long as there is no template of it.
Door Node(std::string_view name, bool isFloat = false);
}
