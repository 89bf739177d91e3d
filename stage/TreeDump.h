#pragma once
#include <string>

class Object;

// An object and all below it, written as templates are: one line each, with the fields that are not as at first.
std::string TreeDump(const Object& object);
