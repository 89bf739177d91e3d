#include "pages/rest/RestTrack.h"
#include "content/Table.h"
#include "framework/BundleManager.h"
#include "net/NetWorkConfigUtils.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <algorithm>
#include <filesystem>

static const Table tracks { "Music1DataConfig", ColumnsOf<RestTrack>() };
static constexpr std::string_view folder = "UIResources/Node/RestRootNode";

const std::vector<RestTrack>& RestTrack::All()
{
    static PerRun<std::vector<RestTrack>> all;
    if (all->empty())
        all = RowsOf<RestTrack>(BundleManager::GetCommonJsonData("Music1DataConfig", folder).value_or(Json()));
    return *all;
}

const RestTrack* RestTrack::Find(int mapId)
{
    const auto found = std::ranges::find(All(), mapId, &RestTrack::mapId);
    return found == All().end() ? nullptr : &*found;
}

const RestTrack* RestTrack::Playable(int mapId)
{
    const RestTrack* wanted = Find(mapId);
    if (wanted && wanted->CanPlay())
        return wanted;
    const auto other = std::ranges::find_if(All(), &RestTrack::CanPlay);
    return other == All().end() ? nullptr : &*other;
}

Sprite RestTrack::Background(const std::vector<Sprite>& all) const
{
    return all.at(backgroundId >= 1 && backgroundId <= std::ssize(all) ? size_t(backgroundId) - 1 : 0);
}

std::string RestTrack::Address() const { return NetWorkConfigUtils::FileUrl(data); }

bool RestTrack::IsStored() const
{
    return std::filesystem::exists(GlobalVariableUtils::AudioFolderPath() + std::to_string(mapId) + ".mp3");
}

bool RestTrack::CanPlay() const { return IsStored() || MiscUtils::IsNetworkConnecting(); }
