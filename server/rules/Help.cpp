// Feedback and its replies, the message box, and the parents' courses.
#include "server/rules/Account.h"

namespace server {

using namespace protocol;

namespace {

// Until somebody has answered it (./run server feedback), every feedback has this reply after some seconds.
constexpr int64_t replyAfter = 5000;
constexpr const char* received = "谢谢您的反馈，已经收到。";
constexpr const char* staysHere = "应用没有连接我们的服务器，这条反馈只留在这台设备里。";

// Who heard no answer sends it again. Only the latest are compared: everybody else waits meanwhile.
ErrorCode KeepFeedback(Call& call)
{
    constexpr int64_t again = 60'000;
    constexpr int64_t mostLetters = 500;  // as in the app
    constexpr size_t mostBytes = 4 << 10; // with the rest of it
    const ReportFeedback_C2S& report = call.request.reportfeedback();
    if (std::ranges::count_if(report.content(), [](char byte) { return (byte & 0xC0) != 0x80; }) > mostLetters
        || report.ByteSizeLong() > mostBytes)
        return ERROR_PARAM_ERROR;
    if (call.IsTooMuch(Limits::Of::Feedbacks))
        return ERROR_LOGIN_USER_LOCK;
    call.store.Run("INSERT INTO feedback(user, report, time) SELECT ?1, ?2, ?3 WHERE NOT EXISTS (SELECT 1 FROM "
                   "(SELECT report, time FROM feedback WHERE user = ?1 ORDER BY id DESC LIMIT 5) "
                   "WHERE report = ?2 AND time > ?4)",
        { call.User(), Blob { report.SerializePartialAsString() }, call.now, call.now - again });
    call.Count(Limits::Of::Feedbacks);
    return fine;
}

ErrorCode TellFeedbacks(Call& call)
{
    const RequestFeedbackList_C2S& ask = call.request.requestfeedbacklist();
    RequestFeedbackList_S2C& answer = *call.answer.mutable_requestfeedbacklist();
    const int64_t latest = ask.isreplylist() ? call.now - replyAfter : call.now;
    const int64_t count = std::clamp(ask.pagecount(), 0, 100);
    answer.set_count(
        call.store.Number("SELECT COUNT(*) FROM feedback WHERE user = ? AND time <= ?", { call.User(), latest }));
    call.store.Each("SELECT id, report, time, isRead, reply FROM feedback WHERE user = ? AND time <= ? "
                    "ORDER BY id DESC LIMIT ? OFFSET ?",
        { call.User(), latest, count, count * (std::max(ask.page(), 1) - 1) }, [&](const Row& row) {
            ReportFeedback_C2S report;
            report.ParsePartialFromString(row.Text(1));
            Feedback& feedback = *answer.add_feedbacklist();
            feedback.set_id(row.Number(0));
            feedback.set_content(report.content());
            feedback.set_contactinfo(report.contactinfo());
            feedback.set_createtime(DateTimeOf(row.Number(2)));
            feedback.set_feedbacktype(report.feedbacktype());
            feedback.set_appversion(report.appversion());
            *feedback.mutable_imgurls() = report.imgurls();
            if (const std::string reply = row.Text(4); !reply.empty())
                feedback.set_replycontent(reply);
            else if (row.Number(2) <= call.now - replyAfter)
                feedback.set_replycontent(call.facts.isAtHome ? staysHere : received);
            feedback.set_isread(row.Number(3));
        });
    return fine;
}

ErrorCode TellIfUnread(Call& call)
{
    call.answer.mutable_requestfeedbackunread()->set_unread(
        call.store.Number("SELECT COUNT(*) FROM feedback WHERE user = ? AND NOT isRead AND time <= ?",
            { call.User(), call.now - replyAfter }));
    return fine;
}

// -1 stands for every reply.
ErrorCode MarkRead(Call& call)
{
    call.store.Run("UPDATE feedback SET isRead = 1 WHERE user = ?1 AND (id = ?2 OR ?2 = -1) AND time <= ?3",
        { call.User(), call.request.requestfeedbackread().id(), call.now - replyAfter });
    return fine;
}

// No message is ever put into the box: no screen shows it.
ErrorCode TellMessages(Call& call)
{
    *call.answer.mutable_requestmessagelist()->mutable_requestmessagelistc2s() = call.request.requestmessagelist();
    return fine;
}
ErrorCode TellMessage(Call&) { return ERROR_PARAM_ERROR; }
ErrorCode CountMessages(Call&) { return fine; }
ErrorCode DeleteMessages(Call&) { return fine; }

ErrorCode TellCourses(Call& call)
{
    for (const int id : call.facts.courses) {
        ParentCourse& course = *call.answer.mutable_requestparentcourselist()->add_parentcourse();
        course.set_courseid(id);
        course.set_islock(false);
        call.store.Each("SELECT seconds, isFinished FROM course WHERE user = ? AND course = ?", { call.User(), id },
            [&](const Row& row) {
                course.set_watchtime(static_cast<int>(row.Number(0)));
                course.set_isfinish(row.Number(1));
            });
        course.set_joinnum(static_cast<int>(call.CountAll("SELECT COUNT(*) FROM course WHERE course = ?", id)));
    }
    return fine;
}

ErrorCode KeepCourse(Call& call)
{
    const ReportParentCourseRecord_C2S& report = call.request.reportparentcourserecord();
    call.store.Run("INSERT OR REPLACE INTO course VALUES(?, ?, ?, ?)",
        { call.User(), report.courseid(), std::clamp<int64_t>(report.watchtime(), 0, INT32_MAX), report.isfinish() });
    return fine;
}

const Rule rules[] = {
    { REPORT_FEEDBACK_C2S, KeepFeedback },
    { REQUEST_FEEDBACK_LIST_C2S, TellFeedbacks },
    { REQUEST_FEEDBACK_UN_READ_C2S, TellIfUnread },
    { REQUEST_READ_FEEDBACK_C2S, MarkRead },
    { REQUEST_MESSAGE_LIST_C2S, TellMessages },
    { REQUEST_MESSAGE_DETAIL_C2S, TellMessage },
    { REQUEST_UN_READ_MESSAGE_COUNT_C2S, CountMessages },
    { REQUEST_DELETE_MESSAGE_C2S, DeleteMessages },
    { REQUEST_PARENT_COURSE_LIST_C2S, TellCourses },
    { REPORT_PARENT_COURSE_RECORD_C2S, KeepCourse },
};

}

std::set<std::string> PicturesOf(const ReportFeedback_C2S& feedback)
{
    std::set<std::string> pictures;
    for (const std::string& address : feedback.imgurls())
        if (const size_t key = address.find("tivora_app/upload_file/feedback/");
            key != address.npos && address.ends_with(".jpg")) // A whole name: nobody deletes another's.
            pictures.insert(address.substr(key));
    return pictures;
}

}
