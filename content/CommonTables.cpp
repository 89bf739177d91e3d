#include "content/Table.h"

// The common tables that no folder of their readers has taken over yet.

static void CheckTraining(const TableCheck& check)
{
    for (size_t row = 0; row < check.rows.Count(); ++row)
        for (const char* size : { "L_", "S_" })
            if (const std::string name = size + check.rows[row]["IconId"].Text();
                !check.hasPicture("GameAbility", name))
                check.complain(row, "there is no picture " + name + " in GameAbility");
}

static void CheckGames(const TableCheck& check)
{
    for (size_t row = 0; row < check.rows.Count(); ++row) {
        if (const std::string icon = check.rows[row]["GameDisplaySpriteFileName"].Text();
            !check.hasPicture("GameDisPlay", icon))
            check.complain(row, "there is no picture " + icon + " in GameDisPlay");
        if (const int ability = check.rows[row].TryGetInt("GameAbilityMainType", 0);
            ability % 10 != 0 || ability < 10 || ability > 60)
            check.complain(row, "an ability is 10, 20 … 60");
    }
}

static void CheckAbilities(const TableCheck& check)
{
    for (size_t row = 0; row < check.rows.Count(); ++row)
        if (const std::string image = check.rows[row]["Image"].Text(); !check.hasPicture("GameAbility", image))
            check.complain(row, "there is no picture " + image + " in GameAbility");
}

static const Table language { "LanguageConfig",
    { { "Index" }, { "ChineseSimplified" }, { "English", Table::Optional } } };
static const Table errors { "SystemErrorConfig", { { "ErrorId", Table::Number }, { "ErrorDes" } } };
static const Table offline { "OfflineAccess", { { "Node" }, { "OfflineAccess", Table::Number } } };
static const Table login { "UserLogin", { { "Node" }, { "UserLogin", Table::Number } } };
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
