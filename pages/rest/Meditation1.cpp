#include "pages/rest/Meditation1.h"
#include "framework/AudioManager.h"
#include "framework/NativeMusicTools.h"
#include "framework/Session.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "net/NetWorkConfigUtils.h"
#include "pages/home/GameListMeditationPnl.h"
#include "pages/rest/MeditationList.h"
#include "pages/rest/RestMusicPnl.h"
#include "pages/rest/RestRootNode.h"
#include "stage/Clock.h"
#include "stage/Tween.h"
#include "utils/Preferences.h"
#include "widgets/UiEventListener.h"
#include <cmath>

COMPONENT(Meditation1, Component)

static std::string LastKey() { return *Session::userId + "Meditation"; }

int Meditation1::LastTrack()
{
    constexpr int first = 55010007;
    const RestTrack* last = RestTrack::Find(Preferences::GetInt(LastKey(), first));
    if (last && last->CanPlay())
        return last->mapId;
    const auto other = std::ranges::find_if(RestTrack::All(), &RestTrack::CanPlay);
    return other == RestTrack::All().end() ? first : other->mapId;
}

void Meditation1::Started()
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
    musicSlider->onPress.Add(this, [this] { isChange = true; });
    musicSlider->onRelease.Add<&Meditation1::OnSeek>(this);
    Start(Ripple());
    if (!nowModel)
        Choose(LastTrack());
}

// ---- What plays ----

void Meditation1::ChooseAsked(int track)
{
    HOTFIX(track);
    const RestTrack* wanted = RestTrack::Find(track);
    if (!wanted || track == restChildId)
        return;
    if (!wanted->CanPlay())
        return TipManager::OpenTip(TipType::SimpleTip, "无网络无法播放未缓存音乐");
    const auto choose = [player = Ref(this), track] {
        if (player && player->CloseLists())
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
    bg->SetSprite(bgSps.at(size_t(nowModel->backgroundId) - 1));
    alltimeTxt->SetText(UIUtils::GetTimeStrToMS(int(nowModel->musicTime)));
    nowTime = 0;
    isReady = false;
    Show(true);

    NativeMusicTools::PauseMusic();
    const bool wasStored = nowModel->IsStored();
    Scene1->SetActive(wasStored);
    crash->SetActive(!wasStored);
    if (loading)
        loading->Destroy();
    loading = Object::New("Loading", object);
    AudioManager::Instance()->PlayClipInBackground(
        loading->Add<UiEventListener>(), NetWorkConfigUtils::RestMusicUrl(), std::to_string(track),
        [this, track] {
            isReady = true;
            crash->SetActive(false);
            Scene1->SetActive(true);
            if (!isPlaying)
                NativeMusicTools::PauseMusic();
            GameListMeditationGroup::refreshCacheStatu(1, track, true);
        },
        [this] {
            crash->SetActive(false);
            Show(false);
            TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
        },
        true);
}

void Meditation1::ChangeMusic(bool isNext)
{
    HOTFIX(isNext);
    const std::vector<RestTrack>& all = RestTrack::All();
    const size_t count = all.size();
    size_t at = nowModel ? size_t(nowModel - all.data()) : 0;
    for (size_t i = 0; i < count; ++i) {
        at = (at + (isNext ? 1 : count - 1)) % count;
        if (all[at].CanPlay())
            return Choose(all[at].mapId);
    }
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
    if (!isReady && !isPlaying) // It had not come.
        return Choose(restChildId);
    Show(!isPlaying);
    if (isPlaying)
        NativeMusicTools::ContinuePlay();
    else
        NativeMusicTools::PauseMusic();
}

void Meditation1::OnSeek()
{
    HOTFIX();
    isChange = false;
    if (!nowModel || !isReady)
        return;
    nowTime = musicSlider->Value() * nowModel->musicTime;
    if (const int length = NativeMusicTools::GetMusicLength()) // Music comes round several times.
        NativeMusicTools::SeekToPosition(int(nowTime * 1000) % length);
}

void Meditation1::Update()
{
    if (finishClockTime > 0) {
        const int left = int(std::max(0., finishClockTime - Clock::real));
        clockText->SetText(UIUtils::GetTimeStrToHMS(left));
        if (left == 0) {
            finishClockTime = 0;
            return object->FindAbove<RestRootNode>()->Close(true);
        }
    }
    if (!nowModel)
        return;
    if (isPlaying && isReady && !isChange)
        nowTime += Clock::realStep;
    if (nowTime > nowModel->musicTime)
        return TrackEnded();
    const float part = isChange ? musicSlider->Value() : float(nowTime) / nowModel->musicTime;
    nowTimeTxt->SetText(UIUtils::GetTimeStrToMS(int(part * nowModel->musicTime)));
    if (!isChange)
        musicSlider->SetValue(part);
}

void Meditation1::TrackEnded()
{
    HOTFIX();
    if (!isLooped)
        return ChangeMusic(true);
    nowTime = 0;
    NativeMusicTools::SeekToPosition(0);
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
    if (seconds)
        NativeMusicTools::SetStopTimer(seconds); // also in the background
    else
        NativeMusicTools::ClearStopTimer();
}

Routine Meditation1::Ripple()
{
    constexpr float time = 1.5f;
    while (true) {
        ripple->SetActive(isPlaying && isReady);
        ScaleTo(ripple, 1.35f, time).From(0.95f);
        FadeTo(ripple, 0, time).From(1);
        WAIT(Seconds(time));
    }
}
