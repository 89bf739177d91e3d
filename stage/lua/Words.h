#pragma once
#include "stage/Driver.h"
#include "stage/Object.h"
#include "stage/Sheet.h"
#include "stage/lua/Lua.h"

// What the scripts' own words share.

[[noreturn]] void Fail(const std::string& text);

// A word that looks at its arguments itself; they begin at place 1.
struct PlainWord {
    PlainWord(std::string_view name, int (*call)(lua_State*));
};

inline double frameSeconds = 1.0 / 60;
void RunFrame();
void RunFor(double seconds);
size_t LogStart(); // the first line of this run

// By name or the end of a path, else by class, else by the text that is read there. What is hidden is not found.
std::vector<Thing*> FindAll(std::string_view what, const Object& where);
// A thing, or what a name at this place stands for: the first that is seen. Fails when there is none.
Thing& One(lua_State* lua, int at);
Object& ObjectOf(Thing& thing);
bool IsSeen(const Object& object);
bool IsVisible(lua_State* lua, int at);
std::string Texts();  // that can be read now
size_t Arrangement(); // another number when something came, went, says something else or can be tapped elsewhere
void CheckScreen();   // Fails when a button lies beyond its edge, or words don't fit their place: no tap would tell.
void Save(const std::string& file, const Pixels& pixels);
