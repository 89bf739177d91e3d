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
    { { "Index" }, { "ChineseSimplified" }, { "English", Column::Optional } } };
static const Table errors { "SystemErrorConfig", { { "ErrorId", Column::Number }, { "ErrorDes" } } };
static const Table offline { "OfflineAccess", { { "Node" }, { "OfflineAccess", Column::Number } } };
static const Table login { "UserLogin", { { "Node" }, { "UserLogin", Column::Number } } };
static const Table training { "TrainingConfig",
    { { "Id", Column::Number }, { "MinAge", Column::Number }, { "MaxAge", Column::Number }, { "IconId" },
        { "Title", Column::TextId }, { "Desc", Column::TextId }, { "Help", Column::TextId }, { "AbilityGroup" },
        { "Color1", Column::Colour }, { "Color2", Column::Colour } },
    CheckTraining };
