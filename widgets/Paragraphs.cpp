/*
 * Rebuilds the list on every call: it destroys all children but the first label's object, then
 * adds a copy for each further piece of text.
 */
#include "widgets/Paragraphs.h"

void SetParagraphs(Ref<Label> first, std::string_view text, std::string_view gap)
{
    const Ref<Object> list = first->object->Parent();
    for (const Ref<Object>& child : list->Children())
        if (child != Ref(first->object))
            child->Destroy();
    first->SetText(text.substr(0, text.find(gap)));
    // `gap` must not be empty, since the loop ends only when it is no longer found. Text without a
    // gap stays whole in the first label.
    for (size_t at; (at = text.find(gap)) != text.npos;) {
        text.remove_prefix(at + gap.size());
        first->object->Copy(list)->Find<Label>()->SetText(text.substr(0, text.find(gap)));
    }
}
