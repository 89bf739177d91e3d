#pragma once
#include <string>

std::string StackText(); // the functions that led to the caller, one a line
