#include "pages/rest/Meditation1.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/NativeMusicTools.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "net/OfflineManager.h"
#include "pages/home/GameListMeditationPnl.h"
#include "pages/rest/MeditationList.h"
#include "pages/rest/RestMusicPnl.h"
#include "pages/rest/RestRootNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Screen.h"
#include "utils/Dates.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include "widgets/UiEventListener.h"

COMPONENT(Meditation1, RestBase)

static std::string LastKey() { return *Session::userId + "Meditation"; }

int Meditation1::LastTrack()
{
    HOTFIX_STATIC();
    constexpr int first = 55010007;
    return Preferences::GetInt(LastKey(), first);
}

void Meditation1::Created()
{
    HOTFIX();
    const auto on = [this](Ref<Object> button, auto deed) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [deed](Ref<Object>) { deed(); });
    };
    on(SwichBtn, [this] { Switch(); });
    on(OnABtn, [this] { ChangeMusic(false); });
    on(NextBtn, [this] { ChangeMusic(true); });
    on(musicListBtn, [this] { musicPnl->Enter(); });
    on(listBtn, [this] { meditationlist->Open(); });
    on(clockBtn, [this] { clock->OnSwich(); });
    on(playStatusBtn, [this] {
        isLooped = !isLooped;
        for (size_t i = 0; i < patternIcons.size(); ++i)
            patternIcons[i]->SetActive((i == 0) == isLooped);
    });
    clock->action.Add<&Meditation1::SetClock>(this);
    OfflineManager::Instance()->refreshOffline.Add(this, [this](bool isOffline) {
        if (isOffline && nowModel && !nowModel->IsStored())
            Lost();
    });
    musicSlider->onPress.Add(this, [this] { isChange = true; });
    musicSlider->onRelease.Add<&Meditation1::OnSeek>(this);
    NativeMusicTools::onWhole.Add<&Meditation1::ShowStored>(this);
}

void Meditation1::Init(int restType, int id, int restChildId)
{
    HOTFIX(restType, id, restChildId);
    RestBase::Init(restType, id, restChildId);
    Choose(restChildId);
}

// ---- What plays ----

void Meditation1::ChooseAsked(int track)
{
    HOTFIX(track);
    const RestTrack* wanted = RestTrack::Find(track);
    if (!wanted || track == restChildId)
        return;
    if (!wanted->CanPlay())
        return TipManager::OpenTip(TipType::SimpleTip, "MUSIC_NEEDS_NETWORK");
    const auto choose = [player = Ref(this), track] {
        if (!player)
            return;
        player->CloseLists();
        player->Choose(track);
    };
    if (SingleGameManager::GetNeedCacheHint(track))
        TipManager::OpenTip(TipType::ChooseTip, "30012000663", 0, choose);
    else
        choose();
}

void Meditation1::Choose(int track)
{
    HOTFIX(track);
    nowModel = RestTrack::Find(track);
    if (!nowModel)
        return;
    restChildId = track;
    Preferences::SetInt(LastKey(), track);
    title->SetText("@" + nowModel->mapName);
    effectTxt->SetText("@" + nowModel->biaoZhu);
    bg->SetSprite(nowModel->Background(bgSps));
    alltimeTxt->SetText(UIUtils::GetTimeStrToMS(int(nowModel->musicTime)));
    Scene1->SetActive(nowModel->IsStored());
    nowTime = 0;
    isReady = false;
    Show(true);

    NativeMusicTools::StopMusic(false);
    if (loading)
        loading->Destroy();
    loading = Object::New("Loading", object);
    const auto begins = [this] {
        isReady = true;
        if (!isPlaying)
            NativeMusicTools::PauseMusic();
        ShowStored(); // It may still be on its way, where the network is slow.
    };
    // It comes round without an end: so it goes on while the app sleeps.
    AudioManager::Instance()->PlayClipInBackground(
        loading->Add<UiEventListener>(), nowModel->Address(), std::to_string(track), begins, [this] { Lost(); }, true);
}

void Meditation1::ShowStored()
{
    HOTFIX();
    const bool isStored = nowModel && nowModel->IsStored();
    Scene1->SetActive(isStored);
    GameListMeditationGroup::refreshCacheStatu(id, restChildId, isStored);
}

void Meditation1::Lost()
{
    HOTFIX();
    if (loading)
        loading->Destroy();
    isReady = false;
    Show(false);
    NativeMusicTools::StopMusic(false);
    if (MiscUtils::IsNetworkConnecting())
        return TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
    TipManager::OpenTip(TipType::AlertTip, "30001000110", 0, [room = restRootNode] {
        if (room)
            room->Close(true);
    });
}

void Meditation1::ChangeMusic(bool isNext, int index)
{
    HOTFIX(isNext, index);
    const std::vector<RestTrack>& all = RestTrack::All();
    if (index >= 0 && index < std::ssize(all))
        return ChooseAsked(all[size_t(index)].mapId);
    const size_t count = all.size();
    size_t at = nowModel ? size_t(nowModel - all.data()) : 0;
    for (size_t i = 0; i < count; ++i) {
        at = (at + (isNext ? 1 : count - 1)) % count;
        if (all[at].CanPlay())
            return Choose(all[at].mapId);
    }
}

void Meditation1::GoOn()
{
    HOTFIX();
    if (!nowModel)
        return;
    const std::vector<RestTrack>& all = RestTrack::All();
    const size_t at = size_t(nowModel - all.data());
    for (size_t i = 1; i <= all.size(); ++i) {
        const RestTrack& next = all[(at + i) % all.size()];
        if (next.biaoZhu == nowModel->biaoZhu && next.CanPlay())
            return Choose(next.mapId);
    }
}

void Meditation1::ChangeDateId(int row)
{
    HOTFIX(row);
    const std::vector<RestTrack>& all = RestTrack::All();
    if (row < 0 || row >= std::ssize(all))
        return;
    const auto next =
        std::find_if(all.begin() + row + 1, all.end(), [](const RestTrack& one) { return one.CanPlay(); });
    if (next != all.end())
        return Choose(next->mapId);
    Show(false);
    nowTime = 0;
    NativeMusicTools::PauseMusic();
    NativeMusicTools::SeekToPosition(0);
}

void Meditation1::SetOpShow()
{
    HOTFIX();
    const bool isShown = !gameTop->IsActive();
    gameTop->SetActive(isShown);
    for (const Ref<Object>& one : opGo)
        one->SetActive(isShown);
}

void Meditation1::Show(bool isOn)
{
    isPlaying = isOn;
    stopIcon->SetActive(!isPlaying);
    playIcon->SetActive(isPlaying);
}

void Meditation1::Switch()
{
    HOTFIX();
    if (!nowModel)
        return;
    if (!isReady && !loading) // It could not be had.
        return Choose(restChildId);
    Show(!isPlaying);
    if (!isReady)
        return;
    if (isPlaying)
        NativeMusicTools::ContinuePlay();
    else
        NativeMusicTools::PauseMusic();
}

void Meditation1::Hold(bool isHeld)
{
    HOTFIX(isHeld);
    if (!isPlaying || !isReady)
        return;
    if (isHeld)
        NativeMusicTools::PauseMusic();
    else
        NativeMusicTools::ContinuePlay();
}

void Meditation1::OnSeek()
{
    HOTFIX();
    isChange = false;
    if (!nowModel || !isReady)
        return;
    nowTime = musicSlider->Value() * nowModel->musicTime;
    NativeMusicTools::SeekToPosition(int(nowTime * 1000));
    if (!isPlaying)
        Switch();
}

void Meditation1::Update()
{
    HOTFIX();
    if (finishClockTime > 0) {
        const int left = int(std::max(0., finishClockTime - Clock::real));
        clockText->SetText(UIUtils::GetTimeStrToHMS(left));
        if (left == 0) {
            finishClockTime = 0;
            return restRootNode->FallAsleep();
        }
    }
    crash->SetActive(isPlaying && (!isReady || NativeMusicTools::IsWaiting()));
    ripple->SetActive(isPlaying && !crash->IsActive());
    if (!nowModel)
        return;
    if (isReady && !isChange) {
        constexpr float atEnd = 2;
        const float before = std::exchange(nowTime, float(NativeMusicTools::GetMusicPosition()) / 1000);
        if (!isLooped && nowTime < std::min(atEnd, before) && before > nowModel->musicTime - atEnd)
            return GoOn();
    }
    const float whole = nowModel->musicTime; // 0: The table does not tell.
    const float part = isChange ? musicSlider->Value() : whole > 0 ? nowTime / whole : 0;
    nowTimeTxt->SetText(UIUtils::GetTimeStrToMS(int(part * whole)));
    if (!isChange)
        musicSlider->SetValue(part);
}

// ---- Around it ----

bool Meditation1::CloseLists()
{
    HOTFIX();
    return musicPnl->Exit() || meditationlist->Close() || clock->Close();
}

void Meditation1::SetClock()
{
    HOTFIX();
    const int seconds = clock->IsStartClock ? clock->Seconds() : 0;
    finishClockTime = seconds ? Clock::real + seconds : 0;
    clockPlate->SetActive(seconds > 0);
    Screen::SetSleeps(seconds > 0 || !EternalAppObject::Instance->isNeverSleep);
    if (seconds)
        NativeMusicTools::SetStopTimer( // also in the background
            MiscUtils::GetMillisecondsTimeStampByDateTime(Now() + std::chrono::seconds(seconds)));
    else
        NativeMusicTools::ClearStopTimer();
}
