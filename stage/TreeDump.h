#pragma once
#include <string>

class Object;
class RefBase;

// An object and all below it, written as templates are: one line each, with the fields that are not as at first.
std::string TreeDump(const Object& object);

// In which field this very reference stands: "face of Sheet/Title (Card)"; empty: in none.
std::string FieldWith(const RefBase& reference);
