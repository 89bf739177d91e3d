/*
 * Builds the palette from a table and keeps the colour that the child paints with in chooseColor.
 * A touch on a paint runs ChooseColorList, which colours the crayons with its shades and hands the
 * main one to ChooseColor; a touch on a crayon goes there directly. The same splitting of the
 * shades serves the check of the table.
 */
#include "games/game33/Game33Palette.h"
#include "games/framework/SingleGameManager.h"
#include "games/game33/Game33MapManager.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game33Palette, Component)

constexpr std::string_view comma = "，";

static std::vector<std::string> Shades(std::string_view text)
{
    std::vector<std::string> shades;
    // The separator takes three bytes in UTF-8, so shades begin at 0, 9, 18 and so on; two of them
    // fill 15 bytes.
    for (size_t at = 0; at < text.size(); at += 6 + comma.size())
        shades.push_back(Game33ColorName(std::string(text.substr(at, 6))));
    return shades;
}

static void CheckPaints(const TableCheck& check)
{
    Want(check.rows.Count() > 0, "there are no paints");
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        const std::string square = check.rows[i]["Square"].Text();
        const std::vector<std::string> shades = Shades(square);
        // The last shade has no separator, hence one is added: 15 + 3 is 2 * 9. With a plain comma
        // two shades have 13 bytes, and 16 is not 18. An empty text fails, too.
        const bool areAll = square.size() + comma.size() == shades.size() * (6 + comma.size());
        if (!areAll || !std::ranges::all_of(shades, IsColour))
            check.complain(i, "Square wants six digits for each shade, with ， between them");
        if (!IsColour(check.rows[i]["Circle"].Text()))
            check.complain(i, "Circle wants six digits");
    }
}
static const Table colors { "Game33Colors", { { "Circle", Table::Colour }, { "Square" } }, CheckPaints };

void Game33Palette::Created()
{
    const std::optional<Json> table = SingleGameManager::GetGameJsonDataByGameId("Game33Colors", "33");
    for (const Json& row : table ? table->Rows() : Json::Array()) {
        // Taken before the paint is added, so it is the paint's own index, and the touch handler
        // keeps a copy of it.
        const int number = int(paints.size());
        paints.push_back({ Game33ColorName(row["Circle"].Text()), Shades(row["Square"].Text()) });
        const Ref<Object> made = colorItemTf->Copy(colorItemParent);
        made->SetActive(true);
        made->Child("Blob")->Find<Picture>()->SetColor(Game33ColorOf(paints.back().circle));
        UiEventListener::Get(made, "GameClick")->onDown.Add(this, [this, number](Ref<Object>) {
            ChooseColorList(number);
        });
        colorItems.push_back(made);
    }
    // Rounded up: seven paints make four columns, the upper row standing at −1.5 to 1.5 widths and
    // the lower at −1, 0 and 1. Without paints columns is 0, but then the loop that divides by it
    // does not run.
    const int all = int(colorItems.size()), rows = 2, columns = (all + rows - 1) / rows;
    for (int i = 0; i < all; ++i) { // The lower row may be shorter; it stands in the middle, too.
        const int row = i / columns, inRow = std::min(columns, all - row * columns);
        colorItems[i]->SetAt(colorItems[i]->Size()
            * Vec2 { float(i % columns) - float(inRow - 1) / 2, float(rows - 1) / 2 - float(row) });
    }
    for (int i = 0; i < int(colorToggles.size()); ++i)
        UiEventListener::Get(colorToggles[i]->object, "GameClick")->onDown.Add(this, [this, i](Ref<Object>) {
            ChooseColor(i);
        });
}

void Game33Palette::ChooseColorList(int chosen)
{
    HOTFIX(chosen);
    paint = std::clamp(chosen, 0, int(paints.size()) - 1);
    const Paint& now = paints.at(paint);
    for (int i = 0; i < int(colorItems.size()); ++i)
        colorItems[i]->Child("Chosen")->SetActive(i == paint);
    constexpr int usual = 4; // the fifth shade, where none is the paint itself
    const int count = int(std::min(now.shades.size(), colorToggles.size()));
    // With three shades this is the last one, 2. Without shades it is −1, which ChooseColor turns
    // down.
    int main = std::min(usual, count - 1);
    for (int i = 0; i < count; ++i) {
        colorToggles[i]->SetColor(Game33ColorOf(now.shades[i]));
        if (now.shades[i] == now.circle)
            main = i;
    }
    ChooseColor(main);
}

void Game33Palette::ChooseColor(int shade)
{
    HOTFIX(shade);
    constexpr float raised = 34;
    const std::vector<std::string>& shades = paints.at(paint).shades;
    // Leaving before anything is changed keeps the last colour and the raised crayon when a spare
    // crayon is touched.
    if (shade < 0 || shade >= int(shades.size()))
        return; // There are fewer shades than crayons.
    chooseColor = shades[shade];
    for (int i = 0; i < int(colorToggles.size()); ++i) {
        const Ref<Object> crayon = colorToggles[i]->object;
        MoveTo(crayon, { crayon->At().x, i == shade ? raised : 0 }, 0.2f).With(Ease::Pop);
    }
}
