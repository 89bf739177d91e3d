// Steps that a user has taken, switches, and limits: kept, and given back as they came.
#include "server/rules/Account.h"
#include "server/rules/Plan.h"

namespace server {

using namespace protocol;

namespace {

// Keeps what users report as short texts under a name and reads them back when asked. The table at
// the end ties each request to its handler, which leaves its result in call.answer. The name of an
// action is built here alone, from type and parameter, so that reporting and asking meet at the
// same note: type 26 without a parameter is "action/26/". Finished actions also have effects
// beyond their note: they can close the first day, pay a gift or change the profile.
std::string NoteOf(const Action& action) { return "action/" + std::to_string(action.type()) + "/" + action.param(); }

ErrorCode KeepActions(Call& call)
{
    for (const ActionStatus& status : call.request.reportuseraction().actions()) {
        const ActionType type = status.action().type();
        // Read before the next line overwrites it, else every finished action would look repeated.
        const bool isRepeated = call.Note(NoteOf(status.action())) == "1";
        call.Keep(NoteOf(status.action()), status.finish() ? "1" : "0");
        if (!status.finish())
            continue;
        // The action is kept before this call. CloseDay checks by itself whether games and report
        // are there, and does nothing while they are missing.
        if (type == ACTION_USER_FIRST_TASK_VIDEO)
            CloseDay(call, 1);
        // The prize of a day of the first week has been handed over. It is paid once, whatever is told later.
        const std::string paid = "dayGift/" + std::to_string(type);
        // The action's note depends on its parameter too, so the same pack told with another one
        // does not count as repeated. The paid note goes by type alone and still stops it.
        if (type >= ACTION_USER_GIFT_PACK_1 && type <= ACTION_USER_GIFT_PACK_7 && !isRepeated
            && call.Note(paid).empty()) {
            call.Keep(paid, "1");
            // The seven pack types follow one another, so the difference is the index: pack 3
            // takes entry 2.
            Give(call, call.facts.dayGifts.at(type - ACTION_USER_GIFT_PACK_1));
        }
        if (type == ACTION_USER_GIFT_PACK_1) {
            SimpleUserInfo profile = ProfileOf(call);
            profile.set_isfinishfirsttask(true);
            KeepProfile(call, profile);
        }
    }
    return fine;
}

ErrorCode TellActions(Call& call)
{
    for (const Action& action : call.request.requestuseraction().actions()) {
        ActionStatus& status = *call.answer.mutable_requestuseraction()->add_actions();
        *status.mutable_action() = action;
        // An empty text means never reported, which differs from "0": sound that was switched off
        // stays off.
        const std::string kept = call.Note(NoteOf(action));
        const bool isSwitch = action.type() == ACTION_SETTING_SOUND || action.type() == ACTION_SETTING_MUSIC;
        status.set_finish(kept.empty() ? isSwitch : kept == "1"); // Sound and music begin switched on.
    }
    return fine;
}

ErrorCode ChooseMusic(Call& call)
{
    const RequestUserMusic_C2S& ask = call.request.requestusermusic();
    RequestUserMusic_S2C& answer = *call.answer.mutable_requestusermusic();
    answer.set_isplaygame(true);
    answer.set_musicid(ask.musicid());
    answer.set_musicsubid(ask.musicsubid());
    answer.set_musictype(ask.musictype());
    return fine;
}

ErrorCode KeepStop(Call& call)
{
    call.Keep("stop", std::to_string(call.request.reportappplaytimelimit().time()));
    return fine;
}

ErrorCode TellStop(Call& call)
{
    const std::string kept = call.Note("stop");
    // -1 tells that no time was ever reported, as 0 may be a real one.
    call.answer.mutable_requestappplaytimelimit()->set_time(kept.empty() ? -1 : std::stoll(kept));
    return fine;
}

ErrorCode KeepLimit(Call& call)
{
    call.Keep("limit", std::to_string(call.request.reporttimelimitsetting().time()));
    return fine;
}

ErrorCode TellLimit(Call& call)
{
    const std::string kept = call.Note("limit");
    call.answer.mutable_requesttimelimitsetting()->set_time(kept.empty() ? -1 : std::stoi(kept));
    return fine;
}

ErrorCode KeepReminder(Call& call)
{
    call.Keep("reminder", call.request.reportresettrainingreminder().SerializePartialAsString());
    return fine;
}

ErrorCode TellReminder(Call& call)
{
    ReportResetTrainingReminder_C2S kept;
    // Without a note this stays an empty message, and the time falls back to 19:00.
    kept.ParsePartialFromString(call.Note("reminder"));
    RequestTrainingReminder_S2C& answer = *call.answer.mutable_requesttrainingreminder();
    *answer.mutable_days() = kept.days();
    answer.set_time(kept.time().empty() ? "19:00" : kept.time());
    answer.set_isreminder(kept.isreminder());
    return fine;
}

const Rule rules[] = {
    { REPORT_RESET_TRAINING_REMINDER_C2S, KeepReminder },
    { REQUEST_TRAINING_REMINDER_C2S, TellReminder },
    { REPORT_USER_ACTION_C2S, KeepActions },
    { REQUEST_USER_ACTION_C2S, TellActions },
    { REQUEST_USER_MUSIC_C2S, ChooseMusic },
    { REPORT_APP_PLAY_TIME_LIMIT_C2S, KeepStop },
    { REQUEST_APP_PLAY_TIME_LIMIT_C2S, TellStop },
    { REPORT_TIME_LIMIT_SETTING_C2S, KeepLimit },
    { REQUEST_TIME_LIMIT_SETTING_C2S, TellLimit },
};

}

}
