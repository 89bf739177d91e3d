/*
 * Plays 200 random actions from a fixed seed on the gallery template, without a window, and then
 * demands that only plain log lines were written. Taps, drags, the Escape key, cancelled fingers
 * and lost focus are mixed with frames of uneven length, so new input also arrives while earlier
 * input is still being worked out.
 */
#include "content/Pack.h"
#include "stage/Assets.h"
#include "stage/Input.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include <cstdlib>
#include <gtest/gtest.h>

// Whatever a child does with all that the stage offers, nothing breaks.
TEST(Gallery, StandsAnyFinger)
{
    using enum Input::Phase;
    Random::Seed(7);
    Assets::UseFolder(packer::PackedFolder());
    Screen::Open({ .width = 270, .height = 480, .hasWindow = false });
    Template::Make("Gallery/Gallery", Scene::Root());
    const auto anywhere = [] { return Vec2 { Random::Between(-540.f, 540.f), Random::Between(-960.f, 960.f) }; };
    const auto frames = [](int count) {
        while (count-- > 0)
            Scene::Frame(Random::Between(0.004f, 0.05f));
    };
    // LONG in the environment, whatever its value, asks for the long walk.
    const int actions = std::getenv("LONG") ? 10000 : 200;
    for (int action = 0; action < actions; ++action) {
        const int finger = Random::Below(3), what = Random::Below(20);
        const Vec2 at = anywhere();
        if (what == 0) {
            Input::Key("Escape", true);
            Input::Key("Escape", false);
        } else if (what == 1) {
            Input::CancelFingers();
            Scene::onFocus(false);
            frames(Random::Below(3));
            Scene::onFocus(true);
        } else {
            // A finger that was left resting may go down again here without an Up in between.
            Input::Finger(finger, Down, at);
            frames(Random::Below(3));
            // Here what is 2 to 19: from 2 to 9 the finger only taps, from 10 on it moves up to
            // four times.
            for (int i = what < 10 ? 0 : Random::Below(5); i > 0; --i) {
                Input::Finger(finger, Move, anywhere());
                frames(1);
            }
            if (Random::Chance(0.9f)) // otherwise it rests there
                Input::Finger(finger, Up, at);
        }
        frames(Random::Below(4));
        if (action % 100 == 0)
            Screen::Read();
    }
    for (const auto& [kind, text] : LogLines())
        EXPECT_EQ(kind, LogKind::Log) << text;
    Scene::EndRun();
    Screen::Close();
}
