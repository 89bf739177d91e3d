#include "for-modules/OtherNames.h"
#include "games/game40/Game40Node.h"
#include "games/game40/Game40Panel.h"
#include "stage/Log.h"
#include "stage/Microphone.h"
#include "utils/Hashes.h"
#include "utils/WavUtility.h"

OTHER_NAMES(Game40Node) = {
    { "Game40Node.CoverUp", [](Ref<Game40Node> game) { game->isOpened = true; } }, // The album opens.
    { "Game40Node.GetClipData", // what was recorded last: samples of 16 bits, the lower byte first
        [](Ref<Game40Node>) -> std::optional<std::string> {
            constexpr size_t head = 44;
            if (const Clip recording = Microphone::Recording(); recording.Length() > 0)
                return WavUtility::FromAudioClip(recording).substr(head);
            WriteLog(LogKind::Error, "缺少音频资源！");
            return {};
        } },
    { "Game40Node.SHA256Hex", MiscUtils::GetSha256Hash },
    { "Game40Node.HmacSHA256", MiscUtils::HmacSha256 },
};
OTHER_NAMES(Game40Panel) = {
    { "Game40Panel.PlaySound", [](Ref<Game40Panel> panel) { panel->PlayWord(); } },
    { "Game40Panel.AsrOver", // So the recording is understood.
        [](Ref<Game40Panel> panel, std::string heard) {
            if (panel->state == Game40Panel::State::Judging)
                panel->Judge(heard);
        } },
};
