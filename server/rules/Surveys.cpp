// Assessments, the in-depth evaluation, and the questionnaire of the first login.
#include "server/rules/Account.h"
#include "server/rules/Plan.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace server {

using namespace protocol;

namespace {

// Stores the results that the app sends and gives them back. Assessments are rows of one table,
// evaluations are whole requests serialized into another, and single answers are notes. The list
// and the recommendation share one choice by age and this way of filling an entry, which counts
// users and not results, so taking a survey twice counts once. Before a result is stored, the same
// one is looked for, and afterwards the oldest rows go, so that a repeated message adds nothing
// and the history stays bounded.
void FillSurvey(const Call& call, int survey, SurveyInfo& info)
{
    info.set_surveyid(survey);
    info.set_joinsurveynum(
        static_cast<int>(call.CountAll("SELECT COUNT(DISTINCT user) FROM survey WHERE survey = ?", survey)));
}

// Nobody asks a child of three about its homework.
std::vector<Facts::Survey> SurveysForChild(const Call& call)
{
    // A copy, since the facts serve other calls and must keep their surveys.
    std::vector<Facts::Survey> surveys = call.facts.surveys;
    const AgeType other = IsSchoolchild(call) ? AGE_TYPE_3_6 : AGE_TYPE_7_10;
    // Only the opposite age group goes. A survey whose age type is neither of the two stays for
    // everybody.
    std::erase_if(surveys, [other](const Facts::Survey& survey) { return survey.ageType == other; });
    return surveys;
}

ErrorCode TellSurveys(Call& call)
{
    RequestSurveyList_S2C& answer = *call.answer.mutable_requestsurveylist();
    for (const Facts::Survey& survey : SurveysForChild(call))
        FillSurvey(call, survey.id, *answer.add_surveyinfo());
    // When no survey suits the child, the recommendation is there but empty.
    RecommendSurvey(call, *answer.mutable_recommendsurvey());
    return fine;
}

ErrorCode TellSurvey(Call& call)
{
    RequestSurveyDetail_S2C& answer = *call.answer.mutable_requestsurveydetail();
    // The highest id is the latest result. Without one, both fields stay unset and the answer is
    // still fine.
    call.store.Each("SELECT report, id FROM survey WHERE user = ? AND survey = ? ORDER BY id DESC LIMIT 1",
        { call.User(), call.request.requestsurveydetail().surveyid() }, [&](const Row& row) {
            answer.set_testreport(row.Text(0));
            answer.set_testreportid(row.Text(1));
        });
    return fine;
}

constexpr int mostKept = 100; // Screens show the last of each kind, and a line of the latest.

ErrorCode KeepSurvey(Call& call)
{
    const ReportUserSurveyResult_C2S& report = call.request.reportusersurveyresult();
    // An app that heard no answer sends the same once more.
    int64_t id = call.store.Number("SELECT COALESCE(MIN(id), 0) FROM survey WHERE user = ? AND survey = ? AND "
                                   "answerTime = ? AND report = ?",
        { call.User(), report.surveyid(), report.answertime(), report.testreport() });
    // 0 means that no equal report exists. Otherwise its id goes back to the app, the same that it
    // would have got the first time.
    if (!id)
        id = call.store.Insert("INSERT INTO survey(user, survey, report, time, answerTime) VALUES(?, ?, ?, ?, ?)",
            { call.User(), report.surveyid(), report.testreport(), call.now, report.answertime() });
    // The offset skips the newest hundred, so the subquery finds number 101, and it goes with all
    // older ones. Up to a hundred rows it finds nothing, the comparison with NULL is never true,
    // and nothing is deleted.
    call.store.Run("DELETE FROM survey WHERE user = ?1 AND survey = ?2 AND id <= "
                   "(SELECT id FROM survey WHERE user = ?1 AND survey = ?2 ORDER BY id DESC LIMIT 1 OFFSET ?3)",
        { call.User(), report.surveyid(), mostKept });
    call.answer.mutable_reportusersurveyresult()->set_id(static_cast<int>(id));
    return fine;
}

ErrorCode TellIfEvaluated(Call& call)
{
    const SurveyReportEnum kind = call.request.requestusersurveystatus().reporttype();
    RequestUserSurveyStatus_S2C& answer = *call.answer.mutable_requestusersurveystatus();
    const int64_t last =
        call.store.Number("SELECT MAX(time) FROM evaluation WHERE user = ? AND kind = ?", { call.User(), kind });
    // It counts by calendar day and not by hours: an evaluation shortly before midnight is no
    // longer of today shortly after. The check for 0 keeps "none yet" from being read as a date.
    answer.set_surveystatus(last && DateOf(last) == DateOf(call.now));
    answer.set_reporttype(kind);
    return fine;
}

// The nearest place on the curve of all children, as its table spells it: "0", "0.05" … "1"
std::string PlaceOnCurve(const std::string& correctRate)
{
    // "0.62" times 20 is 12.4, rounded 12, and so becomes "0.6". The format drops trailing zeros,
    // as the table's spelling needs. Text without a number becomes "0", and anything above 1
    // becomes "1".
    return fmt::format("{:g}", std::clamp(std::round(NumberIn(correctRate) * 20) / 20, 0.0, 1.0));
}

// The app did not hear the answer, and has sent it again. On another day a child may well answer the same.
bool IsLast(const Call& call, const RequestUserSurveyReport_C2S& report)
{
    constexpr int64_t hour = 3600 * 1000;
    RequestUserSurveyReport_C2S last;
    call.store.Each("SELECT report FROM evaluation WHERE user = ? AND kind = ? AND time > ? ORDER BY id DESC LIMIT 1",
        { call.User(), report.reporttype(), call.now - hour },
        [&](const Row& row) { last.ParsePartialFromString(row.Text(0)); });
    // Without the first condition, an evaluation with a score alone could match a message that no
    // row has filled, as both lists would be empty.
    return !report.questionresult().empty() && last.questionresult() == report.questionresult()
        && last.time() == report.time();
}

// With results it stores them, with the kind alone it asks for the last ones; either way they are the answer.
ErrorCode Evaluate(Call& call)
{
    const RequestUserSurveyReport_C2S& ask = call.request.requestusersurveyreport();
    const SurveyReportEnum kind = ask.reporttype();
    constexpr size_t longestNumber = 20; // It comes back with each further report.
    // Refused before anything is stored.
    if (ask.score().size() > longestNumber)
        return ERROR_PARAM_ERROR;
    // A repeated report skips only the storing. It still gets the full answer below, which the app
    // has missed.
    if ((!ask.score().empty() || !ask.questionresult().empty()) && !IsLast(call, ask)) {
        call.store.Run("INSERT INTO evaluation(user, kind, report, time) VALUES(?, ?, ?, ?)",
            { call.User(), kind, Blob { ask.SerializePartialAsString() }, call.now });
        call.store.Run("DELETE FROM evaluation WHERE user = ?1 AND kind = ?2 AND id <= "
                       "(SELECT id FROM evaluation WHERE user = ?1 AND kind = ?2 ORDER BY id DESC LIMIT 1 OFFSET ?3)",
            { call.User(), kind, mostKept });
        // The same note that SkipSurvey writes, so an evaluation made later turns "skipped" into
        // "done".
        if (ask.istask())
            call.Keep("surveyDay/" + std::to_string(ask.days()), "done");
    }

    RequestUserSurveyReport_S2C& answer = *call.answer.mutable_requestusersurveyreport();
    RequestUserSurveyReport_C2S last;
    // Oldest first, and each row overwrites the one before: after the loop, last and the creation
    // time are those of the newest, while the history holds all. Parsing clears the message first,
    // so no field of an older report lingers.
    call.store.Each("SELECT report, time FROM evaluation WHERE user = ? AND kind = ? ORDER BY id",
        { call.User(), kind }, [&](const Row& row) {
            last.ParsePartialFromString(row.Text(0));
            answer.set_createtime(row.Number(1));
            SurveyReportHistoryData& earlier = *answer.add_historyscore();
            earlier.set_createtime(row.Number(1));
            earlier.set_score(last.score().substr(0, longestNumber));
        });
    // Reached only when the kind alone was sent and nothing is kept for it, since a report just
    // stored is among the rows.
    if (answer.historyscore().empty())
        return ERROR_NO_HISTORY_SURVEY_REPORT;
    answer.set_progress(PlaceOnCurve(last.correctrate()));
    answer.set_score(last.score());
    answer.set_correctrate(last.correctrate());
    answer.set_time(last.time());
    answer.set_reporttype(kind);
    *answer.mutable_startchat() = last.startchat();
    if (last.has_bestability()) // None stands out when all are alike.
        answer.set_bestability(last.bestability());
    if (last.has_badability())
        answer.set_badability(last.badability());
    return fine;
}

ErrorCode KeepAnswers(Call& call)
{
    for (const SubjectAnswer& answer : call.request.requestuseranswer().subjectanswer())
        call.Keep("answer/" + std::to_string(answer.subjectid()), answer.answerid());
    // Once, after the loop, when all answers of the request are kept.
    DealAnew(call);
    return fine;
}

const Rule rules[] = {
    { REQUEST_SURVEY_LIST_C2S, TellSurveys },
    { REQUEST_SURVEY_DETAIL_C2S, TellSurvey },
    { REPORT_USER_SURVEY_RESULT_C2S, KeepSurvey },
    { REQUEST_USER_SURVEY_STATUS_C2S, TellIfEvaluated },
    { REQUEST_USER_SURVEY_REPORT_C2S, Evaluate },
    { REQUEST_USER_ANSWER_C2S, KeepAnswers },
};

}

void RecommendSurvey(const Call& call, SurveyInfo& info)
{
    std::vector<Facts::Survey> surveys = SurveysForChild(call);
    if (surveys.empty())
        return;
    // Stable, so both groups keep the order of the facts. If B and D of A, B, C, D are
    // recommended, the order becomes B, D, A, C, and a child that has taken B and D gets A.
    std::ranges::stable_partition(surveys, &Facts::Survey::isRecommended);
    // The first that the child has not taken, else the first.
    const auto isNew = [&](const Facts::Survey& survey) {
        return !call.store.Number(
            "SELECT COUNT(*) FROM survey WHERE user = ? AND survey = ?", { call.User(), survey.id });
    };
    const auto chosen = std::ranges::find_if(surveys, isNew);
    // The front exists because an empty list has returned above. It is a recommended survey if
    // there is one.
    FillSurvey(call, (chosen == surveys.end() ? surveys.front() : *chosen).id, info);
    info.set_isrecommend(true);
}

}
