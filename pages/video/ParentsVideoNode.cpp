#include "pages/video/ParentsVideoNode.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/EternalAppObject.h"
#include "framework/MultilingualManager.h"
#include "framework/NativeMusicTools.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "pages/rest/RestClock.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(ParentsVideoItem, Component)
COMPONENT(ParentsVideoNode, Node)

static constexpr float soon = 2;

static const Table courses { "ParentClassDataConfig", ColumnsOf<ParentClass>() };

void ParentsVideoNode::Init()
{
    HOTFIX();
    Node::Init();
    if (const Json* table = CommonConfigManager::GetCacheData("ParentClassDataConfig"))
        rows = RowsOf<ParentClass>(*table);

    UiEventListener::Get(Click)->onClick.Set(this, [this](Ref<Object>) { Tap(); });
    for (const Ref<Object>& type : { singleType, listType })
        UIUtils::OnClick(type->Child("Button"), [this] { ChangeType(); });
    UIUtils::OnClick(backBtn, [this] { ClosePlayer(); });
    UIUtils::OnClick(nextBtn, [this] { GoBy(1); });
    UIUtils::OnClick(lastBtn, [this] { GoBy(-1); });
    UIUtils::OnClick(videoListBtn, [this] { ShowList(); });
    UIUtils::OnClick(clockBtn, [this] { clock->OnSwich(); });
    clock->action.Add(this, [this] {
        Stop(sleeping);
        if (clock->IsStartClock)
            sleeping = AfterReal(float(clock->Seconds()), [this] {
                ClosePlayer();
                AudioManager::Instance()->PauseMusic(); // It would wake who fell asleep.
                Screen::SetSleeps(true);
            });
    });
    slider->onPress.Add(this, [this] {
        isDown = true;
        film->Pause();
    });
    slider->onChange.Add(this, [this](float part) {
        if (isDown)
            film->SetPosition(part * film->Length());
    });
    slider->onRelease.Add(this, [this] {
        isDown = false;
        if (slider->Value() >= 1 && !isPause) // A film that stands at its end would begin anew.
            return End();
        film->SetPosition(slider->Value() * film->Length());
        SetPause(isPause);
    });
    film->onReady.Add(this, [this] {
        film->Find<Picture>()->SetColor({ 1, 1, 1, 1 });
        film->SetPosition(float(parentCourses[cur].watchtime()));
        allTime->SetText(UIUtils::GetTimeStrToMS(int(film->Length())));
    });
    film->onEnd.Add<&ParentsVideoNode::End>(this);
    film->onError.Add(this, [this](const std::string&) { Fail(); });
    Scene::onFocus.Add(this, [this](bool isBack) {
        if (cur < 0)
            return;
        if (!isBack) {
            film->Pause();
            ReportParentCourseRecord(); // The app may not come back.
        } else if (!isPause) {
            film->Play();
        }
    });
}

void ParentsVideoNode::Open()
{
    HOTFIX();
    Node::Open();
    NativeMusicTools::PauseMusic();
    MessageProcessor::Hear<&ParentsVideoNode::Fill>(this, protocol::REQUEST_PARENT_COURSE_LIST_S2C);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PARENT_COURSE_LIST_C2S);
    MessageProcessor::Await(this, msg, nullptr, [this] { none->SetActive(true); }, { .how = Asking::UntilAnswered });
}

// ---- The courses ----

const ParentClass* ParentsVideoNode::RowOf(int id) const
{
    const auto row = std::ranges::find(rows, id, &ParentClass::ID);
    return row == rows.end() ? nullptr : &*row;
}

Ref<ParentsVideoItem> ParentsVideoNode::AddItem(
    const Ref<ParentsVideoItem>& from, Ref<Object> into, const ParentClass& row)
{
    const Ref<ParentsVideoItem> made = from->object->Copy(into)->Find<ParentsVideoItem>();
    made->icon->SetSprite(GetSpriteByDefaultAB(row.IconName));
    made->title->SetText(MultilingualManager::GetTextDescribeFromId(row.ListName));
    made->object->SetActive(true);
    return made;
}

static std::string Audience(int count)
{
    constexpr int many = 10000;
    return count >= many ? fmt::format("{:.1f}万人已观看", float(count) / many)
        : count > 0      ? fmt::format("{}人已观看", count)
                         : "";
}

// A course that this app does not know yet is left out.
void ParentsVideoNode::Fill(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    if (!parentCourses.empty())
        return;
    for (const protocol::ParentCourse& course : answer.requestparentcourselist().parentcourse()) {
        const ParentClass* row = RowOf(course.courseid());
        if (!row)
            continue;
        parentCourses.push_back(course);
        const Ref<ParentsVideoItem> card = AddItem(item, itemRoot, *row);
        card->note->SetText(Audience(course.joinnum()));
        card->note->object->SetActive(course.joinnum() > 0);
        UIUtils::OnClick(card->object, [this, course] { ChangeId(course); });
        items.push_back(AddItem(listItem, listItemRoot, *row));
        UIUtils::OnClick(items.back()->object, [this, course] {
            listPanl->SetActive(false);
            ChangeId(course);
        });
    }
    none->SetActive(parentCourses.empty());
    text->SetText(fmt::format("(共{}节)", parentCourses.size()));
}

void ParentsVideoNode::ShowList()
{
    HOTFIX();
    listPanl->SetActive(true);
    for (int i = 0; i < int(items.size()); ++i) {
        const protocol::ParentCourse& course = parentCourses[i];
        const int length = RowOf(course.courseid())->Time;
        const int part = course.isfinish() ? 100 : length > 0 ? std::min(course.watchtime() * 100 / length, 100) : 0;
        items[i]->isPlaying->SetActive(i == cur);
        items[i]->note->SetText(i == cur ? "" : fmt::format("观看{}%", part));
    }
}

// ---- The player ----

void ParentsVideoNode::GoBy(int way)
{
    const int count = int(parentCourses.size());
    ChangeId(parentCourses.at(size_t((cur + way + count) % count)));
}

void ParentsVideoNode::ChangeId(const protocol::ParentCourse& wanted)
{
    HOTFIX(wanted);
    const auto found = std::ranges::find(parentCourses, wanted.courseid(), &protocol::ParentCourse::courseid);
    const int place = int(found - parentCourses.begin());
    const protocol::ParentCourse& course = parentCourses.at(size_t(place)); // as far as it was watched
    if (place == cur)
        return SetPause(false);
    if (cur >= 0)
        ReportParentCourseRecord();
    else
        controls->SetActive(false);
    cur = place;
    EternalAppObject::Instance->KeepAwake();
    const ParentClass& row = *RowOf(course.courseid());
    playPanl->SetActive(true);
    AudioManager::Instance()->PauseMusic();
    Title->SetText(MultilingualManager::GetTextDescribeFromId(row.ListName));
    nowTime->SetText(UIUtils::GetTimeStrToMS(course.watchtime()));
    allTime->SetText(UIUtils::GetTimeStrToMS(row.Time));
    film->Find<Picture>()->SetColor({ 1, 1, 1, 0 });
    film->Open(NetWorkConfigUtils::FileUrl(row.Data));
    SetPause(false);
    constexpr float patience = 10;
    Stop(waiting);
    waiting = AfterReal(patience, [this] {
        if (!film->IsReady())
            Fail();
    });
}

void ParentsVideoNode::Fail()
{
    HOTFIX();
    TipManager::OpenTip(TipType::AlertTip, "30001000110");
    ClosePlayer();
}

void ParentsVideoNode::ReportParentCourseRecord()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_PARENT_COURSE_RECORD_C2S);
    protocol::ReportParentCourseRecord_C2S& report = *msg.mutable_reportparentcourserecord();
    const protocol::ParentCourse& course = parentCourses.at(size_t(cur));
    report.set_courseid(course.courseid());
    report.set_watchtime(course.watchtime());
    report.set_isfinish(course.isfinish());
    OfflineManager::Instance()->SendSafely("ParentCourse" + std::to_string(report.courseid()), msg);
}

void ParentsVideoNode::ClosePlayer()
{
    HOTFIX();
    if (cur < 0)
        return;
    film->Pause();
    ReportParentCourseRecord();
    cur = -1;
    film->Close();
    Stop(waiting);
    Stop(sleeping);
    clock->Refhresh();
    playPanl->SetActive(false);
    AudioManager::Instance()->ResumeMusic();
}

void ParentsVideoNode::PhysicClose()
{
    HOTFIX();
    if (clock->Close())
        return;
    if (cur >= 0)
        ClosePlayer();
    else
        Close(true);
}

void ParentsVideoNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    ClosePlayer();
    EternalAppObject::Instance->KeepAwake();
    Node::Close(isActiveClose);
}

void ParentsVideoNode::Update()
{
    HOTFIX();
    if (cur < 0)
        return;
    Loading->SetActive(!isPause && !isDown && (!film->IsPlaying() || film->IsWaiting()));
    if (film->Frame() < 0) // It does not stand yet where it was left.
        return;
    if (!isDown)
        slider->SetValue(film->Position() / std::max(film->Length(), 1.f));
    const int seconds = int(film->Position());
    nowTime->SetText(UIUtils::GetTimeStrToMS(seconds));
    parentCourses[cur].set_watchtime(seconds);
}

void ParentsVideoNode::Tap()
{
    HOTFIX();
    if (isPause)
        SetPause(false);
    else if (controls->IsActive())
        SetPause(true);
    else {
        constexpr float seen = 5;
        controls->SetActive(true);
        HideControls(seen);
    }
}

void ParentsVideoNode::SetPause(bool value)
{
    HOTFIX(value);
    isPause = value;
    pause->SetActive(isPause);
    isPause ? film->Pause() : film->Play();
    HideControls(soon);
}

void ParentsVideoNode::HideControls(float after)
{
    Stop(hiding);
    hiding = AfterReal(after, [this] {
        if (!isPause && !isDown)
            controls->SetActive(false);
    });
}

void ParentsVideoNode::ChangeType()
{
    HOTFIX();
    isSingle = !isSingle;
    singleType->SetActive(isSingle);
    listType->SetActive(!isSingle);
}

void ParentsVideoNode::End()
{
    HOTFIX();
    protocol::ParentCourse& course = parentCourses.at(size_t(cur));
    course.set_isfinish(true);
    course.set_watchtime(0);
    if (isSingle || parentCourses.size() < 2)
        film->Play();
    else
        GoBy(1);
}
