#pragma once
#include <string>

bool OpenAddress(const std::string& address); // in the person's browser; false: nothing here does that
