#include "pages/video/FilmNode.h"
#include "framework/AudioManager.h"
#include "framework/NativeMusicTools.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(FilmNode, Node)

void FilmNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(area)->onClick.Set(this, [this](Ref<Object>) { Tap(); });
    UIUtils::OnClick(btnPlay, [this] { Play(); });
    UIUtils::OnClick(btnReplay, [this] { Play(); });
    UIUtils::OnClick(btnPause, [this] { Pause(); });
    playSlider->onPress.Add(this, [this] { isDown = true; });
    playSlider->onRelease.Add<&FilmNode::Seek>(this);
    videoPlayer->onReady.Add(this, [this] {
        videoPlayer->Find<Picture>()->SetColor({ 1, 1, 1, 1 });
        playSlider->SetMost(float(videoPlayer->FrameCount() - 1));
        allTimeTxt->SetText(TimeText(int(videoPlayer->Length())));
    });
    videoPlayer->onFrame.Add<&FilmNode::ShowFrame>(this);
    videoPlayer->onEnd.Add<&FilmNode::End>(this);
    videoPlayer->onError.Add(this, [this](const std::string&) { Fail(); });
    Scene::onFocus.Add(this, [this](bool isBack) {
        if (!isBack)
            videoPlayer->Pause();
        else if (!isPause)
            videoPlayer->Play();
    });
}

// It is heard alone.
void FilmNode::Open()
{
    HOTFIX();
    Node::Open();
    NativeMusicTools::PauseMusic();
    AudioManager::Instance()->ClearAllTempAudio();
    AudioManager::Instance()->PauseMusic();
}

void FilmNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    videoPlayer->Pause();
    Node::Close(isActiveClose);
}

void FilmNode::PlayMovie(const std::string& from)
{
    HOTFIX(from);
    constexpr float patience = 10;
    videoPlayer->Open(from);
    Play();
    AfterReal(patience, [this] {
        if (!videoPlayer->IsReady())
            Fail();
    });
}

void FilmNode::Fail()
{
    HOTFIX();
    if (IsClosing())
        return;
    TipManager::OpenTip(TipType::AlertTip, "30001000110");
    Close(true);
}

void FilmNode::FullScreen(int frame, std::function<void(int frame)> closeCallback)
{
    HOTFIX(frame, closeCallback);
    btnClose->SetActive(false);
    btnReduce->SetActive(true);
    UIUtils::OnClick(btnReduce, [this, closeCallback = std::move(closeCallback)] {
        if (closeCallback)
            closeCallback(videoPlayer->Frame());
        Close(true);
    });
    if (frame <= 0)
        return;
    videoPlayer->onReady.Add(this, [this, frame] { videoPlayer->SetFrame(frame); });
    videoPlayer->SetFrame(frame); // It may be ready already.
}

// ---- What it shows ----

void FilmNode::Update()
{
    HOTFIX();
    const bool isLoading = !isPause && (!videoPlayer->IsPlaying() || videoPlayer->IsWaiting());
    loadingOj->SetActive(isLoading);
    btnPause->SetActive(!isPause && !isLoading && areBarsShown && isTapped);
    btnPlay->SetActive(isPause && !isOver);
    btnReplay->SetActive(isOver);
}

void FilmNode::AtEnd() { HOTFIX(); }

void FilmNode::ShowBars(bool areShown)
{
    constexpr float seconds = 0.3f;
    areBarsShown = areShown;
    MoveTo(topBar, { 0, areShown ? 0 : topBar->Size().y }, seconds);
    MoveTo(bottomBar, { 0, areShown ? 0 : -bottomBar->Size().y }, seconds);
}

void FilmNode::ShowFrame(int frame)
{
    if (!isDown)
        playSlider->SetValue(float(frame));
    currentTimeTxt->SetText(TimeText(int(videoPlayer->Position())));
}

std::string FilmNode::TimeText(int seconds)
{
    constexpr int hour = 3600;
    return seconds < hour ? UIUtils::GetTimeStrToMS(seconds) : UIUtils::GetTimeStrToHMS(seconds);
}

// ---- What the child does ----

void FilmNode::Tap()
{
    HOTFIX();
    isTapped = true;
    ShowBarsAWhile();
}

void FilmNode::ShowBarsAWhile()
{
    constexpr float seen = 3;
    ShowBars(true);
    Stop(hiding);
    hiding = AfterReal(seen, [this] {
        if (!isPause && !isDown)
            ShowBars(false);
    });
}

void FilmNode::Play()
{
    HOTFIX();
    isPause = isOver = isTapped = false;
    videoPlayer->Play();
    ShowBarsAWhile();
}

void FilmNode::Pause()
{
    HOTFIX();
    isPause = true;
    videoPlayer->Pause();
}

void FilmNode::Seek()
{
    HOTFIX();
    isDown = false;
    videoPlayer->SetFrame(int(playSlider->Value()));
    if (std::exchange(isOver, false) || !isPause)
        Play();
}

void FilmNode::End()
{
    HOTFIX();
    isPause = isOver = true;
    ShowBars(true);
    AtEnd();
}
