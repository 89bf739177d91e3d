#include "pages/home/GameMusicItem.h"
#include "content/Table.h"
#include "framework/Doors.h"
#include "framework/MultilingualManager.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/GameListMeditationPnl.h"
#include "utils/Folders.h"
#include "utils/Preferences.h"
#include "widgets/UiEventListener.h"
#include <filesystem>

COMPONENT(GameMusicItem, Component)

static bool IsStored(int track)
{
    return std::filesystem::exists(GlobalVariableUtils::AudioFolderPath() + std::to_string(track) + ".mp3");
}

void GameMusicItem::Started()
{
    HOTFIX();
    UiEventListener::Get(object, "ButtonClick")->onClick.Add<&GameMusicItem::Click>(this);
}

void GameMusicItem::Init(const Json& row, Ref<GameListMeditationGroup> group)
{
    HOTFIX(row, group);
    const auto textOf = MultilingualManager::GetTextDescribeFromId;
    nameTxt->SetText(textOf(row.TryGetString("Name", "")));
    effectTxt->SetText(textOf(row.TryGetString("BiaoZhu", "")));
    id = row.TryGetInt("Id", -1);
    iconName = row.TryGetString("IconName", "");
    std::vector<int> tracks; // one for each voice
    ReadCell(Value<std::vector<int>>::type, &tracks, row.TryGetString("ChildId", ""));
    const size_t voice = size_t(Preferences::GetInt("voiceType"));
    childId = tracks.empty() ? -1 : tracks[voice < tracks.size() ? voice : 0];
    RefreshCacheStatu(IsStored(childId));
    icon->SetSprite(PageManager::Instance->currentPage->GetSpriteByDefaultAB("gamelist_music_" + iconName));
    playBtn->SetActive(true);
}

void GameMusicItem::RefreshCacheStatu(bool isCache)
{
    HOTFIX(isCache);
    cacheMark->SetActive(isCache);
}

void GameMusicItem::Click()
{
    HOTFIX();
    if (!pnl->Choose())
        return;
    pnl->SetChoose(false);
    if (OfflineManager::Instance()->IsOffline()) {
        if (IsStored(childId))
            Doors::music(id, childId);
        else
            TipManager::OpenTip(TipType::AlertTip, "30012000665");
    } else if (SingleGameManager::GetNeedCacheHint(childId)) {
        TipManager::OpenTip(TipType::ChooseTip, "30012000663", 0, [item = Ref(this)] {
            if (item)
                item->Play();
        });
    } else {
        Play();
    }
}

void GameMusicItem::Play()
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_MUSIC_C2S);
    protocol::RequestUserMusic_C2S& music = *msg.mutable_requestusermusic();
    music.set_musicid(id);
    music.set_musicsubid(childId);
    music.set_musictype(protocol::MEDITATION);
    MessageProcessor::Await(this, msg, [](const protocol::Msg_S2C& answer) {
        Doors::music(answer.requestusermusic().musicid(), answer.requestusermusic().musicsubid());
    });
}
