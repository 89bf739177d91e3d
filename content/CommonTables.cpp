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
