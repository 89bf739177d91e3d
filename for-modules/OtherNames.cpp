#include "for-modules/OtherNames.h"
#include "account/NewGuideManager.h"
#include "account/PhoneBinding.h"
#include "account/PhoneCode.h"
#include "account/UserInfoModel.h"
#include "for-modules/LuaValue.h"
#include "framework/AudioManager.h"
#include "framework/BundleManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/EternalAppObject.h"
#include "framework/NewContent.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/RedManager.h"
#include "framework/RuntimeTool.h"
#include "framework/Screenshots.h"
#include "framework/ShareManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipItem.h"
#include "framework/UIUtils.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/FirstGuideObj1.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/LevelGroups.h"
#include "games/framework/LibertyPnl.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/framework/TaskPnl.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/assessments/TestPanel.h"
#include "pages/evaluation/EvaChoosePanel.h"
#include "pages/evaluation/EvaQuestion.h"
#include "pages/home/GameListPanl.h"
#include "pages/home/GuideTip.h"
#include "pages/home/MainPage.h"
#include "pages/home/TrainPanl.h"
#include "pages/parents/MyPanl.h"
#include "pages/parents/ParentsControlNode.h"
#include "pages/parents/ParentsVerifyNode.h"
#include "pages/parents/PersonalDataNode.h"
#include "pages/parents/TimeLimit.h"
#include "pages/plan/GameMoreListNode.h"
#include "pages/plan/TrainingRemaindNode.h"
#include "pages/reports/GrowthReportNode.h"
#include "pages/rest/Meditation1.h"
#include "pages/share/ShareNode.h"
#include "pages/start/StartPage.h"
#include "pages/start/UpdateVersionNode.h"
#include "pages/wardrobe/DressUpNode.h"
#include "stage/Film.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/ScrollView.h"
#include "stage/Slider.h"
#include "stage/Toggle.h"
#include "utils/Folders.h"
#include "utils/MessageDispatcher.h"
#include "utils/MiscUtils.h"
#include "utils/StringUtils.h"
#include "utils/WavUtility.h"
#include "widgets/AnnularSlider.h"
#include "widgets/CommonAnimation.h"
#include "widgets/HollowOutMask.h"
#include "widgets/RadioButton.h"
#include "widgets/SequenceAnimation.h"
#include <filesystem>
#include <fmt/format.h>

// Modules know these by names that the app itself does without: it has the same elsewhere, or in other pieces.

namespace AudioUtils = WavUtility;
CALLS(AudioUtils::SaveAudioClip, AudioUtils::FormatCode, AudioUtils::BytesPerSample, AudioUtils::BlockSize,
    AudioUtils::BitDepth)

// The bytes of a WAV file; or where the app's data has one of this name, which is made if it is not there
static std::string ToWav(Clip clip, std::optional<std::string>) { return WavUtility::FromAudioClip(clip); }
static std::string ToNamedWav(Clip clip, bool isSaved, std::string name, std::optional<std::string> folder)
{
    if (!isSaved)
        return WavUtility::FromAudioClip(clip);
    const Path file = fmt::format("{}/{}/{}.wav", Folders::Data(), folder.value_or("recordings"), name);
    if (!std::filesystem::exists(file))
        if (const Result<void> written = WriteFile(file, WavUtility::FromAudioClip(clip)); !written)
            throw std::runtime_error(written.error().text);
    return file;
}
// The same under the time of now
static std::string ToWavOfNow(Clip clip, bool isSaved, std::string folder)
{
    if (!isSaved)
        return WavUtility::FromAudioClip(clip);
    const Result<Path> file = WavUtility::SaveAudioClip(clip, folder);
    return file ? *file : throw std::runtime_error(file.error().text);
}

// audio:musicVolume() reads it, audio:musicVolume(0.5) sets it.
template <auto get, auto set> struct Sounding {
    using Type = std::invoke_result_t<decltype(get), AudioManager&>;
    static Type Call(Ref<AudioManager> audio, std::optional<Type> wanted)
    {
        if (wanted)
            ((*audio).*set)(*wanted);
        return ((*audio).*get)();
    }
};

// ".../[id].mp3" of the clip 7
static std::string AddressOf(std::string address, const std::string& clip)
{
    return address.replace(address.find("[id]"), std::string_view("[id]").size(), clip);
}

// A file of the app's own, or the bytes of one; they may begin so many samples later, and their end comes first then.
static Clip ReadClip(std::string what, std::optional<int> offset, std::optional<std::string> name)
{
    if (!what.starts_with("RIFF")) {
        const Path file = std::filesystem::path(what).lexically_normal();
        if (file.starts_with(Folders::Data() + "/") || file.starts_with(Folders::Program() + "/"))
            return Clip::Open(file);
        WriteLog(LogKind::Warning, "no file of the app: " + what);
        return {};
    }
    if (constexpr size_t depth = 34; what.size() > depth + 1 && what.compare(12, 4, "fmt ") == 0) {
        const int bits = uint8_t(what[depth]) | uint8_t(what[depth + 1]) << 8;
        if (bits != 8 && bits != 16 && bits != 24 && bits != 32)
            throw std::invalid_argument(fmt::format("{} bit depth is not supported.", bits));
    }
    const Clip clip = Clip::Read(name.value_or("wav"), std::move(what));
    if (!clip || offset.value_or(0) <= 0)
        return clip;
    std::vector<float> samples = clip.Samples();
    std::ranges::rotate(samples, samples.end() - *offset % clip.Length() * clip.Channels());
    return Clip::Of(clip.Name(), std::move(samples), clip.Channels(), clip.Rate());
}

// How many names there are in a table, or in the enumeration of this name
static int GetEnumCount(Json names)
{
#define COUNTED(E) { #E, int(std::size(Value<E>::names)) },
    static constexpr std::pair<std::string_view, int> own[] = { ST_EACH(COUNTED, TipType, LanguageType, RedType,
        InterfaceType, PermissionCode, ParentsVerifyType, SetResetPswdType, SingleGameStatu, DisappearType, CASpace) };
#undef COUNTED
    if (!names.IsText())
        return int(names.Properties().size());
    const std::string name = names.Text();
    for (const auto& [known, count] : own)
        if (known == name)
            return count;
    const auto* ofMessages = protocol::Msg_C2S::descriptor()->file()->FindEnumTypeByName(name);
    return ofMessages ? ofMessages->value_count() : 0;
}

static const HotModule::Word names[] = {
    { "AudioManager.musicVolume", Sounding<&AudioManager::GetMusicVolume, &AudioManager::SetMusicVolume>::Call },
    { "AudioManager.soundVolume", Sounding<&AudioManager::GetSoundVolume, &AudioManager::SetSoundVolume>::Call },
    { "AudioManager.musicMute", Sounding<&AudioManager::GetMusicMute, &AudioManager::SetMusicMute>::Call },
    { "AudioManager.soundMute", Sounding<&AudioManager::GetSoundMute, &AudioManager::SetSoundMute>::Call },

    { "OutLineGameManager.GetStar",
        [](Ref<OutLineGameManager> won, int level, int game) { return won->GetStar(level, game); } },
    { "OutLineGameManager.GetStar", // The record in front says nothing here.
        [](Ref<OutLineGameManager> won, LuaValue, int level, int game) { return won->GetStar(level, game); } },

    { "Film.PrepareForUrl", "Open" },
    { "Film.PrepareForClip", "Open" },
    { "Film.TogglePlayPause", [](Ref<Film> film) { film->IsPlaying() ? film->Pause() : film->Play(); } },
    { "Film.SetPlaybackSpeed", "SetSpeed" },
    { "Film.Seek", // to a part of it, 0 to 1
        [](Ref<Film> film, float part) { film->SetPosition(std::clamp(part, 0.f, 1.f) * film->Length()); } },
    { "Film.NormalizedTime",
        [](Ref<Film> film) { return film->Length() > 0 ? film->Position() / film->Length() : 0; } },
    { "Film.Duration", [](Ref<Film> film) { return int(film->Length()); } },
    { "Film.Time", [](Ref<Film> film) { return int(film->Position()); } },
    { "Film.Volume", "volume" },
    { "Film.IsPrepared", "IsReady" },
    { "Film.OnPrepared", "onReady" },
    { "Film.OnStartedPlaying", "onPlay" },
    { "Film.OnFinishedPlaying", "onEnd" },
    { "Film.SetTime", [](Ref<Film> film, int seconds) { film->SetPosition(float(seconds)); } },

    { "ParentsControlNode.RefreshBindPhone", "RefreshBindWQStatus" },

    { "StartPage.RecordDownLoadKey", [] { return EternalAppObject::Instance->RecordDownLoadKey(); } },
    { "TimeLimitTimerNew.Init", "Resume" },
    { "TimeLimitTimerNew.Release", // The next Instance() makes another one.
        [] { TimeLimitTimerNew::Instance()->object->Destroy(); } },
    { "ParentsControlNode.CloseRecommendFriend", [](Ref<ParentsControlNode>) { NodeManager::CloseNode<ShareNode>(); } },
    { "StartPage.VerifyCode", EternalAppObject::VerifyCode },
    { "EternalAppObject.LoadBundle", // in place of the one that was held; only pictures (1) come so
        [](SpriteBundle, std::string name, int kind) -> SpriteBundle {
            return kind == 1 ? BundleManager::GetSpriteBundle("Common/" + name, "CommonResources") : nullptr;
        } },
    { "EternalAppObject.GetActiveState", [] { return MiscUtils::GetCurrentPlatform() == "Android"; } },
    { "UpdateVersionNode.InstallApp",
        [](Ref<UpdateVersionNode>, std::string path) { ThirdPartySdkManager::InstallApk(path); } },
    { "RedItem.RegistRedItem", [](Ref<RedItem> dot) { RedManager::RegisterRedDot({}, dot); } },
    { "RedItem.GetRedTypes", [](Ref<RedItem> dot) { return dot->redTypes; } },
    { "HollowOutMask.IsRaycastLocationValid", // whether a tap there ends at the mask
        [](Ref<HollowOutMask> mask, Vec2 at) { return mask->Covers(mask->object->OnPlane(at)); } },
    { "BriefTeach.RefreshView", "Init" },
    { "LibertyPnl.GetNextTask", [](Ref<LibertyPnl>) { return SingleGameManager::Instance().GetNextTask(); } },
    { "LibertyPnl.GetNextMoreTrainTask", [](Ref<LibertyPnl>) { return TaskPnl::NextMoreTrainTask(); } },
    { "GameListPanl.LoadRest",
        [](Ref<GameListPanl>, protocol::RequestUserMusic_S2C wanted) {
            Doors::music(wanted.musicid(), wanted.musicsubid());
        } },
    { "MainPage.ChangeDefStatus", // of a tab: its icon rests
        [](Ref<MainPage>, Ref<SequenceAnimation> icon) { icon->Rewind(); } },
    { "DressUpNode.GetHeadIndexBySkuid", // chooses what the child wears
        [](Ref<DressUpNode> room) { room->RefreshSimpleInfo(UserInfoModel::Instance().simple); } },

    { "EvaChoosePanel.RequestUserSurveyReportC2S", // and shows it
        [](Ref<EvaChoosePanel> panel, protocol::SurveyReportEnum kind) { panel->onReport(kind); } },
    { "EvaQuestionManager.GetListByJsonData", // "1,2,3"
        [](std::string text) {
            std::vector<int> numbers;
            for (const std::string& part : Util::StringUtils::Split(text, ','))
                numbers.push_back(std::stoi(part));
            return numbers;
        } },
    { "EvaQuestion.ResetAudio", "PlayAudio" },
    { "EvaQuestion.MusicUrl",
        [](Ref<EvaQuestion>, std::string clip) { return AddressOf(NetWorkConfigUtils::EvaVoiceUrl(), clip); } },
    { "GrowthReportNode.SuggestUrl",
        [](Ref<GrowthReportNode>, std::string clip) { return AddressOf(NetWorkConfigUtils::ReportVoiceUrl(), clip); } },

    { "MiscUtils.GetEnumCount", GetEnumCount },
    { "FirstGuideObj1.Init", // The hand shows the panel's way to the plan.
        [](Ref<FirstGuideObj1> guide, Ref<TrainPanl> panel) { guide->Init(panel->taskModelBtn, panel->arrival); } },
    { "AudioUtils.ToAudioClip", ReadClip },
    { "AudioUtils.FromAudioClip", ToWav },
    { "AudioUtils.FromAudioClip", ToNamedWav },
    { "WavUtility.FromAudioClip", ToWav },
    { "WavUtility.FromAudioClip", ToWavOfNow },
    { "ShareManager.ShareBurialPoint", // tells the server that something was shared
        [] {
            protocol::Msg_C2S report = MessageProcessor::Request(protocol::REPORT_SHARE_C2S);
            report.mutable_reportshare()->set_pagename(*ShareManager::shareComponent);
            MessageProcessor::SendMessage(report);
        } },
    { "ThirdPartySdkManager.IsWechatInstalled_", ThirdPartySdkManager::IsWechatInstalled },
    { "ThirdPartySdkManager.installApkAction", // what follows once installing is allowed; without a function it does
        [](std::optional<Then> then) {
            if (then)
                ThirdPartySdkManager::installApkAction = *then;
            else
                ThirdPartySdkManager::installApkAction();
        } },
};

// ---- What screens have inside ----

template <class T> static Ref<T> PartOf(Ref<Node> screen) // which each of them has
{
    if (const Ref<T> part = screen->object->FindBelow<T>(Object::WithHidden))
        return part;
    throw std::logic_error("this screen has no such part");
}

OTHER_NAMES(StartPage) = {
    { "StartPage.DeleteObsoleteFiles", // While newer ones are still on their way, the old ones serve.
        [](Ref<StartPage> page) {
            if (!std::filesystem::exists(NewContent::Folder()))
                NewContent::TakeOver(page->obsolete);
        } },
};
OTHER_NAMES(TrackPlayer) = {
    { "TrackPlayer.currentPlayingCount",
        [](Ref<TrackPlayer> player) {
            return int(std::ranges::count(player->runs, false, [](const auto& run) { return run->isOver; }));
        } },
};
OTHER_NAMES(PhoneCode) = {
    { "LoginNode.SetCountdownActiveState",
        [](Ref<Node> screen, bool isShown) { PartOf<PhoneCode>(screen)->SetCountdownActiveState(isShown); } },
    { "BindWQNode.SetCountdownActiveState",
        [](Ref<Node> screen, bool isShown) { PartOf<PhoneCode>(screen)->SetCountdownActiveState(isShown); } },
    { "SetResetPasswordNode.SetCountdownActiveState",
        [](Ref<Node> screen, bool isShown) { PartOf<PhoneCode>(screen)->SetCountdownActiveState(isShown); } },
    { "ForgetPasswordNode.SetCountdownActiveState",
        [](Ref<Node> screen, bool isShown) { PartOf<PhoneCode>(screen)->SetCountdownActiveState(isShown); } },
};
OTHER_NAMES(PhoneBinding) = {
    { "BindWQNode.SendVerCode", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->SendVerCode(); } },
    { "BindWQNode.RequestCheckPhoneCode",
        [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->RequestCheckPhoneCode(); } },
    { "BindWQNode.NewBind", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->NewBind(); } },
    { "BindWQNode.CutDownAndRequestPhoneCode",
        [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->phone->RequestCode(); } },
    { "BindWQNode.BindChackPhoneCodeLogic", // The code was right.
        [](Ref<Node> screen) {
            protocol::Msg_S2C answer;
            answer.mutable_commonresult()->set_success(true);
            PartOf<PhoneBinding>(screen)->BindChackPhoneCodeLogic(answer);
        } },
    { "BindWQNode.RequestPhoneRegisteredStatusC2S",
        [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->RequestPhoneRegisteredStatusC2S(); } },
    { "BindWQNode.CheckNewPhoneIsRegistLogic",
        [](Ref<Node> screen, bool isRegistered) {
            PartOf<PhoneBinding>(screen)->CheckNewPhoneIsRegistLogic(isRegistered);
        } },
    { "BindWQNode.BtnStatus", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->BtnStatus(); } },
    { "BindPhoneNode.SendVerCode", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->SendVerCode(); } },
    { "BindPhoneNode.NewBind", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->NewBind(); } },
    { "BindPhoneNode.JudgeLoginBtnStatus", [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->BtnStatus(); } },
    { "BindPhoneNode.JudgePhoneTextNull", // The button that empties the number goes by it.
        [](Ref<Node> screen) { PartOf<PhoneBinding>(screen)->phone->inputPhone->onChange(); } },
};
OTHER_NAMES(EvaQuestion) = {
    { "EvaQuestion.IsPlayAudio", // true goes on where false has stopped it
        [](Ref<EvaQuestion> question, std::optional<bool> isOn) {
            if (isOn)
                *isOn ? question->GoOnReading() : question->StopAudio();
            return question->reading.IsRunning();
        } },
};
OTHER_NAMES(EvaQuestionAnswer) = {
    { "EvaQuestionAnswer.SwitchChooseState", // chosen or not, and tells which
        [](Ref<EvaQuestionAnswer> answer) {
            const bool isChosen = !answer->SeletedImage->IsActive();
            answer->SeletedImage->SetActive(isChosen);
            return isChosen;
        } },
    { "EvaQuestionAnswer.SetView", [](Ref<EvaQuestionAnswer> answer) { answer->answerText->Redraw(); } },
    { "EvaQuestionAnswer.SetCenter",
        [](Ref<EvaQuestionAnswer> answer) {
            answer->answerText->align = Align::Centre;
            answer->answerText->upright = Upright::Middle;
            answer->answerText->Redraw();
        } },
};
OTHER_NAMES(TestPanel) = {
    { "TestPanel.CreatItem", "Show" }, // for each assessment of the server's list
    { "TestPanel.AddScrollAction",     // hears where the list stands, whenever it moves
        [](Ref<TestPanel> panel, std::function<void(Vec2)> heard) {
            panel->scrollRect->onMove.Set(
                panel.Get(), heard ? std::move(heard) : [](Vec2) {});
        } },
};
OTHER_NAMES(LevelGroups) = {
    { "GameReadyNode.GetGameLvLock", [](Ref<Node> screen) { PartOf<LevelGroups>(screen)->GetGameLvLock(); } },
};
OTHER_NAMES(GameReadyNode) = {
    { "GameReadyNode.CreateLvItem",
        [](Ref<GameReadyNode> node) {
            node->levelGroups->Open(node->mGameId);
            node->AskLevels();
        } },
    { "GameReadyNode.ClearChildren",
        [](Ref<GameReadyNode>, Ref<Object> parent) {
            if (parent)
                UIUtils::DestroyChildren(parent);
        } },
    { "GameReadyNode.Send", "AskLevels" },
    { "GameReadyNode.gameModel", [](Ref<GameReadyNode> node) { return node->gameModel; } },
    { "GameReadyNode.nowItems", [](Ref<GameReadyNode> node) { return node->nowItems; } },
    // The levels by difficulty
    { "GameReadyNode.GetConfig", [](Ref<GameReadyNode> node) { node->levelGroups->Open(node->mGameId); } },
    { "GameReadyNode.GetAge", [](Ref<GameReadyNode> node) { return node->levelGroups->GetAge(); } },
    { "GameReadyNode.isLock",
        [](Ref<GameReadyNode> node, int level, std::vector<int> enabled) {
            return node->levelGroups->isLock(level, enabled);
        } },
    { "GameReadyNode.isLock", // with the server's list: { { gameLevel = 2, star = 3 } }
        [](Ref<GameReadyNode> node, int level, std::vector<protocol::GameLevelStatus> won) {
            std::vector<int> enabled;
            for (const auto& one : won)
                enabled.push_back(one.gamelevel());
            return node->levelGroups->isLock(level, enabled);
        } },
    { "GameReadyNode.isLockOffline",
        [](Ref<GameReadyNode> node, int level, std::optional<OutLineGameManager::Model> won) { // of this record
            return won ? node->levelGroups->levels.IsOpenOffline(level, *won) : node->levelGroups->isLockOffline(level);
        } },
    { "GameReadyNode.CreatItem", [](Ref<GameReadyNode> node) { node->levelGroups->CreatItem(); } },
    { "GameReadyNode.hardGroupModels", [](Ref<GameReadyNode> node) { return node->levelGroups->levels.groups; } },
    { "GameReadyNode.lvStateModel", [](Ref<GameReadyNode> node) { return node->levelGroups->levels.lock; } },
    { "GameReadyNode.OutLineRefresh", // as this record of a game's stars has it, or the device's own
        [](Ref<GameReadyNode> node, std::optional<OutLineGameManager::Model> won) {
            won ? node->levelGroups->Refresh(*won) : node->levelGroups->OutLineRefresh();
        } },
};
OTHER_NAMES(GameCommonPnl) = {
    { "GameCommonPnl.ChangeScore", [](Ref<GameCommonPnl> bars, float by) { bars->GameModel()->ChangeScore(by); } },
    { "GameCommonPnl.PauseTimer", [](Ref<GameCommonPnl> bars) { bars->gameRootNode->currentGame->PauseTimer(); } },
    { "GameCommonPnl.ContinueTimer",
        [](Ref<GameCommonPnl> bars) { bars->gameRootNode->currentGame->ContinueTimer(); } },
    { "GameCommonPnl.ResetTimer", // The game's clock begins anew, and waits for StartTimer.
        [](Ref<GameCommonPnl> bars) {
            bars->gameRootNode->currentGame->PauseTimer();
            bars->gameRootNode->currentGame->gameModel->playTime = 0;
        } },
    { "GameCommonPnl.GetCurrentTime", // as the clock that is seen shows it
        [](Ref<GameCommonPnl> bars) {
            const Ref<SingleGameBase> game = bars->gameRootNode->currentGame;
            if (game && bars->gameTimer->object->IsShown())
                return game->TimeSpent();
            return game && bars->countdownTimer->object->IsShown() ? game->TimeLeft() : 0;
        } },
    { "GameCommonPnl.GetCurrentTimer", // the clock that is seen
        [](Ref<GameCommonPnl> bars) -> Ref<Label> {
            for (const Ref<Label>& clock : { bars->gameTimer, bars->countdownTimer })
                if (clock->object->IsShown())
                    return clock;
            return nullptr;
        } },
};
OTHER_NAMES(Toggle) = {
    { "RuntimeTool.TogSelectAnim", // Its mark moves while it is on.
        [](Ref<Toggle> toggle) {
            const Ref<CommonAnimation> mark = toggle && toggle->mark ? toggle->mark->Find<CommonAnimation>() : nullptr;
            if (!mark)
                return;
            mark->isAutoPlay = toggle->IsSet();
            if (toggle->IsSet())
                mark->Play();
        } },
};

// Of two tabs side by side: this one, or the other one
static void Choose(Ref<Toggle> tab, bool isThis)
{
    for (const Ref<Toggle>& one : tab->object->Parent()->FindAllBelow<Toggle>(Object::WithHidden))
        if ((one == tab) == isThis)
            return one->Set(true);
}

OTHER_NAMES(GrowthReportNode) = {
    { "GrowthReportNode.SuggestBtnClick", // a tap on the button, or so many seconds in which the suggestion is heard
        [](Ref<GrowthReportNode> node, std::optional<std::string> seconds) {
            if (!seconds)
                return node->PlaySuggestion();
            node->audioTime = std::stof(*seconds);
            node->count = node->Start(node->CountTime());
        } },
    // The six abilities, or what came of them on this day
    { "GrowthReportNode.ToggleEQChange", [](Ref<GrowthReportNode> node, bool isOn) { Choose(node->toggleEQ, isOn); } },
    { "GrowthReportNode.ToggleEstimateChange",
        [](Ref<GrowthReportNode> node, bool isOn) { Choose(node->toggleEQ, !isOn); } },
    { "GrowthReportNode.SetSuggestGuide", // brings what lies so far below into sight
        [](Ref<GrowthReportNode> node, float y) {
            const Ref<Object> content = node->scrollRect->content;
            content->SetAt({ content->At().x, y });
        } },
    { "GrowthReportNode.SendMessageUserAction", // The suggestion was found.
        [](Ref<GrowthReportNode> node) {
            NewGuideManager::Report(protocol::ACTION_NEW_REPORT);
            node->guide->object->SetActive(false);
            node->scrollRect->SetFree(true);
        } },
};
OTHER_NAMES(TrainPanl) = {
    { "TrainPanl.SetDayText", // 0 is Sunday
        [](Ref<TrainPanl>, int day) { return RuntimeTool::SetDayText(day, false); } },
};
OTHER_NAMES(MyPanl) = {
    { "MyPanl.OfflineTogStatus", [](Ref<MyPanl> panel) { panel->ShowOffline(); }, "ShowOffline" },
    { "MyPanl.RefreshOffLine", [](Ref<MyPanl> panel) { panel->ShowOffline(); }, "ShowOffline" },
    { "MyPanl.OnRequestFeedbackUnread", "OnCustomerServiceRedDotRefresh" },
};
OTHER_NAMES(ParentsVerifyNode) = {
    { "ParentsVerifyNode.ResetSlider", // unless it has been turned
        [](Ref<ParentsVerifyNode> gate) {
            if (gate->mAnnularSlider->NormalizedValue() < 0.99f)
                gate->mAnnularSlider->SetNormalizedValue(0);
        } },
    { "ParentsVerifyNode.RefreshOrInitSimpleInfo", // the child's picture, as it is now
        [](Ref<ParentsVerifyNode> gate) {
            RuntimeTool::LoadHeadbyHeadIdOrUrl([face = gate->circleImage](Sprite head) {
                if (face)
                    face->SetSprite(std::move(head));
            });
        } },
    { "ParentsVerifyNode.ShowHeadSprite",
        [](Ref<ParentsVerifyNode> gate, Sprite head) { gate->circleImage->SetSprite(head); } },
};
OTHER_NAMES(ParentsControlNode) = {
    // as the device remembers them
    { "ParentsControlNode.SetMusicStatusOffline",
        [](Ref<ParentsControlNode> node) { node->musicTog->Set(!AudioManager::Instance()->GetMusicMute()); } },
    { "ParentsControlNode.SetSoundStatusOffline",
        [](Ref<ParentsControlNode> node) { node->soundTog->Set(!AudioManager::Instance()->GetSoundMute()); } },
};
OTHER_NAMES(TrainingRemaindNode) = {
    { "TrainingRemaindNode.RadioBtnClick",
        [](Ref<TrainingRemaindNode> node) { node->radioBtn->SetValue(!node->radioBtn->IsTrue()); } },
};
OTHER_NAMES(Meditation1) = {
    { "Meditation1.ChooseMusic", [](Ref<Meditation1> player) { player->Choose(player->restChildId); } },
    { "Meditation1.IsStartClock", // the clock that ends the music
        [](Ref<Meditation1> player, std::optional<bool> starts) {
            if (starts) {
                player->clock->IsStartClock = *starts;
                player->SetClock();
            }
            return player->clock->IsStartClock;
        } },
    { "Meditation1.OnChangePlan", // so many seconds on, or back
        [](Ref<Meditation1> player, int seconds) {
            const float whole = player->nowModel ? player->nowModel->musicTime : 0;
            if (whole <= 0)
                return;
            player->musicSlider->SetValue(std::clamp(player->nowTime + float(seconds), 0.f, whole) / whole);
            player->OnSeek();
        } },
    { "Meditation1.OnSwich", // true: It pauses in any case.
        [](Ref<Meditation1> player, bool isEnd) {
            if (!isEnd || player->isPlaying)
                player->Switch();
        } },
};
static const HotModule::Word clockWords[] = {
    { "RestClock.hours", [](Ref<RestClock> clock) { return clock->Seconds() / 3600; } },
    { "RestClock.minutes", [](Ref<RestClock> clock) { return clock->Seconds() / 60 % 60; } },
};
