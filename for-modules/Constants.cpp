/*
 * Answers modules that ask for a constant by name: keys, paths, scene and bundle names, numbers,
 * colours, and the names of texts, sounds and tables. Every constant is a function, so a module
 * writes the brackets and gets its value at the time of the call. The first table binds names to
 * small templates that return one fixed value, or to lambdas and functions that work it out. The
 * long lists of plain strings go another way: AddNames turns each entry into a Lua function and
 * puts it into ModuleWords() when areKnown is initialised.
 */
#include "net/NetWorkConfigUtils.h"
#include "net/ServerTimeManager.h"
#include "stage/Geometry.h"
#include "stage/HotFix.h"
#include "stage/lua/Lua.h"
#include "utils/Folders.h"
#include <algorithm>

// ConstantUtils.TokenKey(): under which names things are kept, and what all screens share

template <size_t length> struct Letters {
    // The whole literal is copied with its closing zero, so length is one more than the letters:
    // "tk" makes a Letters of length 3.
    constexpr Letters(const char (&text)[length]) { std::ranges::copy(text, all); }
    char all[length];
};
// The std::string is built up to the closing zero, anew for each call, so a caller may change its
// copy freely.
template <Letters text> static std::string Text() { return text.all; }
// Each triple makes a function of its own without arguments, the shape the table needs: Vector<0,
// 0, 90> returns 0, 0, 90 as floats.
template <int x, int y, int z> static Vec3 Vector() { return { float(x), float(y), float(z) }; }
template <int number> static int Number() { return number; }

// The two colours of a kind of games
template <uint32_t first, uint32_t second> static std::vector<Color> Pair()
{
    // Splits 0xRRGGBB into parts from 0 to 1. For 0xC6A8FF red is 0xC6, 198 / 255 or about 0.78,
    // green is 168 / 255 or about 0.66, and blue is 1. The shift binds tighter than &, so green is
    // shifted first and masked then. Red has no mask, so the number must stay within 24 bits.
    // Alpha is 1 throughout.
    const auto colour = [](uint32_t rgb) {
        return Color { float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1 };
    };
    return { colour(first), colour(second) };
}

// The value is variadic because the preprocessor does not respect angle brackets: it splits
// Vector<0, 0, 90> at its commas, and __VA_ARGS__ puts the pieces together again. NAME becomes
// text, so CONSTANT(TokenKey, ...) answers to ConstantUtils.TokenKey.
#define CONSTANT(NAME, ...)                                                                                            \
    {                                                                                                                  \
        "ConstantUtils." #NAME, __VA_ARGS__                                                                            \
    }
// The strings under preferences are the names by which stored values are found, so they have to
// stay as they are, unusual spellings included; a changed key would no longer find what was saved
// under the old one. The C++ names beside them may differ, as homePageGame and homeGameId do. The
// paths below Folders::Data(), the website and the server time are worked out at each call, not
// fixed at the start. {0} and {1} are left in the text for the caller to fill in.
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

    { "GlobalVariableUtils.CommonResourcesFolderName", Text<"CommonResources"> },
    { "GlobalVariableUtils.AudioBtnClick", Text<"BtnClick"> },
};
#undef CONSTANT

// ---- Names of texts, sounds and tables ----
// LanguageConstantUtils.OthLanguage9()

namespace {
// One entry of the lists below: the name a module asks for and the string it gets. Both are views
// of literals, which last for the whole run.
struct Called {
    // An entry with one string gives its own name: { "Ding" } has the value Ding, while {
    // "bgmKid", "bgm_kid" } has the value bgm_kid. Members are initialised in the order they are
    // declared, so name has to stand before value.
    std::string_view name, value = name;
};
}
// The numbers are kept as text, and as numbers they would not fit into 32 bits: 30000600510 is
// above 4294967295. Some entries hold the words themselves, such as NodeLanguage2 with its {0}, so
// a caller cannot count on digits. Several names may share one value, as OthLanguage21 and
// OthLanguage22 do, so no name can be worked out from a value.
static constexpr Called texts[] = { { "PhoneLanguage8", "30000600510" }, { "PhoneLanguage9", "30000600380" },
    { "PhoneLanguage10", "30000600370" }, { "PhoneLanguage13", "30000600530" }, { "PhoneLanguage14", "30000600540" },
    { "PhoneLanguage15", "30000600550" }, { "PhoneLanguage16", "30000600560" }, { "PhoneLanguage17", "30000600350" },
    { "PhoneLanguage18", "30000600570" }, { "PhoneLanguage19", "30000600470" }, { "PhoneLanguage20", "30000600580" },
    { "PhoneLanguage21", "30000600590" }, { "OthLanguage1", "30000300610" }, { "OthLanguage2", "30000300600" },
    { "OthLanguage3", "30000300430" }, { "OthLanguage4", "30000300440" }, { "OthLanguage5", "10000000010" },
    { "OthLanguage6", "30000300620" }, { "OthLanguage7", "请先联网注册或重新登录" },
    { "OthLanguage8", "设置密码请先绑定手机号" }, { "OthLanguage9", "30012000000" }, { "OthLanguage19", "30012000010" },
    { "OthLanguage20", "30012000020" }, { "OthLanguage21", "30001000110" }, { "OthLanguage22", "30001000110" },
    { "OthLanguage23", "30012000050" }, { "OthLanguage24", "30012000060" }, { "OthLanguage25", "30012000070" },
    { "AddLanguage42", "30012000080" }, { "OthLanguage34", "30000500210" }, { "OthLanguage35", "30012000090" },
    { "OthLanguage36", "30012000100" }, { "MatchLanguage24", "30000300520" }, { "MatchLanguage25", "30000300530" },
    { "MatchLanguage26", "30000300540" }, { "MatchLanguage27", "30000300550" }, { "MatchLanguage28", "30000300560" },
    { "MatchLanguage29", "30000300570" }, { "MatchLanguage30", "30000300580" }, { "OthLanguage37", "30001000170" },
    { "OthLanguage38", "30000300712" }, { "OthLanguage39", "30000300710" }, { "OthLanguage40", "30000300711" },
    { "UPDATE_PACKAGE", "30012000110" }, { "UPDATE_FAILURE", "30012000120" }, { "SHARE_SUCCESS", "30012000130" },
    { "SHARE_FAILURE", "30012000140" }, { "SHARE_CANCEL", "30012000150" }, { "CHOOSE", "30000600190" },
    { "PRIVACYPOLICY", "30012000160" }, { "PRIVACYPOLICY_CONTENT", "30013000240" },
    { "PRIVACYPOLITY_CHILD", "CHILD_POLIYY_30012000160" }, { "USERAGREEMENT", "30012000180" },
    { "USERAGREEMENT_CONTENT", "30013000230" }, { "USERSERVER", "30013000260" },
    { "USERSERVER_CONTENT", "30013000250" }, { "LOGIN_FAILURE", "30012000200" }, { "LOGIN_TRYOREXIT", "30012000661" },
    { "INPUT_RIGHT_PHONE", "30012000210" }, { "BIND_FAILURE", "30012000220" }, { "REQUESTFALIURE", "30012000230" },
    { "GET_FAILURE", "30012000270" }, { "CONFIRM", "30001000000" }, { "RIGHT_CODE", "30012000280" },
    { "ONE", "30000700020" }, { "TWO", "30000700030" }, { "THREE", "30000700040" }, { "FOUR", "30000700050" },
    { "FIVE", "30000700060" }, { "SIX", "30000700070" }, { "SEVEN", "30000700080" }, { "EIGHT", "30000700090" },
    { "NINE", "30000700100" }, { "TipLanguage1", "30012000290" }, { "TipLanguage2", "30012000300" },
    { "TipLanguage5", "30012000310" }, { "TipLanguage12", "30012000320 " }, { "TipLanguage13", "30012000330" },
    { "TipLanguage14", "30012000340" }, { "TipLanguage15", "30012000210" }, { "TipLanguage16", "30012000350" },
    { "TipLanguage17", "30012000360" }, { "TipLanguage22", "30012000370" }, { "TipLanguage24", "30012000380" },
    { "TipLanguage30", "30012000390" }, { "TipLanguage33", "30012000400" }, { "TipLanguage35", "30012000410" },
    { "TipLanguage36", "30012000420" }, { "TipLanguage54", "30012000430" }, { "TipLanguage37", "30012000440" },
    { "TipLanguage55", "30012000450" }, { "TipLanguage45", "30012000460" }, { "TipLanguage86", "30012000470" },
    { "TipLanguage87", "30012000480" }, { "TipLanguage88", "30012000490" }, { "TipLanguage89", "30012000500" },
    { "TipLanguage90", "30013000350" }, { "TipLanguage91", "30012000520" }, { "TipLanguage92", "30012000530" },
    { "TipLanguage93", "30012000540" }, { "TipLanguage94", "30012000550" }, { "TipLanguage95", "30012000560" },
    { "TipLanguage96", "30012000570" }, { "TipLanguage97", "30012000580" }, { "TipLanguage98", "30012000300" },
    { "TipLanguage99", "30012000590" }, { "TipLanguage100", "30012000540" }, { "TipLanguage101", "30013000330" },
    { "TipLanguage102", "30012000610" }, { "TipLanguage103", "30000600610" }, { "TipLanguage104", "30000900140" },
    { "TipLanguage105", "30013000210" }, { "TipLanguage106", "30013000220" }, { "TipLanguage107", "30013000270" },
    { "TipLanguage108", "30013000280" }, { "TipLanguage109", "30012000650" }, { "TipLanguage110", "30000600611" },
    { "TipLanguage111", "30012000490" }, { "TipLanguage112", "30013000610" }, { "TipLanguage113", "30013000630" },
    { "TipLanguage114", "30013000640" }, { "TipLanguage115", "30001000110" }, { "TipLanguage116", "30013000650" },
    { "TipLanguage117", "30001000110" }, { "TipLanguage118", "30001000110" }, { "TipLanguage119", "30001000110" },
    { "TipLanguage120", "30001000110" }, { "TipLanguage121", "30012000663" }, { "TipLanguage122", "30013000790" },
    { "TipLanguage123", "30013000490" }, { "TipLanguage124", "30013000450" }, { "TipLanguage125", "80000800079" },
    { "TipLanguage126", "80000800083" }, { "TipLanguage127", "80000800108" }, { "TrainLanguage1", "80000800063" },
    { "TrainLanguage2", "80000800064" }, { "TrainLanguage3", "80000800065" }, { "MoreTrainLage1", "30000300676" },
    { "NodeLanguage1", "稀有装扮" }, { "NodeLanguage2", "第{0}天" }, { "NodeLanguage3", "{0}数量" },
    { "NodeLanguage4", "获得金币+{0}" }, { "NodeLanguage5", "获得头像+{0}" }, { "NodeLanguage6", "获得套装+{0}" },
    { "NodeLanguage7", "获得场景背景+{0}" }, { "NodeLanguage8", "80000800104" }, { "NodeLanguage9", "80000800107" },
    { "NodeLanguage10", "80000800106" }, { "NodeLanguage11", "80000800105" } };
// Entries with two strings come first, where the name differs from the sound, if only in case:
// GameRefresh gives GameRefResh. The rest stand for themselves, so renaming one of those also
// changes the sound it gives.
static constexpr Called sounds[] = { { "COMMON_BTN", "ButtonClick" }, { "bgmKid", "bgm_kid" },
    { "GameRefresh", "GameRefResh" }, { "GameBack", "Game_Back" }, { "HeadEx_ConfirmBuyHead", "CoinPurchaseReminder" },
    { "RandomSound672", "30000300672" }, { "RandomSound673", "30000300673" }, { "RandomSound674", "30000300674" },
    { "bgm3" }, { "DreamBaby" }, { "BubbleBurst" }, { "Ding" }, { "Ding2" }, { "EarnCoin" }, { "GameAddGrid" },
    { "GameClick" }, { "GameClick2" }, { "GameCountDown" }, { "GameDelete" }, { "GameEnterOrExit" }, { "GameRight" },
    { "GameRight2" }, { "GameRight3" }, { "GameSettle" }, { "GameWrong" }, { "GameWrong2" }, { "GameWrong3" },
    { "Hit" }, { "Shining" }, { "Turnover" }, { "GuideTask" }, { "GuideTask2" }, { "GuideTask3" }, { "GuideFree" },
    { "PlayPhoto" }, { "Sound120" }, { "ConsumeGold" }, { "HeadEx_GoldNotEnough" }, { "TivoraSong" },
    { "GameTaskListNodeTip1" }, { "GameTaskListNodeTip2" }, { "GameLVListNodeTip1" }, { "GameLVListNodeTip2" },
    { "GameLVListNodeTip3" }, { "Victory" }, { "Defeat" }, { "Organ" }, { "Witchcraft" }, { "GameSucces" },
    { "RoundRefresh" }, { "Report" }, { "ReportTip" }, { "QuestionRight" }, { "QuestionGuideRight" },
    { "audio_level_up1" }, { "audio_level_up2" }, { "audio_level_up3" }, { "audio_level_up4" }, { "Box" }, { "Box2" },
    { "BoxBgm" }, { "BallDown" } };
// Here too a single string is both name and value. Where a second one stands, it counts to the
// letter: QuestionAgeConfig gives questionageconfig in small letters, and ScienceBgConfig gives
// ScientificBackground.
static constexpr Called tables[] = { { "LanguageConfig" }, { "IllicitTxtConfig" }, { "GameConfig" },
    { "GameAbilityIconsConfig", "IncreaseAbilityConfig" }, { "QuestionAssessConfig", "questionassessconfig" },
    { "QuestionAgeConfig", "questionageconfig" }, { "SystemErrorConfig" }, { "ChannelUserLogin" }, { "UserLogin" },
    { "HeadSkuConfig" }, { "PrizeList" }, { "GameMapDataConfig", "MapDataConfig" },
    { "GameMapSizeConfig", "MapSizeConfig" }, { "GameTypeConfig" }, { "OfflineAccess" },
    { "ScienceBgConfig", "ScientificBackground" }, { "SpecialConfig" }, { "TrainingConfig" }, { "ReportSuggest" },
    { "SignGiftConfig" }, { "EvaluationSuggestions" } };

// Takes a span, so that one function serves the three lists whatever their length. owner becomes
// the part before the dot.
static void AddNames(const std::string& owner, std::span<const Called> all)
{
    // A name that is already in ModuleWords() gets the new function in place of the old, so of two
    // entries with one name in a list the later would win. name is made a std::string because a
    // string_view cannot be joined to one with +. The capture copies value, so each function owns
    // its text.
    for (const auto& [name, value] : all)
        ModuleWords()[owner + "." + std::string(name)] = [value = std::string(value)](lua_State* lua) {
            // The value is pushed onto Lua's stack, and the 1 tells Lua that one result lies
            // there. Arguments are not looked at.
            ToLua(lua, value);
            return 1;
        };
}

// The variable exists for the sake of its initialiser: a lambda called on the spot, which adds the
// names while static objects are set up, without a call from elsewhere. C++ does not fix that
// order between source files, so ModuleWords() has to be usable this early. The three owners
// differ, so a name may appear in more than one list without a clash.
static const bool areKnown = [] {
    AddNames("LanguageConstantUtils", texts);
    AddNames("AudioSoundConstantUtils", sounds);
    AddNames("ConfigConstantUtils", tables);
    return true;
}();
