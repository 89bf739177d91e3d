#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "framework/tests/App.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "widgets/UiEventListener.h"

class Questions : public App { };

// The table asks for single answers only; it may also ask for several.
TEST_F(Questions, SeveralAnswersAreCountedBeforeTheyLeadOn)
{
    SignIn();
    const Ref<Page> opened = PageManager::Instance->OpenPage("QuestionsFormPage");
    ASSERT_TRUE(opened);
    const Ref<QuestionsAssessedPage> page = static_cast<QuestionsAssessedPage*>(opened.Get());
    const Ref<QuestionPnlItem> card = page->object->FindBelow<QuestionPnlItem>(Object::WithHidden);
    card->object->SetActive(true);
    card->page = page;
    card->InitQuestion({ .id = 9,
                           .questionIconName = "story",
                           .color = "FFB84D;none",
                           .answerContentIds = { "one", "two", "three" },
                           .answerFollowQuestions = { { 2, 3 }, { 3, 4 } },
                           .questionType = QuestionModel::Check2,
                           .limitAnswerCount = 2 },
        true);
    Pass(0.1);
    const auto tap = [&](const char* number, bool isOn) {
        card->object->Child(std::string("Options/List/") + number)->Find<Toggle>()->Set(isOn);
    };
    const auto confirm = [&] {
        const Ref<Object> sure = card->object->Child("Options/Sure");
        UiEventListener::Get(sure)->onClick(sure);
    };
    tap("1", true);
    tap("3", true);
    tap("1", false); // changed its mind
    confirm();
    EXPECT_TRUE(page->resultAnswer.empty());
    EXPECT_TRUE(TipManager::Instance()->GetCurrentShowTip());
    tap("2", true);
    confirm();
    EXPECT_EQ(page->resultAnswer, (std::vector<QuestionsAssessedPage::Answer> { { 9, "C" } }));
    EXPECT_EQ(page->followQuestions, (std::vector { 3, 4 })); // The third answer leads nowhere.
    EXPECT_EQ(QuestionOptionsPnl::NunberToChar(26) + QuestionOptionsPnl::NunberToChar(37), "Z数字不在转换范围内");
}
