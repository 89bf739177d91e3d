/*
 * Lists the names that modules may call, each paired with what the app does for it. An entry holds
 * a lambda, a function or, as text, another name. Lists made with OTHER_NAMES are nested in a
 * class, so they reach its private members too; the plain static arrays use only what is open to
 * them. Some entries are handed the page or panel they act on, others find the open node through
 * NodeManager. Data crosses as copies, so entries that must touch the app's own state look it up
 * again, in DataManager or UserInfoModel.
 */
#include "account/UserInfoModel.h"
#include "for-modules/OtherNames.h"
#include "framework/DataManager.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/Web.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/TaskPnl.h"
#include "net/protocol/messages.pb.h"
#include "pages/abilities/AbilityItem.h"
#include "pages/abilities/GameItem.h"
#include "pages/abilities/HelpTip.h"
#include "pages/abilities/MoreTrainNode.h"
#include "pages/assessments/TestNode.h"
#include "pages/evaluation/DeepEvaluationNode.h"
#include "pages/evaluation/DeepReportPanl.h"
#include "pages/help/HelperCenterNode.h"
#include "pages/help/SuggestContentPanl.h"
#include "pages/parents/BirthSelectNode.h"
#include "pages/parents/PersonalDataNode.h"
#include "pages/questions/FormPanels.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "pages/reports/GrowthReportNode.h"
#include "pages/reports/ValueGuidanceNode.h"
#include "pages/rest/RestMusicPnl.h"
#include "pages/rewards/BoxNode.h"
#include "pages/share/ShareNode.h"
#include "pages/video/ParentsVideoNode.h"
#include "utils/StringUtils.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

// What the pages do, by the names that modules know

// ---- The child and its plan ----

// What modules hold of an ability is a copy: the app's own has the same id.
static AbilityData* OwnOf(const AbilityData& copy)
{
    // The groups are walked by reference because the returned pointer leads into the stored map; a
    // copied group would be gone on return. The first group that has the id wins.
    for (DataManager::AgeGroup& group : DataManager::Instance().abilityGroupData)
        if (const auto own = group.abilities.find(copy.id); own != group.abilities.end())
            return &own->second;
    // Callers thus never get a null pointer from here. In Ability the throw comes before the
    // assignment, so the screen keeps the ability it had.
    throw std::invalid_argument("there is no such ability");
}
// item:data(ability) sets it, item:data() reads it.
template <class Screen> static std::optional<AbilityData> Ability(Ref<Screen> screen, std::optional<AbilityData> wanted)
{
    // The screen holds a pointer, and the module's copy dies when this call returns, so the
    // pointer must go to the app's own entry with the same id.
    if (wanted)
        screen->data = OwnOf(*wanted);
    // The module gets a copy, so changing it does not change the app's ability. A screen without
    // one gives an empty optional.
    return screen->data ? std::optional(*screen->data) : std::nullopt;
}

static const HotModule::Word child[] = {
    { "AbilityItem.data", Ability<AbilityItem> },
    { "MoreTrainNode.data", Ability<MoreTrainNode> },
    { "HelpTip.data", Ability<HelpTip> },
    { "GameItem.data",
        [](Ref<GameItem> item, std::optional<protocol::TaskGame> wanted) {
            // Unlike an ability, a game has no entry of the app's to point to here: the item owns
            // its copy, and the one it held before is freed.
            if (wanted)
                item->data = std::make_unique<protocol::TaskGame>(*wanted);
            // This too is a copy, because the item's own may be replaced at any later call.
            return item->data ? std::optional(*item->data) : std::nullopt;
        } },
    { "PersonalDataNode.InitData",
        [](Ref<PersonalDataNode> node) { node->RefreshOrInitSimpleInfo(UserInfoModel::Instance().simple); } },
    { "BoxNode.Reflash", // what the child has, as the server says
        [](Ref<BoxNode> node, protocol::Msg_S2C answer) {
            // A reference, so that the coins and the gold land in the shared account and not only
            // on this node. Just these two fields are overwritten, and both before the node is
            // handed the account.
            UserOtherInfoModel& account = UserInfoModel::Instance().other;
            account.luckyCoin = answer.requestuserinfo().otherinfo().luckycoin();
            account.goldNum = answer.requestuserinfo().otherinfo().gold();
            node->Chenge(account);
        } },
};
// The class has to declare its nested MethodsHere for this to compile. Two names here carry text
// instead of a function: month and day both lead to the one ItemChanged.
OTHER_NAMES(BirthSelectNode) = {
    { "BirthSelectNode.InitData",
        [](Ref<BirthSelectNode> node) { node->Turn(UserInfoModel::Instance().simple.birthday); } },
    { "BirthSelectNode.MonthItemChanged", "ItemChanged" },
    { "BirthSelectNode.DayItemChanged", "ItemChanged" },
};
OTHER_NAMES(QuestionUserInfoPnl) = {
    { "QuestionUserInfoPnl.SetBirthDay",
        [](Ref<QuestionUserInfoPnl> panel, DateTime date) {
            // The page comes first: the panel then copies the age type as it stands after the date
            // is set. In the other order the panel would keep the one from before, and
            // SendMessageReserUserInfo would send it.
            panel->page->SetBirthDay(date);
            panel->_ageType = panel->page->_ageType;
        } },
    { "QuestionUserInfoPnl.SendMessageReserUserInfo",
        [](Ref<QuestionUserInfoPnl> panel) {
            // The sex, age type and identity are the panel's own, not the page's, which is why
            // SetBirthDay has to copy the age type over.
            panel->page->SendProfile(panel->_sex, panel->_ageType, panel->identity);
        } },
};

// page:_sex() reads it, page:_sex("SEX_MALE") sets it.
template <auto field>
static auto Told(Ref<QuestionsAssessedPage> page, std::optional<std::decay_t<decltype((*page).*field)>> wanted)
{
    // The field is a template argument, so one function serves every listed field, and the type of
    // the value follows from the field. Without a value nothing is written; with one, the new
    // value is what comes back.
    if (wanted)
        (*page).*field = *wanted;
    return (*page).*field;
}
static const HotModule::Word answers[] = {
    { "QuestionsAssessedPage._sex", Told<&QuestionsAssessedPage::_sex> },
    { "QuestionsAssessedPage._ageType", Told<&QuestionsAssessedPage::_ageType> },
};

// ---- Music and films ----

OTHER_NAMES(RestMusicPnl) = {
    { "RestMusicPnl.Init", // as it was before it was first opened
        [](Ref<RestMusicPnl> panel) {
            panel->comes->object->SetActive(false);
            panel->musicItemParent->SetAt({});
        } },
};
OTHER_NAMES(ParentsVideoNode) = {
    { "ParentsVideoNode.OpenVideoPlayer", // with the course of this number
        [](Ref<ParentsVideoNode> node, int course) {
            // ChangeId takes a whole course, while the module knows only its number. The other
            // fields keep their protobuf defaults.
            protocol::ParentCourse wanted;
            wanted.set_courseid(course);
            node->ChangeId(wanted);
        } },
};

// ---- Help ----

OTHER_NAMES(HelperCenterNode) = {
    { "HelperCenterNode.ClearChildrenExceptFirst",
        [](Ref<Object> list) {
            for (const Ref<Object>& child : list->Children())
                if (child->Index() > 0)
                    child->Destroy();
        } },
    // Of the open one
    { "HelperQuestionPanel.ShowPanel",
        [](std::string category, std::string title) {
            NodeManager::GetNode<HelperCenterNode>()->ShowQuestions(category, title);
        } },
    { "HelperDetailPanel.SetData",
        [](std::string question, std::string answer) {
            NodeManager::GetNode<HelperCenterNode>()->ShowDetail(question, answer);
        } },
};
OTHER_NAMES(SuggestContentPanl) = {
    // What the parents write about
    { "SuggestContentPanl.SuggestClick",
        [](Ref<SuggestContentPanl> panel, bool isOn) { panel->kinds.at(0)->Set(isOn); } },
    { "SuggestContentPanl.BugTypeClick",
        [](Ref<SuggestContentPanl> panel, bool isOn) { panel->kinds.at(1)->Set(isOn); } },
    { "SuggestContentPanl.designClick",
        [](Ref<SuggestContentPanl> panel, bool isOn) { panel->kinds.at(2)->Set(isOn); } },
    { "PictureUploader.Clear",
        [](Ref<PictureUploader> place) {
            // Clearing goes through the delete button's own handler, as if it were pressed. The
            // button's being active is the only sign of a picture that is looked at, so an empty
            // place is left alone.
            if (place->BtnDelPic->IsActive()) // It has a picture.
                UiEventListener::Get(place->BtnDelPic)->onClick({});
        } },
    { "PictureUploader.ProcessNewAvatarLocalPath", // shows the picture of this file there
        [](Ref<PictureUploader> place, std::string path) {
            // The upload belongs to the panel and wants the number of the place, so the panel is
            // sought above the place and the number is its position in PictureUploaders, counted
            // from 0.
            const Ref<SuggestContentPanl> panel = place->object->FindAbove<SuggestContentPanl>();
            const size_t number =
                size_t(std::ranges::find(panel->PictureUploaders, place) - panel->PictureUploaders.begin());
            panel->Start(panel->UploadPicture(number, std::move(path)));
        } },
};

// ---- Assessments ----

OTHER_NAMES(TestNode) = {
    { "TestNode.CurrentQuestion",
        [](Ref<TestNode> node) {
            // The index runs through all sections as if they were one list. With sections of 3 and
            // 4 questions, index 5 is not below 3, becomes 2, and gives the third question of the
            // second section.
            size_t number = size_t(node->CurrentQuestionIndex);
            for (const Tests::Section& section : node->model->sections) {
                // Comparing before subtracting keeps the unsigned number from wrapping below zero.
                // An empty section subtracts nothing and is passed over.
                if (number < section.questions.size())
                    return section.questions[number];
                number -= section.questions.size();
            }
            // Reached when the index lies past the last section, when there are no sections, or
            // when it is negative, which as size_t is huge.
            throw std::logic_error("no question is asked");
        } },
    { "TestNode.OnOptionClick",
        [](Ref<TestNode> node, Ref<TestOption> option) {
            // Answer needs the position as well as the option. An option that is not among the
            // node's current ones is ignored.
            const auto found = std::ranges::find(node->Options, option);
            if (found != node->Options.end())
                node->Answer(option, int(found - node->Options.begin()));
        } },
    { "TestManager.On_REPORT_USER_SURVEY_RESULT_S2C_Failed", [] { NodeManager::GetNode<TestNode>()->OfferRetry(); } },
};

// ---- The evaluation ----

OTHER_NAMES(DeepEvaluationNode) = {
    { "EvaQuestionManager.QuestionList", // what is asked now
        [] {
            // With no evaluation open the answer is an empty list, not an error.
            const Ref<DeepEvaluationNode> node = NodeManager::GetNode<DeepEvaluationNode>();
            return node ? node->EvalPanel->evaluation.lists : std::vector<EvaQuestionEntity>();
        } },
    { "EvaQuestionManager.GetTypeList", // which abilities these questions are about, in their order
        [](std::optional<std::vector<EvaQuestionEntity>> questions) {
            // Questions that the module passes go first. Otherwise those of the open evaluation
            // are taken, and if none is open the types of an empty list are asked for.
            if (const Ref<DeepEvaluationNode> node = NodeManager::GetNode<DeepEvaluationNode>(); node && !questions)
                questions = node->EvalPanel->evaluation.lists;
            return EvaQuestionManager::GetTypeList(questions.value_or(std::vector<EvaQuestionEntity>()));
        } },
    { "DeepEvaluationNode.JoinBtnClick", [](Ref<DeepEvaluationNode> node) { node->menuPanel->JoinBtnClick(); } },
    { "DeepEvaluationNode.SendRequest", "RequestStatus" },
    { "DeepEvaluationNode.RequestUserSurveyStatusS2C",
        [](Ref<DeepEvaluationNode> node, protocol::Msg_S2C answer) {
            node->evaChoosePanel->RefreshStatus(answer.requestusersurveystatus());
        } },
    { "DeepEvaluationNode.SetPanl", // 3 to 5: what is explained
        [](Ref<DeepEvaluationNode> node, int number) {
            // The order matters: 3 gives the first panel, 4 the second, 5 the third. A number
            // below 3 wraps to a huge size_t, so at() throws for it just as for 6.
            const std::array panels { node->understandPanl, node->EiNumPanl, node->AnalysisPanl };
            node->ShowHelp(panels.at(size_t(number) - 3));
        } },
    { "DeepEvaluationNode.RefreshOffline",
        [](Ref<DeepEvaluationNode>, bool isOffline) {
            // Only going offline is told; coming back shows nothing. The node is not used.
            if (isOffline)
                TipManager::OpenTip(TipType::AlertTip, "30012000668");
        } },
    { "DeepEvaluationManager.ExitEvaluation", [] { NodeManager::GetNode<DeepEvaluationNode>()->ExitEvaluation(); } },
    { "DeepEvaPanel.Close2Menu",
        [](Ref<DeepEvaPanel> panel) { panel->object->FindAbove<DeepEvaluationNode>()->ExitEvaluation(); } },
    { "DeepReportPanl.ShowSharePanl",
        [](Ref<DeepReportPanl> panel) {
            // Sharing runs the handler of the node's own share button, so it takes the same way as
            // a press.
            const Ref<Object> button = panel->object->FindAbove<DeepEvaluationNode>()->shareBtn;
            UiEventListener::Get(button)->onClick(button);
        } },
    { "DeepReportPanl.ShareImageUploadResult", // The picture of the report lies there.
        [](Ref<DeepReportPanl>, std::string address) {
            const std::string page = Doors::SharePage() + "/h5/?p=kp&u=" + address;
            ShareNode::OpenSharePanelForUrl("测评报告", "10000000010", page, "30000300620", nullptr);
        } },
};
OTHER_NAMES(DeepEvaPanel) = {
    { "DeepEvaPanel.SetEvaCountTxt",
        [](Ref<DeepEvaPanel> panel, int number) {
            // The number is shown as given, so with 30 questions 5 reads "5/30". Whoever counts
            // from 0 must add one first.
            panel->evaCountTxt->SetText(fmt::format("{}/{}", number, panel->evaluation.lists.size()));
        } },
    { "DeepEvaPanel.SetQuestionPanel", // on one of its two cards
        [](Ref<DeepEvaPanel> panel, int card, EvaQuestionEntity question) {
            // A card number out of range is ignored, a negative one too, since it turns into a
            // huge size_t. SetQuestionAudioPlay throws in that case.
            if (size_t(card) < panel->Questions.size())
                panel->Questions[card]->SetData(question);
        } },
    { "DeepEvaPanel.SetQuestionAudioPlay",
        [](Ref<DeepEvaPanel> panel, int card) { panel->Questions.at(size_t(card))->PlayAudio(); } },
    { "DeepEvaPanel.SetProgress", // asked now, or done
        [](Ref<DeepEvaPanel> panel, int ability, bool isCurrent) {
            // The ability's place in abilities is also the place of its progress item, so both
            // lists must keep the same order. If at() throws for want of an item, the title stays
            // as it was.
            const auto place = size_t(std::ranges::find(panel->abilities, ability) - panel->abilities.begin());
            panel->evaProgressItems.at(place)->Init(!isCurrent, isCurrent, false);
            panel->SetTitle(ability);
        } },
    { "DeepEvaluationManager.AnswerQuestion", // the one that is asked, in words or as "0,1,0"; then comes the next one
        [](int question, std::string answer, std::optional<bool>) {
            // The module names only the question, so the panel is sought below the open evaluation
            // node.
            const Ref<DeepEvaPanel> panel =
                NodeManager::GetNode<DeepEvaluationNode>()->object->FindBelow<DeepEvaPanel>();
            // The panel's own position decides which question is answered. at() throws if that
            // position is past the end.
            const EvaQuestionEntity& asked = panel->evaluation.lists.at(panel->current);
            const std::vector<std::string> marks = Util::StringUtils::Split(answer, ',');
            // The answer is first compared with the texts of the options. Only if none equals it
            // is it read as marks, where the place of the first "1" counts: "0,1,0" gives option
            // 1, the second one.
            size_t option = size_t(std::ranges::find(asked.answers, answer) - asked.answers.begin());
            if (option == asked.answers.size())
                option = size_t(std::ranges::find(marks, "1") - marks.begin());
            // An answer to another question than the one now asked is dropped, so one that comes
            // late cannot be counted for the next question.
            if (asked.id == question)
                panel->OnAnswer(option);
        } },
};
enum class QuestionAnimType { IN, OUT, BACKIN, BACKOUT };
CHOICES(QuestionAnimType, IN, OUT, BACKIN, BACKOUT)

static const HotModule::Word evaluation[] = {
    { "EvaQuestion.PlaySelfAnimation", // It comes, or goes.
        [](Ref<EvaQuestion> card, QuestionAnimType way) {
            way == QuestionAnimType::IN ? card->SlideIn() : card->SlideOut();
        } },
    { "EvaQuestion.SetNotVisible", [](Ref<EvaQuestion> card) { card->object->SetActive(false); } },
    { "EvaQuestionManager.GetAllQuestionByQuestionConfig", EvaQuestionManager::AllQuestions },
    { "EvaQuestionManager.GetRandomThreeInfoList", EvaQuestionManager::GetRandomThreeInfoList },
    { "EvaQuestionManager.GetRandomThreeInfoList",
        [](std::vector<EvaQuestionEntity> group, int, int ability) {
            // The same name as the entry above, for callers that pass three arguments. The middle
            // number is not used.
            return EvaQuestionManager::GetRandomThreeInfoList(std::move(group), ability);
        } },
    // The last report of either kind
    { "EvaChoosePanel.ChooseTabBase",
        [](Ref<EvaChoosePanel> panel, bool isOn) {
            // Switching a tab off also arrives here, with false, and must not open a report.
            if (isOn)
                panel->onReport(EvaChoosePanel::KindOf(false));
        } },
    { "EvaChoosePanel.ChooseTabAdvance",
        [](Ref<EvaChoosePanel> panel, bool isOn) {
            if (isOn)
                panel->onReport(EvaChoosePanel::KindOf(true));
        } },
};

// ---- Reports ----

static const HotModule::Word report {
    "GrowthReportNode.CheckAudioReportUse", // where it can be heard: the device's own file, or the address meanwhile
    [](Ref<GrowthReportNode> node, std::string address, std::string file, MiscUtils::Answered ready) {
        return MiscUtils::CheckAudio(node, address, file, ready);
    }
};

// The ability is fixed at compile time because a tab's call brings only the node and isOn. A
// further tab needs just another line in the list below.
template <protocol::Ability ability> static void ChooseTab(Ref<ValueGuidanceNode> node, bool isOn)
{
    // The tab that is being left reports false; acting on it would choose the ability just left.
    if (isOn)
        node->Choose(ability);
}

OTHER_NAMES(ValueGuidanceNode) = {
    { "ValueGuidanceNode.ChooseFocus", ChooseTab<protocol::ABILITY_FOCUS> },
    { "ValueGuidanceNode.ChooseOBSERVATION", ChooseTab<protocol::ABILITY_OBSERVATION> },
    { "ValueGuidanceNode.ChooseREACTION", ChooseTab<protocol::ABILITY_REACTION> },
    { "ValueGuidanceNode.ChooseMEMORY", ChooseTab<protocol::ABILITY_MEMORY> },
    { "ValueGuidanceNode.ChooseCREATION", ChooseTab<protocol::ABILITY_CREATION> },
    { "ValueGuidanceNode.ChooseLOGIC", ChooseTab<protocol::ABILITY_LOGIC> },
    { "ValueGuidanceNode.ShowHeadSprite",
        [](Ref<ValueGuidanceNode> node, Sprite head) { node->headImage->SetSprite(head); } },
    { "ValueGuidanceNode.LateTaskModelBtnClick", [](Ref<ValueGuidanceNode> node) { node->Close(true); } },
};
