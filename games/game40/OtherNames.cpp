#include "for-modules/OtherNames.h"
#include "games/game40/Game40Node.h"
#include "games/game40/Game40Panel.h"
#include "net/SpeechRecognition.h"
#include "stage/Log.h"
#include "stage/Microphone.h"
#include "utils/Hashes.h"

static std::string BytesOf(const std::vector<float>& samples) // 16 bits of each, the lower byte first
{
    std::string bytes;
    for (const float sample : samples) {
        const int level = int(sample * 32767); // What lies behind the point is cut off.
        bytes += { char(level), char(level >> 8) };
    }
    return bytes;
}

OTHER_NAMES(Game40Node) = {
    { "Game40Node.CoverUp", [](Ref<Game40Node> game) { game->isOpened = true; } }, // The album opens.
    { "Game40Node.GetClipData",
        [](Ref<Game40Node>) -> std::optional<std::string> {
            if (const Clip recording = Microphone::Recording(); recording.Length() > 0)
                return BytesOf(recording.Samples());
            WriteLog(LogKind::Error, "缺少音频资源！");
            return {};
        } },
    { "Game40Node.Create", // a recording without the silence at both ends
        [](Ref<Game40Node>, std::vector<float> samples, float min, int channels, int hz) {
            return Game40Panel::Create(std::move(samples), min, channels, hz);
        } },
    { "Game40Node.BuildHeaders", SpeechRecognition::BuildHeaders },
    { "Game40Node.SHA256Hex", MiscUtils::GetSha256Hash },
    { "Game40Node.HmacSHA256", MiscUtils::HmacSha256 },
};
OTHER_NAMES(Game40Panel) = {
    { "Game40Panel.PlaySound", "PlayWord" },
    { "Game40Panel.AsrOver", // So the recording is understood.
        [](Ref<Game40Panel> panel, std::string heard) {
            if (panel->state == Game40Panel::State::Judging)
                panel->Judge(heard);
        },
        "Judge" },
};
