#include "stage/Scene.h"
#include "stage/Template.h"
#include "widgets/CommonAnimationNew.h"
#include <gtest/gtest.h>

TEST(ConfigHandler, BringsTracksOfItsOwn)
{
    const Ref<Object> board = Template::Read("Board ConfigHandler themeIndex=1\n"
                                             "  - configs target=Cell component=CommonAnimationNew\n"
                                             "    - themes\n"
                                             "    - themes like=Night\n"
                                             "  Cell CommonAnimationNew scale=yes\n"
                                             "    - scaleAnimationList scaleList=\"1 2\"\n"
                                             "  Night active=no CommonAnimationNew scale=yes\n"
                                             "    - scaleAnimationList scaleList=\"1 3\" playTime=0.5",
        "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
    board->SetParent(Scene::Root());
    const Ref<CommonAnimationNew> cell = board->Child("Cell")->Find<CommonAnimationNew>();
    cell->scaleAnimationList[0].playTime = 0.1f; // is the cell's own
    cell->PlayAll();
    for (int i = 0; i < 5; ++i)
        Scene::Frame(0.02);
    EXPECT_EQ(cell->object->Scale().x, 3);
    EXPECT_EQ(board->Child("Night")->Find<CommonAnimationNew>()->scaleAnimationList[0].playTime, 0.5f);
    Scene::EndRun();
}
