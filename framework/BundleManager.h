#pragma once
#include "stage/Clip.h"
#include "stage/Object.h"
#include "stage/PerRun.h"
#include "stage/Sprite.h"
#include "utils/Json.h"

// Pictures that were loaded together. When the last holder lets go, they are gone, and what still shows them is empty.
using SpriteBundle = std::shared_ptr<Album>; // shared: pages, nodes and the app's root hold the same one

// Finds everything that ships in bundles: the downloaded copy first, then the packaged one. A bundle's name is the path
// that the content's folders give it (docs/content.md); capitals don't count.
struct BundleManager {
    static void Init(); // from here on the stage, too, finds pictures, sounds and templates here
    static std::optional<std::string> Read(std::string_view relativePath);
    static bool Has(std::string_view relativePath);
    static std::string FileOf(std::string_view relativePath); // of what is better not read whole; empty: there is none
    // The downloaded copy is of no use: the packaged one serves until newer content has come. False: there are no two.
    static bool SetAside(std::string_view relativePath);
    static void TrustAll();

    static SpriteBundle GetSpriteBundle(std::string_view filePath, std::string_view directoryPath);
    static Sprite GetSprite(std::string_view spriteName, const SpriteBundle& spriteBundle);
    static std::vector<Sprite> GetSprites(const SpriteBundle& spriteBundle);
    // The frames "name_1", "name_2" … of one animation, in order
    static std::vector<Sprite> GetAnimationSprites(
        std::string_view name, const std::vector<Sprite>& allAnimationSprites);

    static std::optional<std::string> GetCommonJson(std::string_view jsonName, std::string_view diretoryPath);
    static std::optional<Json> GetCommonJsonData(std::string_view jsonName, std::string_view diretoryPath);
    static Clip GetAudioClip(std::string_view soundName, std::string_view soundType, std::string_view directoryPath,
        std::string_view path = "");

    static Ref<Object> GetSceneObject(std::string_view gameObjectName, std::string_view directoryPath);
    static Ref<Object> GetSceneObjectByUI(std::string_view gameObjectPath);

    // Where they come piece by piece, as in a page: asks for all below a folder ("Game/SingleGame/SingleGame7/"), or
    // for what leads home (""), and tells how far that is. What is read before it has come stops the app for so long.
    enum class Coming { Here, UnderWay, Lost };
    static inline Hook<Coming(std::string_view folder)> bring;

    // Where they lie. The update writes into the first one.
    static std::string DownloadedFolder();
    static std::string PackagedFolder();
};
