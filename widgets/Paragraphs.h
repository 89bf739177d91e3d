#pragma once
#include "stage/Label.h"
#include "stage/Object.h"

// A long text in pieces: each paragraph gets a label of its own, a copy of the first one below it, so that a Column
// sets them further apart than lines. `gap` is what stands between two of them in the text.
void SetParagraphs(Ref<Label> first, std::string_view text, std::string_view gap);
