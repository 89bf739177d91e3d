/*
 * Feeds the camera two still pictures in place of real ones and reads back what a Picture on the
 * same object shows.
 */
#include "stage/Camera.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

TEST(Camera, ItsPictureStandsUprightAndTheFrontOneIsMirrored)
{
    const Ref<Object> view = Object::New("View", Scene::Root());
    view->Add<Picture>();
    const std::vector<uint8_t> left { 255, 0, 0, 255 }, right { 0, 255, 0, 255 };
    Pixels sees { 2, 1, left };
    sees.rgba.insert(sees.rgba.end(), right.begin(), right.end());
    Camera::Feed(sees, 90);
    Camera::Feed(sees);
    // One picture was fed with a turn of 90 degrees and one without; the camera starts with the
    // latter, still two wide.
    EXPECT_EQ(Camera::Count(), 2);
    const auto seen = [&] { return view->Find<Picture>()->GetSprite().Read(); };
    const auto first = [&] {
        const std::optional<Pixels> pixels = seen();
        return std::vector(pixels->rgba.begin(), pixels->rgba.begin() + 4);
    };

    const Ref<Camera> camera = view->Add<Camera>();
    EXPECT_TRUE(camera->Sees());
    EXPECT_EQ(seen()->width, 2);
    EXPECT_EQ(first(), right);
    camera->SetFront(false);
    // Two wide and one high has become one wide and two high.
    EXPECT_EQ(seen()->height, 2);
    EXPECT_EQ(first(), right); // What lay on the right is above.
    view->SetActive(false);
    EXPECT_FALSE(camera->Sees());
    Scene::EndRun();
}
