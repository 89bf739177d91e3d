#include "utils/Command.h"
#include "content/Watch.h"
#include "stage/Assets.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/sdl/Audio.h"

static int OpenGallery(std::span<char*>)
{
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
