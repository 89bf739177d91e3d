#pragma once

bool IsLetter(char32_t c); // of any script, or a digit
