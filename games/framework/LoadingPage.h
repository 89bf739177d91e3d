#pragma once
#include "framework/MultilingualManager.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/GradientColor.h"
#include "widgets/ShapedImages.h"

// Covers a change of pages: slides in with the game's picture on its ability's colours, swaps the pages behind itself
// and slides out. PageManager::OpenPageWithLoading opens it.
class LoadingPage : public Component {
public:
    FIELDS(bgImg, ca, gameIcon, gameAbility, taskNum, text, Fly, cir, Big, Jump, flight, flightAlone, textColors,
        textEdges)
    METHODS(Open, RefreshView, OpenLoadingPage, DelayShowNext, TextAnim)
    STATE(change, next, isChanging)

    static void OpenLoadingPage(std::string page, bool isEnter, bool isShowContent);

private:
    static Ref<LoadingPage> Make();
    void Open();
    Routine DelayShowNext();
    Routine TextAnim();
    void RefreshView();
    void ShowColors(int ability); // 0: none

    Ref<UiEffect::GradientColor> bgImg;
    Ref<CommonAnimationNew> ca; // 0 in, 1 out
    Ref<CircleImage> gameIcon;
    Ref<Label> gameAbility, taskNum, text;
    Ref<Object> Fly, cir; // one of them is shown
    Ref<CommonAnimationNew> Big, Jump;
    Ref<Object> flight, flightAlone;          // of Fly: below a game's picture, and in its place
    std::vector<Color> textColors, textEdges; // without an ability, then for 10 to 60

    struct Change {
        FIELDS(page, isEnter, isShowContent)
        std::string page;
        bool isEnter = true, isShowContent = true;
    };
    Change change;              // that is under way, or was the last one
    std::optional<Change> next; // asked for meanwhile
    bool isChanging = false;    // The new page is not there yet.
};
