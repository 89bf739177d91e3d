#include "tools/server/Feedback.h"
#include "net/protocol/messages.pb.h"
#include "server/rules/Account.h"
#include <filesystem>

namespace server {

// Whoever writes must not steer the terminal of whoever reads.
static std::string Harmless(std::string text)
{
    for (size_t i = 0; i < text.size(); ++i) {
        const auto at = [&](size_t place) { return place < text.size() ? static_cast<unsigned char>(text[place]) : 0; };
        if (at(i) == 0xC2 && at(i + 1) >= 0x80 && at(i + 1) < 0xA0)
            text[i] = text[i + 1] = ' ';
        else if (at(i) < ' ' || at(i) == 0x7F)
            text[i] = ' ';
    }
    return text;
}

void PrintFeedback(Store& store, const std::string& uploads)
{
    int count = 0;
    store.Each("SELECT id, report, time, user FROM feedback WHERE reply = '' ORDER BY id", {}, [&](const Row& row) {
        protocol::ReportFeedback_C2S report;
        report.ParsePartialFromString(row.Text(1));
        std::printf("%lld  %s  %s, user %lld, app %s\n    %s\n", static_cast<long long>(row.Number(0)),
            DateTimeOf(row.Number(2)).c_str(), protocol::FeedbackType_Name(report.feedbacktype()).c_str(),
            static_cast<long long>(row.Number(3)), Harmless(report.appversion()).c_str(),
            Harmless(report.content()).c_str());
        if (!report.contactinfo().empty())
            std::printf("    %s\n", Harmless(report.contactinfo()).c_str());
        for (const std::string& picture : PicturesOf(report))
            if (std::filesystem::exists(uploads + picture)) // An app that heard no answer has taken them back.
                std::printf("    %s\n", Harmless(uploads + picture).c_str());
        ++count;
    });
    std::printf(count ? "To answer one: ./run server feedback NUMBER TEXT\n" : "All is answered.\n");
}

bool AnswerFeedback(Store& store, int64_t id, const std::string& answer)
{
    store.Run("UPDATE feedback SET reply = ?, isRead = 0 WHERE id = ?", { answer, id });
    return store.Changes();
}

}
