#include "net/NetWorkConfigUtils.h"
#include "net/ServerTimeManager.h"
#include "stage/Geometry.h"
#include "stage/HotFix.h"
#include "utils/Folders.h"
#include <algorithm>

// ConstantUtils.TokenKey(): under which names things are kept, and what all screens share

template <size_t length> struct Letters {
    constexpr Letters(const char (&text)[length]) { std::ranges::copy(text, all); }
    char all[length];
};
template <Letters text> static std::string Text() { return text.all; }
template <int x, int y, int z> static Vec3 Vector() { return { float(x), float(y), float(z) }; }
template <int number> static int Number() { return number; }

// The two colours of a kind of games
template <uint32_t first, uint32_t second> static std::vector<Color> Pair()
{
    const auto colour = [](uint32_t rgb) {
        return Color { float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1 };
    };
    return { colour(first), colour(second) };
}

#define CONSTANT(NAME, ...)                                                                                            \
    {                                                                                                                  \
        "ConstantUtils." #NAME, __VA_ARGS__                                                                            \
    }
static const HotModule::Word constants[] = {
    // In the preferences
    CONSTANT(TokenKey, Text<"tk">),
    CONSTANT(TokenTimeKey, Text<"tkt">),
    CONSTANT(VersionKey, Text<"versionNo">),
    CONSTANT(FirstRunKey, Text<"firstRunKey">),
    CONSTANT(LastLoginUrl, Text<"lastLoginUrl">),
    CONSTANT(DownloadKey, Text<"downLoadKey">),
    CONSTANT(UserIdKey, Text<"userId">),
    CONSTANT(voiceType, Text<"voiceType">),
    CONSTANT(isSkipBegin, Text<"isSkipBegin">),
    CONSTANT(homePageGame, Text<"homeGameId">),
    CONSTANT(homePageGamelv, Text<"homeGameLv">),
    CONSTANT(homePageMusicChildId, Text<"homeMusicChildId">),
    CONSTANT(homepageMusicId, Text<"homeMuiscId">),
    CONSTANT(homePageDrawLv, Text<"homeDrawLv">),
    CONSTANT(homeRefreshTime, Text<"RefreshTime">),
    CONSTANT(IsFinishQuestionAction, Text<"isFinishQuestionAction">),
    CONSTANT(IsGuestIntoApp, Text<"isGuestIntoApp">),
    CONSTANT(OtherAccountLogin, Text<"OtherAccountLogin">),
    CONSTANT(GuestTypeKey, Text<"guestTypeKey">),
    CONSTANT(Offlinedatakey, Text<"offlinedatakey">),
    CONSTANT(OnlineTimeKey, Text<"onlineTime">),
    CONSTANT(GameOverTime, Text<"gameOverTime">),
    CONSTANT(GameListPanlPosition, Text<"GameListPanlPosition">),
    CONSTANT(AddGameTimeKey, Text<"addGameTime">),
    CONSTANT(LimitStartTimeKey, Text<"limitStartTime">),
    CONSTANT(UserSetLimitTimeKey, Text<"usersetlimitTime">),
    CONSTANT(AddPlayAppTime, Text<"AddPlayAppTime">),
    CONSTANT(MusicKey, Text<"soundKey">),
    CONSTANT(SoundKey, Text<"soundKey">),

    // In the app's data
    CONSTANT(LogErrorPath, [] { return Folders::Data() + "/LogError/"; }),
    CONSTANT(PrintScreenPath, GlobalVariableUtils::PrintScreenPath),
    CONSTANT(SaveImage, GlobalVariableUtils::PrintScreenPath),
    CONSTANT(OfflineDataPath, [] { return Folders::Data() + "//Offline.json"; }),
    CONSTANT(AudioFolderPath, [] { return Folders::Data() + "/suggestaudio/"; }),
    CONSTANT(appNamePrefix, Text<"loc">),
    CONSTANT(BundleInfoConfigName, Text<"Bundle.txt">),

    // Scenes, bundles and pictures
    CONSTANT(MainScene, Text<"MainScene">),
    CONSTANT(LoadingScene, Text<"LoadingScene">),
    CONSTANT(GameScene, Text<"GameScene">),
    CONSTANT(PrivilegeSpriteBundleName, Text<"PrivilegeSprite">),
    CONSTANT(GameDisPlayBundleName, Text<"GameDisPlay">),
    CONSTANT(GameGameAbilityBundleName, Text<"GameAbility">),
    CONSTANT(TestSpriteAssetBundleName, Text<"Test">),
    CONSTANT(DefaultHeadIconName, Text<"common_default_head">),
    CONSTANT(DefaultBoyHeadIconName, Text<"common_boy">),
    CONSTANT(DefaultGirlHeadIconName, Text<"common_girl">),
    CONSTANT(CommonShareThumbIconName, Text<"common_share_thumb">),
    CONSTANT(HeadSkuKey, Text<"shop_avatar_">), // and the number of the thing
    CONSTANT(CloudImagePreviewPattern, Text<"?x-oss-process=image/resize,h_200">),
    CONSTANT(CloudImagePreviewPatternWithCustomSize, Text<"{0}?x-oss-process=image/resize,h_{1}">),

    // Words
    CONSTANT(ShareName, Text<"Share">),
    CONSTANT(ShareSettingNode, Text<"推荐好友">),
    CONSTANT(ShareReportPanl, Text<"测评报告">),
    CONSTANT(ShareTestReport, Text<"测评报告">),
    CONSTANT(MultilingualTagStart, Text<"<L>">),
    CONSTANT(MultilingualTagEnd, Text<"</L>">),
    CONSTANT(WebAddQuaz, [] { return NetWorkConfigUtils::hosts.website; }),

    // Numbers and colours
    CONSTANT(Coefficient, [] { return 0.004f; }),
    CONSTANT(Const0, Number<0>),
    CONSTANT(Const1, Number<1>),
    CONSTANT(Const90, Number<90>),
    CONSTANT(Const180, Number<180>),
    CONSTANT(Const360, Number<360>),
    CONSTANT(VecForward90, Vector<0, 0, 90>),
    CONSTANT(VecForward180, Vector<0, 0, 180>),
    CONSTANT(VecForward360, Vector<0, 0, 360>),
    CONSTANT(VecUp90, Vector<0, 90, 0>),
    CONSTANT(VecUp180, Vector<0, 180, 0>),
    CONSTANT(VecUp360, Vector<0, 360, 0>),
    CONSTANT(GameType10, Pair<0xC6A8FF, 0xB48CFF>),
    CONSTANT(GameType20, Pair<0xFF7C5E, 0xFA6745>),
    CONSTANT(GameType30, Pair<0x4FCBFF, 0x3FB5FF>),
    CONSTANT(GameType40, Pair<0x58E28F, 0x45D27D>),
    CONSTANT(GameType50, Pair<0xFF6E9F, 0xF44D85>),
    CONSTANT(GameType60, Pair<0xFFE56B, 0xFFD545>),
    CONSTANT(ServerTime, ServerTimeManager::Now),
};
#undef CONSTANT
