#include "framework/PageManager.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/NodeManager.h"
#include "stage/HotFix.h"
#include "widgets/TrackPlayer.h"
#include <fmt/format.h>

COMPONENT(PageManager, Component)

static const Filler lives(TrackPlayer::livesAsLongAsPages, [] { return PageManager::Instance; });

static constexpr std::string_view loadingPage = "LoadingPage"; // covers a change of pages and is never current itself

void PageManager::Created() { Instance = this; }

Ref<Page> PageManager::OpenPageAc(std::string_view pagePath)
{
    const Ref<Page> page = CreatePage(pagePath);
    if (!page)
        return nullptr;
    page->object->SetIndex(-1);
    page->Open();
    if (page && page != currentPage)
        AudioManager::Instance()->PlayMusic(
            FrameworkNecessaryUtils::NameOf(pagePath), fmt::format("{}/{}", DefaultPageDirectoryPath, pagePath));
    return page;
}

Ref<Page> PageManager::CreatePage(std::string_view pagePath)
{
    if (pagePath.empty())
        return nullptr;
    const std::string name(FrameworkNecessaryUtils::NameOf(pagePath));
    if (currentPage && currentPage->object->name == name)
        return currentPage;
    if (const Ref<Page> first = GetPage<Page>(); first && first->object->name == pagePath)
        return first;

    const std::string folder = fmt::format("{}/{}", DefaultPageDirectoryPath, pagePath);
    const auto [made, sprites] = FrameworkNecessaryUtils::MakeScreen(folder, name, infoOf<Page>);
    if (!made)
        return nullptr;
    FrameworkNecessaryUtils::AttachAndReset(made, object);
    const Ref<Page> page = made->Find<Page>();
    if (!page) {
        FrameworkNecessaryUtils::Log("找不到预制体上包含的Page组件: " + name);
        made->Destroy();
        return nullptr;
    }
    page->InitData(sprites, folder);
    if (pagePath != loadingPage) {
        DestroyCurrentPage(name);
        currentPage = page;
    }
    page->Init();
    return page;
}

void PageManager::DestroyCurrentPage(std::string_view newPageName)
{
    if (currentPage) {
        DestroyPage(currentPage);
        NodeManager::ClearNodeHistory();
    }
    RefreshHistory(newPageName);
}

void PageManager::DestroyPage(Ref<Page> page)
{
    page->Close();
    page->object->Destroy(); // with its nodes and its pictures
    *NodeManager::currentNode = nullptr;
}

void PageManager::DestroyCurPage()
{
    HOTFIX();
    if (currentPage)
        currentPage->object->Destroy();
}

// Who comes back to an earlier page has gone the way back to it.
void PageManager::RefreshHistory(std::string_view name)
{
    HOTFIX_STATIC(name);
    std::vector<std::string>& history = *pageHistory;
    const auto found = std::ranges::find(history, name);
    if (found == history.end() || found + 1 == history.end())
        history.emplace_back(name);
    else
        history.erase(found + 1, history.end());
}

void PageManager::OpenLastPage()
{
    HOTFIX();
    if (pageHistory->size() > 1)
        OpenPageAc(std::string((*pageHistory)[pageHistory->size() - 2]));
}
