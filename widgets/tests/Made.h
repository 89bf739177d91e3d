#pragma once
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

// An object from a template's text, in the scene; a mistake in it fails the test.
inline Ref<Object> Make(std::string_view text)
{
    const Ref<Object> made = Template::Read(text, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
    made->SetParent(Scene::Root());
    return made;
}
