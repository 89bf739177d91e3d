/*
 * Holds each picture twice, as the table gives it and as the child has left it, and keeps the
 * second kind in the preferences. The constructor lays what was saved over the fresh pictures.
 * Save then updates one picture, writes all of them, remembers it as the last one and renews its
 * drawing, both as a file and as the sprite that lists show. A picture counts as painted when its
 * colours differ from the fresh ones, so one that was cleared drops out of the list of drawings
 * again.
 */
#include "games/game33/Game33Model.h"
#include "framework/TextureTools.h"
#include "games/framework/SingleGameManager.h"
#include "games/game33/Game33MapManager.h"
#include "stage/Image.h"
#include "stage/Log.h"
#include "utils/Files.h"
#include "utils/Folders.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <algorithm>
#include <fmt/format.h>

// Each user has entries of their own. Someone has to be signed in, since the id is dereferenced.
static std::string Key(std::string_view what) { return *Session::userId + std::string(what); }

static std::vector<Game33ItemModel> PicturesIn(const Json& table)
{
    std::vector<Game33ItemModel> pictures;
    std::ranges::transform(table.Rows(), std::back_inserter(pictures), Game33ItemModel::Of);
    return pictures;
}

// What is saved holds as long as the picture has the same cells; others begin anew.
Game33Model::Game33Model(const Json& table)
    : fresh(PicturesIn(table))
    , models(fresh)
{
    const std::string key = Key("Game33MapData");
    const Result<Json> saved = Json::Parse(Preferences::GetText(key, "[]"));
    if (!saved)
        WriteLog(LogKind::Error, "the saved pictures cannot be read, all begin anew: " + saved.error().text);
    const std::vector<Game33ItemModel> left = saved ? PicturesIn(*saved) : std::vector<Game33ItemModel>();
    // Pictures are matched by their place in the table. Surplus saved ones are left out, and those
    // without a saved one stay fresh.
    for (size_t i = 0; i < std::min(left.size(), models.size()); ++i)
        if (left[i].HasCellsOf(models[i]))
            models[i] = left[i];
    // True at the first start, when the table has grown, and when the saved text could not be
    // read, which is then replaced.
    if (left.size() < models.size())
        Store();
}

void Game33Model::Store() const
{
    Json::Array all;
    std::ranges::transform(models, std::back_inserter(all), &Game33ItemModel::AsJson);
    Preferences::SetText(Key("Game33MapData"), Json(std::move(all)).Write());
}

int Game33Model::LastIndex() const
{
    const int index = Preferences::GetInt(Key("Game33Index"));
    // The saved number may come from a longer table, so one that is out of range leads to the
    // first picture.
    return index >= 0 && index < Count() ? index : 0;
}

void Game33Model::SetLastIndex(int index) const { Preferences::SetInt(Key("Game33Index"), index); }

void Game33Model::Save(int index, const Game33ItemModel& picture)
{
    // This comes first: Store and KeepDrawing read the picture from models.
    models.at(index) = picture;
    Store();
    SetLastIndex(index);
    KeepDrawing(index);
}

// With lines between its areas
static Pixels DrawingOf(const Game33ItemModel& picture, const Game33ItemModel& atFirst)
{
    constexpr int side = 224, line = 2;
    // The divisions are whole and run from left to right, so the order of the factors matters.
    // With 10 rows and a rank of 8, the pixel (200, 100) gives 1000 / 224 = 4, times 8 = 32, plus
    // 1600 / 224 = 7, which is cell 39.
    const auto cellAt = [&](int x, int y) { return y * picture.row / side * picture.rank + x * picture.rank / side; };
    Pixels drawing { side, side, std::vector<uint8_t>(size_t(side) * side * 4) };
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const int cell = cellAt(x, y);
            // Pixels of hidden cells keep their four zero bytes and so stay transparent.
            if (!picture.IsShown(cell))
                continue;
            // Compares the first colours, not the present ones, so the line remains when both
            // areas were painted alike.
            const auto isOther = [&](int neighbour) {
                return atFirst.IsShown(neighbour) && atFirst.itemType[neighbour] != atFirst.itemType[cell];
            };
            // Looks only to the left and up, so a border is drawn once, two pixels wide, inside
            // the right or lower cell.
            const bool isEdge = isOther(cellAt(std::max(x - line, 0), y)) || isOther(cellAt(x, std::max(y - line, 0)));
            const Color color =
                Mix(Game33ColorOf(picture.itemType[cell]), Color(0.29f, 0.2f, 0.345f), isEdge ? 0.55f : 0);
            const uint32_t packed = Pack(color);
            for (size_t part = 0; part < 4; ++part)
                drawing.rgba[size_t(y * side + x) * 4 + part] = uint8_t(packed >> 8 * part);
        }
    return drawing;
}

void Game33Model::KeepDrawing(int index) const
{
    const Result<Json> saved = Json::Parse(Preferences::GetText(Key("AllDrawImg"), "[]"));
    const bool isPainted = IsPainted(index);
    bool isListed = false; // They stay in the order in which they were first saved.
    Json drawn { Json::Array() };
    for (const Json& one : saved ? saved->Rows() : Json::Array()) {
        const bool isThis = one.Text() == std::to_string(index);
        // With [3, 5, 3] saved, picture 3 gives [3, 5] when it is painted and [5] when it isn't. A
        // painted 7 is added at the end: [3, 5, 3, 7].
        if (!isThis || (isPainted && !isListed))
            drawn.Add(one);
        isListed = isListed || isThis;
    }
    if (isPainted && !isListed)
        drawn.Add(index);
    Preferences::SetText(Key("AllDrawImg"), drawn.Write());

    Pixels drawing = DrawingOf(AsLeft(index), AtFirst(index));
    const Path file = fmt::format("{}/{}_{}", GlobalVariableUtils::DrawFolderPath(), *Session::userId, index);
    // The file is written before the pixels are moved into the sprite below. A failure is only
    // logged, and the sprite is set all the same.
    if (const Result<void> written = WriteFile(file, WritePng(drawing)); !written)
        WriteLog(LogKind::Error, written.error().text);
    SingleGameManager::Instance().SetDrawSprite(
        isPainted ? MiscUtils::TextureToSprite(std::move(drawing)) : Sprite(), index);
}
