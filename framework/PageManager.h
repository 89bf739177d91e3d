#pragma once
#include "framework/Page.h"
#include "stage/Hook.h"

// Shows one page at a time: makes it from its template, ends the one before with all its nodes, and knows the way back.
// Pages, nodes and the loading panel are its children.
class PageManager : public Component {
public:
    FIELDS(currentPage)
    METHODS(OpenLastPage, DestroyCurPage, Instance, pageHistory, RefreshHistory)

    static inline Ref<PageManager> Instance;
    static inline PerRun<std::vector<std::string>> pageHistory; // oldest first
    static constexpr std::string_view DefaultPageDirectoryPath = "UIResources/Page";

    Ref<Page> currentPage;

    Ref<Page> OpenPage(std::string_view pageName) { return OpenPageAc(pageName); }
    template <class T> Ref<T> OpenPage() { return static_cast<T*>(OpenPageAc(infoOf<T>.name).Get()); }
    template <class T> Ref<T> GetPage() const { return object->FindBelow<T>(Object::WithHidden); }
    template <class T> bool IsCurrentPage() const { return currentPage && currentPage->Info().Is(infoOf<T>); }
    void OpenLastPage();
    void DestroyCurPage(); // without telling it

    // Covers the change with the animated loading page, which the games' framework brings.
    template <class T> void OpenPageWithLoading(bool isEnter = true, bool isShowContent = true)
    {
        openWithLoading(infoOf<T>.name, isEnter, isShowContent);
    }
    static inline Hook<void(std::string_view page, bool isEnter, bool isShowContent)> openWithLoading;

    void Created() override;

private:
    Ref<Page> OpenPageAc(std::string_view pagePath);
    Ref<Page> CreatePage(std::string_view pagePath);
    void DestroyCurrentPage(std::string_view newPageName);
    void DestroyPage(Ref<Page> page);
    static void RefreshHistory(std::string_view name);
};
