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
    const bool isOfWidgets = !arguments.empty() && arguments[0] == std::string_view("widgets");
    Template::Make(isOfWidgets ? "Gallery/Widgets" : "Gallery/Gallery", Scene::Root());
    const auto watch = packer::Watch::ShowChanges();
    Screen::Run();
    Scene::EndRun();
    AudioDevice::Close();
    Screen::Close();
    return 0;
}
static const Command gallery { "gallery", "[widgets]  what the stage offers, or the controls and effects, page by page",
    OpenGallery };
