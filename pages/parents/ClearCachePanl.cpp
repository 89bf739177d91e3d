#include "pages/parents/ClearCachePanl.h"
#include "framework/LoadingPnl.h"
#include "framework/MultilingualManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/Beside.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "utils/Folders.h"
#include <cmath>
#include <filesystem>
#include <fmt/format.h>

COMPONENT(ClearCachePanl, Component)

static std::array<Path, 5> CacheFolders()
{
    return { GlobalVariableUtils::SpriteFolderPath(), GlobalVariableUtils::ArchiveFolderPath(),
        GlobalVariableUtils::APKFolderPath(), GlobalVariableUtils::AudioFolderPath(),
        GlobalVariableUtils::FilmFolderPath() };
}

int64_t ClearCachePanl::GetDirectoryLength(const Path& path)
{
    HOTFIX_STATIC(path);
    int64_t length = 0;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(path, error), end; !error && entry != end;
         entry.increment(error))
        if (std::error_code ignored; entry->is_regular_file(ignored))
            length += int64_t(entry->file_size(ignored));
    return length;
}

int64_t ClearCachePanl::Size()
{
    HOTFIX_STATIC();
    int64_t size = 0;
    for (const Path& folder : CacheFolders())
        size += GetDirectoryLength(folder);
    return size;
}

std::string ClearCachePanl::SizeLabel(int64_t size)
{
    HOTFIX_STATIC(size);
    constexpr int64_t kilobyte = 1024, megabyte = 1024 * kilobyte, gigabyte = 1024 * megabyte;
    if (size < megabyte)
        return fmt::format("{}kb", size / kilobyte);
    return size < gigabyte ? fmt::format("{:.0f}M", std::nearbyint(double(size) / megabyte)) : "";
}

void ClearCachePanl::Started()
{
    HOTFIX();
    UIUtils::OnClick(confirmBtn, [this] { ConfirmBtnClick(); });
    UIUtils::OnClick(closeBtn, [this] { object->SetActive(false); });
}

void ClearCachePanl::SetDescribe()
{
    HOTFIX();
    const std::string text = MultilingualManager::GetTextDescribeFromId("30012000460");
    descriibe->SetText(fmt::format(fmt::runtime(text), SizeLabel(Size())));
}

void ClearCachePanl::ConfirmBtnClick()
{
    HOTFIX();
    Start(Clear());
}

Routine ClearCachePanl::Clear()
{
    LoadingPnl::OpenLoadingPnl(MultilingualManager::GetTextDescribeFromId("30012000610"), 0.5f);
    std::future<std::string> cleared = Beside([folders = CacheFolders()] {
        std::string problem;
        for (const Path& folder : folders)
            if (std::error_code error; std::filesystem::remove_all(folder, error), error)
                problem += folder + ": " + error.message() + " ";
        return problem;
    });
    WAIT(When([&cleared] { return IsReady(cleared); }));
    LoadingPnl::CloseLoading();
    const std::string problem = cleared.get();
    if (Size() >= 1024) { // Something stays; the panel tells how much.
        WriteLog(LogKind::Error, "the caches could not be emptied: " + problem);
        SetDescribe();
        co_return;
    }
    TipManager::OpenTip(TipType::SimpleTip, "30012000450");
    object->SetActive(false);
}
