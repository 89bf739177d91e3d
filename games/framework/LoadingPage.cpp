#include "games/framework/LoadingPage.h"
#include "framework/BundleManager.h"
#include "framework/DisplayTexts.h"
#include "framework/EternalAppObject.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameManager.h"
#include "utils/MathUtils.h"
#include "utils/WaitForUtils.h"
#include <charconv>

COMPONENT(LoadingPage, Component)

static PerRun<Ref<LoadingPage>> instance;

static const Filler opened(PageManager::openWithLoading, [](std::string_view page, bool isEnter, bool isShowContent) {
    LoadingPage::OpenLoadingPage(std::string(page), isEnter, isShowContent);
});

Ref<LoadingPage> LoadingPage::Make()
{
    const Ref<Object> made = BundleManager::GetSceneObject("LoadingPage", "OtherSundry");
    if (!made)
        return nullptr;
    made->SetActive(false);
    return made->Find<LoadingPage>();
}

void LoadingPage::OpenLoadingPage(std::string page, bool isEnter, bool isShowContent)
{
    HOTFIX_STATIC(page, isEnter, isShowContent);
    if (!*instance)
        instance = Make();
    const Ref<LoadingPage> overlay = *instance;
    if (!overlay) {
        PageManager::Instance->OpenPage(page);
        return;
    }
    Change wanted { std::move(page), isEnter, isShowContent };
    if (overlay->isChanging) {
        if (wanted.page != overlay->change.page) // Small fingers tap twice.
            overlay->next = std::move(wanted);
        return;
    }
    overlay->change = std::move(wanted);
    overlay->object->SetParent(PageManager::Instance->object);
    overlay->object->SetScale(1);
    overlay->object->SetIndex(-1);
    overlay->object->Stretch();
    overlay->object->SetAt({ 2000, 0 });
    overlay->Open();
}

void LoadingPage::Open()
{
    HOTFIX();
    isChanging = true;
    ca->Stop(); // It may still be on its way out.
    ca->pointAnimationList[0].endAction.Set(
        this, [this] { EternalAppObject::Instance->Start(DelayShowNext()); }); // goes on when the pages end
    ca->pointAnimationList[1].endAction.Set(this, [this] { object->SetActive(false); });
    object->SetActive(false);
    object->SetActive(true);

    const bool flies = Util::MathUtils::FiftyFifty();
    Fly->SetActive(flies);
    cir->SetActive(!flies);
    if (!flies) {
        Big->PlayAll();
        Jump->PlayAll();
    }
    Start(TextAnim());
    ca->PlayPoint(0);
    RefreshView();
}

// What the new page will open with
static BundleManager::Coming Bring(const std::string& page)
{
    using enum BundleManager::Coming;
    std::vector<std::string> folders { "UIResources/Page/" + page + "/" };
    if (page == "GamePage") {
        const std::string game = std::to_string(SingleGameManager::Instance().gameId);
        folders.insert(
            folders.end(), { "Game/SingleGame/SingleGame" + game + "/", "Prefab/GameTeaching/Game" + game + "/" });
    }
    BundleManager::Coming slowest = Here;
    for (const std::string& folder : folders)
        slowest = std::max(slowest, BundleManager::bring(folder));
    return slowest;
}

Routine LoadingPage::DelayShowNext()
{
    HOTFIX_ROUTINE();
    using enum BundleManager::Coming;
    BundleManager::Coming state = Here;
    const double end = Clock::real + 60; // A dead line never says so. What still comes is there for the next tap.
    if (BundleManager::bring)
        WAIT(When([&] { return (state = Bring(change.page)) != UnderWay || Clock::real > end; }));
    if (state != Here) { // The old page stays.
        TipManager::OpenTip(TipType::SimpleTip, "30012000490");
        SingleGameManager::Instance().EndStart();
        isChanging = false;
        next.reset();
        ca->PlayPoint(1);
        co_return;
    }
    WAIT(WaitForUtils::WaitForSecond(0.2f));
    PageManager::Instance->DestroyCurPage();
    if (change.isEnter)
        WAIT(WaitForUtils::WaitForSecond(0.5f));
    try {
        PageManager::Instance->OpenPage(change.page);
    } catch (...) { // Whatever a new page does wrong, it must not stay covered.
        LogCaught(this);
    }
    isChanging = false;
    if (next) {
        const Change wanted = *std::exchange(next, std::nullopt);
        OpenLoadingPage(wanted.page, wanted.isEnter, wanted.isShowContent);
        co_return;
    }
    object->SetIndex(-1);
    if (!change.isEnter)
        WAIT(WaitForUtils::WaitForSecond(0.5f));
    if (!isChanging)
        ca->PlayPoint(1);
}

Routine LoadingPage::TextAnim()
{
    HOTFIX_ROUTINE();
    for (int step = 0;; step = (step + 1) % 3) {
        constexpr std::string_view texts[] = { "loading.", "loading..", "loading..." };
        text->SetText(texts[step]);
        WAIT(WaitForUtils::WaitForSecond(0.2f));
    }
}

void LoadingPage::ShowColors(int ability)
{
    constexpr Color none { 158 / 255.f, 216 / 255.f, 207 / 255.f };
    const auto [left, right] = ability ? RuntimeTool::BrainColor(ability) : std::array { none, none };
    bgImg->colorLeft = left;
    bgImg->colorRight = right;
    bgImg->Refresh();
    for (const Ref<Label>& label : { gameAbility, taskNum, text }) {
        label->outlineColor = textEdges.at(ability / 10);
        label->SetColor(textColors.at(ability / 10));
        label->Redraw();
    }
}

void LoadingPage::RefreshView()
{
    HOTFIX();
    const SingleGameManager& manager = SingleGameManager::Instance();
    const Sprite own = change.isShowContent ? manager.GetLoadingPicture(manager.gameId) : Sprite();
    Big->object->SetActive(change.isShowContent);
    flight->SetActive(change.isShowContent);
    flightAlone->SetActive(!change.isShowContent);
    gameAbility->object->SetActive(change.isShowContent && !own);
    taskNum->object->SetActive(false);
    if (!change.isShowContent || own) {
        ShowColors(0);
        if (own)
            gameIcon->SetSprite(own);
        return;
    }

    const std::string id = std::to_string(manager.gameId), code = manager.GetGameAbilityIDByGameId(id);
    int ability = 0;
    std::from_chars(code.data(), code.data() + code.size(), ability);
    ShowColors(ability);
    if (const Sprite icon = manager.GetGameIcon(id))
        gameIcon->SetSprite(icon);
    gameAbility->SetText(manager.gameAbility + "训练");
    if (manager.IsTask()) {
        taskNum->object->SetActive(true);
        taskNum->SetText(manager.GetCurTaskNum());
    }
}
