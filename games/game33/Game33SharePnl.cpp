/*
 * Shows the finished picture on a card, takes two screenshots of it and passes them on.
 * OpenSharePnl fills the card and lets it grow; when that is done, one shot goes to the photo
 * album and the other to Taken, which shares it or only closes the panel after a while.
 */
#include "games/game33/Game33SharePnl.h"
#include "account/UserInfoModel.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/MultilingualManager.h"
#include "framework/NativePhotosTool.h"
#include "framework/RuntimeTool.h"
#include "framework/Screenshots.h"
#include "framework/TextureTools.h"
#include "framework/TipManager.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "stage/Picture.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game33SharePnl, Component)

void Game33SharePnl::OpenSharePnl(
    const Game33ItemModel& picture, const Game33ItemModel& atFirst, const std::string& name)
{
    HOTFIX(picture, atFirst, name);
    const std::string painter = RuntimeTool::ReduceNickNameToLength(UserInfoModel::Instance().simple.nick, 13);
    title->SetText(fmt::format(fmt::runtime(MultilingualManager::GetTextDescribeFromId("60420100007")), painter, name));
    shareImg->Show(picture, atFirst);
    // The code has to be there before the card is shown, as it belongs in the screenshots.
    ShowCode();
    object->SetActive(true);
    // The shots wait for the end of the growing, or they would catch a card that is still too
    // small.
    ScaleTo(card, 1, 0.4f).From(0.8f).With(Ease::Pop).Then(this, [this] {
        UIUtils::PrintScreenNextFrame([](const Pixels& shown) { NativePhotosTool::SavePicture(shown); }, *album);
        // The shot comes a frame later, when the panel may be gone, so the reference is tested
        // first.
        UIUtils::PrintScreenNextFrame([panel = Ref(this)](const Pixels& screen) {
            if (panel)
                panel->Taken(screen);
        });
    });
}

void Game33SharePnl::ShowCode()
{
    constexpr int side = 600;
    const std::string& website = NetWorkConfigUtils::hosts.website;
    const std::optional<Pixels> code =
        website.starts_with("http") ? RuntimeTool::EncodeString2QRCode(website, side, side) : std::nullopt;
    // An address that does not begin with http, or a failed encoding, hides the whole code panel.
    qrPanl->SetActive(code.has_value());
    if (code)
        qrPanl->Child("Code")->Find<Picture>()->SetSprite(MiscUtils::TextureToSprite(*code));
}

void Game33SharePnl::Taken(const Pixels& screen)
{
    HOTFIX(screen);
    constexpr float looksAtIt = 2.5f;
    qrPanl->SetActive(false);
    const bool isOffline = OfflineManager::Instance()->IsOffline();
    if (isOffline)
        TipManager::OpenTip(TipType::SimpleTip, "30012000490");
    // With nowhere to send the picture, the child can still look at it for 2.5 seconds.
    if (isOffline || !Doors::shareImage) {
        After(looksAtIt, [this] { object->SetActive(false); });
    } else {
        object->SetActive(false);
        Doors::shareImage("ShareGame33DrawImg", screen);
    }
}
