/*
 * Declares tables with their columns and, for some, a check of the whole table. Constructing a
 * Table links it into the list that Table::Find searches, so the objects need no other use here.
 * The checks run after the single cells have been found readable, and so they can take numbers for
 * granted. What concerns one row is complained of with its number, while Want throws and ends the
 * check.
 */
#include "content/Table.h"
#include "utils/StringUtils.h"
#include <algorithm>
#include <fmt/format.h>

// The common tables that no folder of their readers has taken over yet.

static void WantPicture(const TableCheck& check, size_t row, const std::string& sheet, const std::string& name)
{
    // Complains rather than throws, so that one run reports all missing pictures of a check.
    if (!check.hasPicture(sheet, name))
        check.complain(row, "there is no picture " + name + " in " + sheet);
}

static void CheckTraining(const TableCheck& check)
{
    // Both ends of a row's range count, and ranges may overlap. Rows for 3 to 6 and 8 to 10 would
    // leave out 7; that belongs to no single row, so it is reported at row 0.
    for (int age = 3; age <= 10; ++age)
        if (std::ranges::none_of(check.rows.Rows(), [age](const Json& row) {
                return row.TryGetInt("MinAge", 0) <= age && age <= row.TryGetInt("MaxAge", 0);
            }))
            check.complain(0, fmt::format("MinAge and MaxAge leave out children of {}", age));
    // Each icon comes in two sizes: an IconId of 10 needs L_10 and S_10.
    for (size_t row = 0; row < check.rows.Count(); ++row)
        for (const char* size : { "L_", "S_" })
            WantPicture(check, row, "GameAbility", size + check.rows[row]["IconId"].Text());
}

static void CheckGames(const TableCheck& check)
{
    Want(check.rows.Count() > 0, "there are no games");
    for (size_t row = 0; row < check.rows.Count(); ++row) {
        WantPicture(check, row, "GameDisPlay", check.rows[row]["GameDisplaySpriteFileName"].Text());
        // A missing cell reads as 0, which divides by ten but is refused as less than 10; 25 fails
        // the first test and 70 the last.
        if (const int ability = check.rows[row].TryGetInt("GameAbilityMainType", 0);
            ability % 10 != 0 || ability < 10 || ability > 60)
            check.complain(row, "an ability is 10, 20 … 60");
        // "10,20" needs ability_10 and ability_20. Empty parts are passed over, so an empty cell
        // asks for no picture.
        for (const std::string& part : Util::StringUtils::Split(check.rows[row]["IncreaseAbility"].Text(), ','))
            if (!part.empty())
                WantPicture(check, row, "GameAbility", "ability_" + part);
    }
}

static void CheckAbilities(const TableCheck& check)
{
    for (size_t row = 0; row < check.rows.Count(); ++row)
        WantPicture(check, row, "GameAbility", check.rows[row]["Image"].Text());
}

static void CheckItems(const TableCheck& check)
{
    // Desc names a picture in this table, whereas in TrainingConfig it is the id of a text.
    for (size_t row = 0; row < check.rows.Count(); ++row)
        WantPicture(check, row, "Common/HeadIcon", check.rows[row]["Desc"].Text());
}

static void CheckPrizes(const TableCheck& check)
{
    for (size_t row = 0; row < check.rows.Count(); ++row)
        WantPicture(check, row, "Common/Icon", check.rows[row]["PicID"].Text());
}

// A Check is a plain function pointer, so the lambda must not capture anything.
static const Table language { "LanguageConfig",
    { { "Index" }, { "ChineseSimplified" }, { "English", Table::Optional } },
    [](const TableCheck& check) { Want(check.rows.Count() > 0, "there are no texts"); } };
static const Table errors { "SystemErrorConfig", { { "ErrorId", Table::Number }, { "ErrorDes" } } };
static const Table offline { "OfflineAccess", { { "Node" }, { "OfflineAccess", Table::Number } } };
static const Table login { "UserLogin", { { "Node" }, { "UserLogin", Table::Number } } };
// The two colours are six digits without a # and may be empty.
static const Table training { "TrainingConfig",
    { { "Id", Table::Number }, { "MinAge", Table::Number }, { "MaxAge", Table::Number }, { "IconId" },
        { "Title", Table::TextId }, { "Desc", Table::TextId }, { "Help", Table::TextId }, { "AbilityGroup" },
        { "Color1", Table::Colour }, { "Color2", Table::Colour } },
    CheckTraining };
static const Table games { "GameConfig",
    { { "GameID", Table::Number }, { "GameName", Table::TextId }, { "GameDisplaySpriteFileName" },
        { "GameAbilityMainType", Table::Number }, { "IncreaseAbility" }, { "DepthDataTitle", Table::TextId },
        { "GameDescription", Table::TextId }, { "BriefTeachDes", Table::TextId }, { "CanSkipLevel", Table::Number },
        { "Special", Table::Number } },
    CheckGames };
static const Table abilities { "IncreaseAbilityConfig",
    { { "ID", Table::Number }, { "Image" }, { "Title", Table::TextId } }, CheckAbilities };

// These three hold what the server pays, sells and hands out; it reads them too (server/Facts.cpp). A GiftType is 1
// gold, 2 an avatar, 3 a suit, 4 a wallpaper, 5 lucky coins.
static const Table items { "HeadSkuConfig",
    { { "SKUId", Table::Number }, { "Type", Table::Number }, { "Desc" }, { "Price", Table::Number },
        { "CurrencyType", Table::Number } },
    CheckItems };
static const Table signGifts { "SignGiftConfig",
    { { "DayIndex", Table::Number }, { "GiftType", Table::Number }, { "GiftId" }, { "GiftCount", Table::Number },
        { "GoldIfOwned", Table::Optional } } };
// Names are matched without regard to case but otherwise letter by letter, so LangageID must stay
// spelled as it is in the table.
static const Table prizes { "PrizeList",
    { { "ItemID" }, { "PicID" }, { "LangageID", Table::TextId }, { "Num", Table::Number }, { "Type", Table::Number },
        { "GiftType", Table::Number }, { "GiftId" }, { "Weight", Table::Number } },
    CheckPrizes };
