#pragma once
#include "stage/Hook.h"
#include "stage/Object.h"
#include <functional>
#include <optional>

// Screens and pieces are written as templates: a line is an object, its place, then its components; indentation is the
// tree. The format is told in docs/templates.md.
struct Template {
    // Makes the objects of a template, hidden or shown as it says. Absent, with a line in the log, when there is none.
    static Ref<Object> Make(std::string_view name, Ref<Object> parent);

    // Reads a template from its text. Mistakes are told one a line, as "Sheet.txt:7: Result/Sheet: …".
    using Tell = std::function<void(std::string mistake)>;
    static Ref<Object> Read(std::string_view text, std::string_view file, const Tell& tell);

    // How the text of a template is found by its name; the app puts its bundles behind it.
    static inline Hook<std::optional<std::string>(std::string_view name)> find;
    // A text with mistakes may have an older one behind it: true when `find` gives that one from here on.
    static inline Hook<bool(std::string_view name)> setAside;
    static void Forget(std::string_view name); // It is read anew when it is made the next time.
    // Looks at the names of pictures, sounds and the like while templates are checked: what is wrong with it, or
    // nothing.
    static inline Hook<std::string(const Type& type, std::string_view value)> checkNamed;

    // Takes over what changed in the texts since they were read: what was made from them changes in place, and keeps
    // its state otherwise.
    static void Refresh();
};
