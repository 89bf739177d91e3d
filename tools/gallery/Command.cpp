#include "utils/Command.h"
#include "content/Watch.h"
#include "stage/Assets.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/sdl/Audio.h"
#include <random>

static int OpenGallery(std::span<char*>)
{
    Random::Seed(std::random_device()());
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    Screen::Open({ .title = "Pellavo" });
    AudioDevice::Open();
    Template::Make("Gallery/Gallery", Scene::Root());
    const auto watch = packer::Watch::ShowChanges();
    Screen::Run();
    Scene::EndRun();
    AudioDevice::Close();
    Screen::Close();
    return 0;
}
static const Command gallery { "gallery", "what the stage offers, page by page", OpenGallery };
