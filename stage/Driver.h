#pragma once
#include "stage/Script.h"

// Plays the app by a script, on a clock that runs as fast as the machine can. docs/drive.md tells how.
//
// A folder adds a word to the scripts' vocabulary in its own .cpp, and what `start { … }` understands:
//
//     static const Driver::Word sent { "sent", [](std::string message) { return CountSent(message); } };
//     static const Driver::Setting level { "level", 1, [](int level) { firstLevel = level; } };
//     static const Driver::Opener game { "game", [](std::string name) { OpenGame(name); } };
struct Driver {
    // Gives the program's exit code: 0 when all went as the script expects.
    static int Run(const std::string& file);
    static int RunConsole(); // line by line, as they are typed; the clock stands still in between
    // In an app that runs by itself: gives what the text leaves in `said`, or what is wrong with it after a "!".
    static std::string Say(const std::string& text);

    // Arguments and results may be of any type that FIELDS knows, references, functions, and optional ones of these.
    struct Word {
        template <class F> Word(std::string_view name, F call)
            : Word(name, WordOf(+call))
        {
        }

    private:
        Word(std::string_view name, LuaWord call);
    };

    // Words that are written in Lua themselves:  static const Driver::More road { "road", "function go_home() … end" };
    struct More {
        More(std::string_view name, std::string_view text);
    };

    // Is set at each start: to what the script says, or else to its first value.
    struct Setting {
        template <class T, class F> Setting(std::string_view name, T first, F set)
            : Setting(
                name, [first, set](lua_State* lua, int at) { set(IsNothing(lua, at) ? first : FromLua<T>(lua, at)); })
        {
        }

    private:
        Setting(std::string_view name, std::function<void(lua_State*, int at)> set);
    };

    // Opens what the script names. The one called "" opens the app as a child does.
    struct Opener {
        Opener(std::string_view name, void (*open)(const std::string& what));
    };
};
