#include "framework/AudioManager.h"
#include "framework/BundleManager.h"
#include "framework/ShareManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/evaluation/EvaChoosePanel.h"
#include "pages/evaluation/EvaQuestion.h"
#include "pages/home/TrainPanl.h"
#include "pages/parents/ParentsControlNode.h"
#include "pages/plan/GameMoreListNode.h"
#include "pages/reports/GrowthReportNode.h"
#include "stage/Film.h"
#include "stage/HotFix.h"
#include "utils/WavUtility.h"

// Modules know these by names that the app itself does without: it has the same elsewhere, or in other pieces.

namespace AudioUtils = WavUtility;
CALLS(AudioUtils::FromAudioClip, AudioUtils::SaveAudioClip, AudioUtils::FormatCode, AudioUtils::BytesPerSample,
    AudioUtils::BlockSize, AudioUtils::BitDepth)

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

static void Refresh(Ref<ParentsControlNode> settings) { settings->Refresh(); }

static const HotModule::Word names[] = {
    { "AudioManager.musicVolume", Sounding<&AudioManager::GetMusicVolume, &AudioManager::SetMusicVolume>::Call },
    { "AudioManager.soundVolume", Sounding<&AudioManager::GetSoundVolume, &AudioManager::SetSoundVolume>::Call },
    { "AudioManager.musicMute", Sounding<&AudioManager::GetMusicMute, &AudioManager::SetMusicMute>::Call },
    { "AudioManager.soundMute", Sounding<&AudioManager::GetSoundMute, &AudioManager::SetSoundMute>::Call },

    { "Film.PrepareForUrl", [](Ref<Film> film, std::string address) { film->Open(address); } },
    { "Film.PrepareForClip", [](Ref<Film> film, std::string name) { film->Open(name); } },
    { "Film.TogglePlayPause", [](Ref<Film> film) { film->IsPlaying() ? film->Pause() : film->Play(); } },
    { "Film.SetPlaybackSpeed", [](Ref<Film> film, float speed) { film->SetSpeed(speed); } },
    { "Film.Seek", // to a part of it, 0 to 1
        [](Ref<Film> film, float part) { film->SetPosition(std::clamp(part, 0.f, 1.f) * film->Length()); } },
    { "Film.SetTime", [](Ref<Film> film, int seconds) { film->SetPosition(float(seconds)); } },

    { "ParentsControlNode.RefreshBindWQStatus", Refresh },
    { "ParentsControlNode.RefreshBindPhone", Refresh },
    { "ParentsControlNode.RefreshSetPswd", Refresh },
    { "ParentsControlNode.ExitBtnShowOrNot", Refresh },
    { "TrainPanl.ClickTran",
        [](Ref<TrainPanl>, protocol::TrainingCampEnum camp) { GameMoreListNode::OpenNode(camp); } },

    { "EvaChoosePanel.RequestUserSurveyReportC2S", // and shows it
        [](Ref<EvaChoosePanel> panel, protocol::SurveyReportEnum kind) { panel->onReport(kind); } },
    { "EvaQuestion.ResetAudio", [](Ref<EvaQuestion> question) { question->PlayAudio(); } },
    { "EvaQuestion.MusicUrl",
        [](Ref<EvaQuestion>, std::string clip) { return AddressOf(NetWorkConfigUtils::EvaVoiceUrl(), clip); } },
    { "EvaQuestionManager.GetQuestionImage",
        [](std::string name) {
            return BundleManager::GetSprite(name, BundleManager::GetSpriteBundle("DeepEvaluation", "CommonResources"));
        } },
    { "GrowthReportNode.SuggestUrl",
        [](Ref<GrowthReportNode>, std::string clip) { return AddressOf(NetWorkConfigUtils::ReportVoiceUrl(), clip); } },

    { "ShareManager.ShareBurialPoint", // tells the server that something was shared
        [] {
            protocol::Msg_C2S report = MessageProcessor::Request(protocol::REPORT_SHARE_C2S);
            report.mutable_reportshare()->set_pagename(*ShareManager::shareComponent);
            MessageProcessor::SendMessage(report);
        } },
    { "ThirdPartySdkManager.IsWechatInstalled_", ThirdPartySdkManager::IsWechatInstalled },
    { "ThirdPartySdkManager.RequestInstallApkPermission", ThirdPartySdkManager::RequestInstallApk },
};
