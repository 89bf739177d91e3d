/*
 * Shows one gallery template in a window until the screen's loop ends, while a watch is kept on
 * changed assets. Sound and screen are closed in the reverse order of their opening, after the
 * scene has ended.
 */
#include "utils/Command.h"
#include "stage/Assets.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/sdl/Audio.h"
#include "tools/packer/Watch.h"
#include <random>

static int OpenGallery(std::span<char*> arguments)
{
    Random::Seed(std::random_device()());
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    Screen::Open({ .title = "Pellavo" });
    AudioDevice::Open();
    std::string name = arguments.empty() ? "gallery" : arguments[0];
    // The templates' names begin with a capital: "widgets" becomes "Gallery/Widgets".
    name[0] = char(std::toupper(name[0]));
    Template::Make("Gallery/" + name, Scene::Root());
    // Held in a variable so that it lasts as long as the loop.
    const auto watch = packer::Watch::ShowChanges();
    Screen::Run();
    Scene::EndRun();
    AudioDevice::Close();
    Screen::Close();
    return 0;
}
static const Command gallery { "gallery",
    "[widgets|pieces]  what the stage offers, the controls and effects, or the pieces of screens", OpenGallery };
