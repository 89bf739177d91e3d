/*
 * A fixture that starts the app on an empty page, with its data in a folder of its own, and offers
 * helpers to build objects from template text, play frames and tap. The page and node bundles are
 * written before the app is created, and the destructor ends the run.
 */
#pragma once
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gtest/gtest.h>

// The app on an empty page, for tutorials that a test writes itself
struct Tutorials : testing::Test {
    Tutorials()
    {
        // The process id keeps test processes that run side by side apart. Tests within one
        // process share the name, so the folder is emptied first.
        const Path folder = testing::TempDir() + "tutorials-" + std::to_string(getpid());
        std::filesystem::remove_all(folder);
        Folders::SetData(folder);
        MiscUtils::networkState = [] { return true; };
        Bundle("uiresources/page/startpage", "StartPage fill=0 Page\n");
        Bundle("uiresources/node/gamesettlenode", "GameSettleNode fill=0 Node\n");
        Bundle("uiresources/node/gamemenunode", "GameMenuNode fill=0 Node\n");
        EternalAppObject::Create();
        Frames(0.1f);
    }
    ~Tutorials() override
    {
        Scene::EndRun();
        // networkState outlives the fixture, so it is cleared for whatever runs next.
        MiscUtils::networkState = nullptr;
    }
    static void Bundle(const std::string& name, const std::string& text)
    {
        // ASSERT_TRUE needs a function that returns void, so it could not stand in the constructor
        // itself.
        ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + name, text));
    }
    static Ref<Object> Make(std::string_view text)
    {
        const Ref<Object> made =
            Template::Read(text, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
        made->SetParent(PageManager::Instance->currentPage->object);
        Frames(0.1f);
        return made;
    }
    static void Frames(float seconds)
    {
        // Rounded to whole frames: 0.1 seconds are 6 and 0.05 are 3. Cutting off instead could
        // lose a frame to float error.
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i)
            Scene::Frame(1 / 60.0);
    }
    static void Tap(Vec2 at)
    {
        Input::Finger(0, Input::Phase::Down, at);
        Frames(0.05f);
        Input::Finger(0, Input::Phase::Up, at);
        Frames(0.05f);
    }
};
