#pragma once
#include "framework/BundleManager.h"

namespace FrameworkNecessaryUtils {
void Log(std::string_view message);                                   // only while debugging
constexpr std::string_view GetCurrentPlatform() { return "Android"; } // as the folders of all bundles are named

// Puts a new page, node or panel under its parent, over the whole of its anchored area or in the place of another.
void AttachAndReset(Ref<Object> go, Ref<Object> parent, Ref<Object> model = nullptr);

// A page or node: from the template at its folder's path; or from the one in the folder, with the pictures beside it.
struct Screen {
    Ref<Object> object;
    SpriteBundle sprites;
};
// kind: the component that it must have. Tells the log when there is no template.
Screen MakeScreen(const std::string& folder, std::string_view name, const ClassInfo& kind);

// The last part of a path, without its ending: "Rest/RestNode.txt" → "RestNode"
std::string_view NameOf(std::string_view path);
}
