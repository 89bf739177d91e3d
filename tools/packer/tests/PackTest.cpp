/*
 * Packs a small project in a temporary folder and compares the outcome with what is expected:
 * mistakes and their places, tables, sounds, sheets, fonts and the signed module. The fixture
 * writes a project without mistakes; a test changes some files, calls PackIt and reads the result
 * from the build folder. The tables and the component declared first are what the project's files
 * are checked against. Fonts, voice and dictionaries are found from the current folder, so the
 * tests must run where content lies.
 */
#include "tools/packer/Pack.h"
#include "content/HotFix.h"
#include "content/Table.h"
#include "stage/Clip.h"
#include "stage/Component.h"
#include "stage/Sheet.h"
#include "stage/text/Font.h"
#include "tools/packer/Pinyin.h"
#include "tools/packer/Sounds.h"
#include "tools/packer/Voices.h"
#include "tools/packer/Watch.h"
#include <cmath>
#include <filesystem>
#include <fmt/format.h>
#include <future>
#include <gtest/gtest.h>
#include <sndfile.h>
#include <unistd.h>

namespace files = std::filesystem;
using namespace packer;

// A row of TestLevels. The order in FIELDS counts: a file with Rounds before Tiles is one of the
// mistakes below.
struct Level {
    FIELDS(id, tiles, rounds)
    int id = 0, tiles = 0;
    std::vector<int> rounds;
};
// The check sees the rows after they are read and complains by index from 0; the packer turns that
// into a line of the file, as the first case below expects.
static const Table levels { "TestLevels", ColumnsOf<Level>(), [](const TableCheck& check) {
                               const std::vector<Level> all = RowsOf<Level>(check.rows);
                               for (size_t row = 0; row < all.size(); ++row)
                                   if (all[row].tiles % 2)
                                       check.complain(row, "an odd tile finds no partner");
                           } };
// A row of the tables of rounds. The star in the table's name lets one declaration serve both
// _1PassConfig and _2PassConfig.
struct Pass {
    FIELDS(passId, tiles)
    int passId = 0, tiles = 0;
};
static const Table passes { "Game3_*PassConfig", ColumnsOf<Pass>() };
// Shared by both tables below, and therefore defined before them: statics of one file are set up
// in order. A level that says nothing of GameTime gets "-1".
static const std::vector<Table::Column> levelColumns { { "Level", Table::Number }, { "PassRound" },
    { .name = "GameTime", .usual = "-1" } };
static const Table freeLevels { "Game3_1Config", levelColumns }, taskLevels { "Game3_2Config", levelColumns };
// This one has a JSON file of its own in the test of levels, and its numbers stay numbers there.
static const Table stars { "Game3ScoreToStar",
    { { "Level", Table::Number }, { "Star1Score", Table::Number }, { "Star1Time", Table::Number } } };
// Games is left out of the JSON in the test: the packer fills it with the games that train each
// kind.
static const Table kinds { "TestKinds", { { "Kind" }, { "Games", Table::Games }, { "Name" } } };
// Name must be the id of a text that exists; the project has only 7, so an 8 is a mistake.
static const Table names { "TestNames", { { "Id", Table::Number }, { "Name", Table::TextId } } };

// A type of its own rather than a plain string, so that it can have its own Value below.
struct TestPicture {
    std::string name;
};
// The word "picture" in wants is what makes the check of templates look the name up among the
// pictures. Any text parses, so a wrong name is found by that check and not here.
template <> struct Value<TestPicture> {
    static constexpr Type type { .kind = Type::Named,
        .wants = "the name of a picture",
        .copy = CopyValue<TestPicture>,
        .parse = [](void* to, std::string_view text) { return static_cast<TestPicture*>(to)->name = text, true; },
        .print = [](const void* from) { return static_cast<const TestPicture*>(from)->name; } };
};
// Gives the templates in the tests something that names a picture and a text. Two of them on one
// object are a mistake, as a case below shows.
struct TestLamp : Component {
    FIELDS(picture, text)
    TestPicture picture;
    std::string text;
};
COMPONENT(TestLamp, Component)

// A small project of its own, with the real fonts and the real voice.
class PackTest : public testing::Test {
protected:
    PackTest()
    {
        // Clears what an earlier run with the same process id may have left.
        files::remove_all(root);
        files::create_directories(root + "/content");
        // Links rather than copies, as the packer only has to read them. They lead to the content
        // folder below the current one.
        for (const char* folder : { "fonts", "voice" })
            files::create_directory_symlink(files::absolute("content") / folder, root + "/content/" + folder);
        // Text 7 is the one that the line Bravo speaks and that the recordings are compared with.
        Write("content/tables/LanguageConfig.json", "[\n{\"Index\": \"7\", \"ChineseSimplified\": \"真棒！\"}\n]");
        Write("games/game3/tables/TestLevels.json", "[\n{\"Id\": 1, \"Tiles\": 4, \"Rounds\": \"7,7\"}\n]");
        Write("games/game3/art/sun.svg", sun);
        Write("content/sounds/lines.txt", "# none\nBravo  mood=praise  @7\n");
        WriteTone("content/sounds/Tick.wav", 0.1f);
    }
    // remove_all takes away the links themselves, not the fonts and the voice that they lead to.
    ~PackTest() override { files::remove_all(root); }

    // An ASSERT leaves only this function: the test goes on, though it counts as failed.
    void Write(const Path& file, std::string_view text) { ASSERT_TRUE(WriteFile(root + "/" + file, text)); }
    void WriteTone(const Path& file, float size)
    {
        // 0.2 seconds of a tone of about 421 Hz. The size may go beyond 1: the clamp then cuts the
        // tops off flat, which the test of mistakes needs for its clipped sound.
        Waves waves { 44100, 1, std::vector<float>(8820) };
        for (size_t i = 0; i < waves.samples.size(); ++i)
            waves.samples[i] = std::clamp(size * float(std::sin(double(i) * 0.06)), -1.f, 1.f);
        Write(file, WriteOgg(waves));
    }
    // Another folder in to has nothing packed yet, so everything is made anew there. The key is
    // named even though the file is missing until a test makes it.
    Packed PackIt(const Path& to = "packed")
    {
        return Pack({ .project = root, .to = root + "/build/" + to, .version = "1.2.3", .key = root + "/key.pem" });
    }
    std::string Read(const Path& file) { return *ReadFile(root + "/build/" + file); }

    // The process id keeps test runs that go on side by side out of each other's files.
    const Path root = testing::TempDir() + "pack-" + std::to_string(getpid());
    // Red from 10 to 30 across a width of 40 and over the full height, so 10 empty columns lie on
    // either side. The test of cut edges counts on these numbers.
    static constexpr std::string_view sun =
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><rect x="10" width="20" height="30" fill="#F00"/></svg>)";
};

TEST_F(PackTest, EachMistakeIsReportedWithItsPlace)
{
    // The project must be free of mistakes before a case is tried, or the first mistake might not
    // be the case's own.
    ASSERT_TRUE(PackIt().mistakes.empty());
    const struct {
        Path file;
        std::string text;
        int line;
        std::string says;
    } cases[] = {
        { "games/game3/tables/TestLevels.json", R"([
{"Id": 1, "Tiles": 3, "Rounds": ""}])",
            2, "finds no partner" },
        { "games/game3/tables/TestLevels.json", R"([
{"Id": 1,
"Tiles": "two", "Rounds": ""}])",
            3, "Tiles wants a whole number, not \"two\"" },
        { "games/game3/tables/TestLevels.json", R"([{"Id": 1, "Rounds": "", "Tiles": 2}])", 1,
            "Tiles must stand before rounds" },
        { "games/game3/tables/TestLevels.json", R"([{"Id": 1, "Tiles": 2, "Rounds": "",
"Colour": 1}])",
            2, "nobody reads the column Colour" },
        { "games/game3/tables/TestNames.json", R"([{"Id": 1, "Name": "8"}])", 1, "the id of a text" },
        { "games/game3/tables/Unknown.json", "[]", 0, "nobody reads the table Unknown" },
        { "games/game3/common/tables/LanguageConfig.json", "[\n\n{\"Index\": \"7\", \"ChineseSimplified\": \"好\"}]", 3,
            "a second row 7" },
        { "games/game3/common/tables/LanguageConfig.json", "[{\"Index\": \"8\", \"ChineseSimplified\": \"好🜁\"}]", 1,
            "cannot write 🜁" },
        { "games/game3/tables/levels.txt", "1 tiles=4\n# none\n2 tile=5\n", 3, "nobody reads the column tile" },
        { "games/game3/tables/levels.txt", "1 tiles=4\n3\n", 2, "level 2 is wanted" },
        { "games/game3/tables/levels.txt", "\n1 tiles=few\n", 2, "tiles wants a whole number" },
        { "games/game3/tables/levels.txt", "1 rounds=abc\n", 1, "a number of rounds is wanted, not abc" },
        { "games/game3/templates/Sky.txt", "Sky size=10,10\n  Moon  Mooon phase=1", 2, "there is no component Mooon" },
        { "games/game3/templates/Sky.txt", "Sky size=10,10\n  Moon  use=./Sky", 2, "uses itself" },
        { "games/game3/templates/Sky.txt", "Sky size=10,10\n  Moon  TestLamp picture=./moon", 2, "DefaultLoad/moon" },
        { "games/game3/templates/Sky.txt", "Sky size=10,10\n\n  Moon  TestLamp picture=./sun text=@9", 3, "no text 9" },
        { "games/game3/templates/Sky.txt", "Sky size=10,10\n  Moon  TestLamp text=@8\n    + TestLamp picture=./sun", 3,
            "second TestLamp" },
        { "games/game3/art/moon.svg", "<svg", 0, "cannot be read" },
        { "games/game3/art/pictures.txt", "sun size=9,9\nmoon size=9,9", 2, "no picture moon" },
        { "games/game3/art/sun.psd", "", 0, "no bundle is made" },
        { "content/sounds/lines.txt", "Bravo mood=praise\n", 1, "has no text" },
        { "content/sounds/lines.txt", "\nBravo @9\n", 2, "no text 9" },
        { "content/sounds/lines.txt", "Bravo 好𠀀\n", 1, "how is 𠀀 read" },
        { "content/sounds/lines.txt", "Bravo 好\n\nBravo 好\n", 3, "a second line Bravo" },
        { "content/hotfix/Card.lua", "local Card = class('CardHotFix')\nfunction Card:Open(\n", 3, "expected" },
    };
    for (const auto& [file, text, line, says] : cases) {
        // Kept so that the file can be put back, or removed if there was none; otherwise the next
        // case would meet this one's mistake first.
        const Result<std::string> before = ReadFile(root + "/" + file);
        Write(file, text);
        const Mistakes mistakes = PackIt().mistakes;
        ASSERT_FALSE(mistakes.empty()) << says;
        EXPECT_EQ(mistakes[0].file, file);
        EXPECT_EQ(mistakes[0].line, line) << says;
        EXPECT_NE(mistakes[0].text.find(says), std::string::npos) << mistakes[0].text;
        // Packed a second time with nothing changed: a file with a mistake must not pass as done.
        EXPECT_FALSE(PackIt().mistakes.empty()) << "told only once: " << says;
        if (before)
            Write(file, *before);
        else
            files::remove(root + "/" + file);
    }
    // 0 gives silence, 3 is cut off at 1, and 0.6 stays whole but is too loud. Each tone replaces
    // the one before, so there is one mistake at a time.
    for (const auto& [size, says] : { std::pair(0.f, "silent"), { 3.f, "clipped" }, { 0.6f, "louder" } }) {
        WriteTone("content/sounds/Tick.wav", size);
        const Mistakes mistakes = PackIt().mistakes;
        ASSERT_EQ(mistakes.size(), 1u) << says;
        EXPECT_NE(mistakes[0].text.find(says), std::string::npos) << mistakes[0].text;
    }
}

TEST_F(PackTest, AShortLineALevelMakesAllTablesOfLevels)
{
    // Level 2 names neither rounds nor tiles and so takes over 2 and 4 from level 1. Each level
    // gets one row of rounds, named as often as it has rounds: "1,1" and "2,2".
    Write("games/game3/tables/levels.txt", "# two\n1  rounds=2 tiles=4\n2  GameTime=60 targetScore=9\n");
    Write("games/game3/tables/Game3ScoreToStar.json", R"([{"Level": 1, "Star1Score": 0, "Star1Time": 7}])");
    const std::string levels =
        R"([{"Level":"1","PassRound":"1,1","GameTime":"-1"},{"Level":"2","PassRound":"2,2","GameTime":"60"}])";
    const std::string rounds = R"([{"passId":"1","tiles":"4"},{"passId":"2","tiles":"4"}])";
    const Mistakes mistakes = PackIt().mistakes;
    // The column targetScore is the only mistake; the next lines write the same levels without it.
    ASSERT_EQ(mistakes.size(), 1u) << "nobody reads the column targetScore";
    Write("games/game3/tables/levels.txt", "# two\n1  rounds=2 tiles=4\n2  GameTime=60\n");
    ASSERT_TRUE(PackIt().mistakes.empty());
    // Not a folder alone but also the start of the names, which the endings below complete.
    const Path folder = "packed/game/singlegame/singlegame3/config/game3";
    EXPECT_EQ(Read(folder + "_1config"), levels);
    EXPECT_EQ(Read(folder + "_2config"), levels) << "The daily training plays those of free play.";
    EXPECT_EQ(Read(folder + "_1passconfig"), rounds);
    EXPECT_EQ(Read(folder + "_2passconfig"), rounds);
    EXPECT_EQ(Read(folder + "scoretostar"), R"([{"Level":1,"Star1Score":0,"Star1Time":7}])") << "It has its own file.";

    // With ownRounds each round gets a row of its own, numbered on across the levels: 1 and 2 with
    // 4 tiles for level 1, then 3 and 4 with 6 tiles for level 2.
    Write("games/game3/tables/levels.txt", "1  ownRounds=2 tiles=4\n2  tiles=6\n");
    ASSERT_TRUE(PackIt().mistakes.empty());
    EXPECT_EQ(Read(folder + "_1passconfig"),
        R"([{"passId":"1","tiles":"4"},{"passId":"2","tiles":"4"},{"passId":"3","tiles":"6"},{"passId":"4","tiles":"6"}])");
    EXPECT_NE(Read(folder + "_1config").find(R"("PassRound":"3,4")"), std::string::npos);
}

TEST_F(PackTest, ARecordingIsTheVoiceOfItsLineAsLongAsItSaysTheSame)
{
    // Writes one second of a soft tone whose title says which words were spoken.
    const auto record = [&](const std::string& title) {
        const Path file = root + "/content/sounds/Bravo.ogg";
        SF_INFO info { .samplerate = 22050, .channels = 1, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS };
        SNDFILE* to = sf_open(file.c_str(), SFM_WRITE, &info);
        // Set before the samples, because Vorbis keeps its comments in front of the sound.
        sf_set_string(to, SF_STR_TITLE, title.c_str());
        std::vector<float> samples(22050);
        for (size_t i = 0; i < samples.size(); ++i)
            samples[i] = 0.05f * float(std::sin(double(i) * 0.2));
        sf_writef_float(to, samples.data(), sf_count_t(samples.size()));
        sf_close(to);
    };
    WriteTone("content/sounds/Tock.ogg", 0.1f);
    // The voice starts 1 second after the chime, which lasts 0.2 seconds, so the two do not
    // overlap.
    Write("content/sounds/lines.txt", "Bravo  mood=praise  chime=Tock  at=1  @7\n");
    record("真棒！");
    ASSERT_TRUE(PackIt().mistakes.empty());
    const Path packed = root + "/build/packed/commonresources/audio/sound/bravo";
    const Result<Waves> heard = ReadWaves(packed);
    // One second until the voice, one of recording, and at most an eighth of a second of room,
    // less what is trimmed.
    EXPECT_NEAR(heard->Seconds(), 2.1, 0.1) << "It begins after its chime, and ends in its room.";
    EXPECT_NEAR(Measure(*heard, Listen::Sound).loudness, soundLoudness, 1);
    ClipReader reader(Clip::Open(packed));
    // First two thirds in, then back to one third, so the reader has to jump both ways. What it
    // gives is compared with the same file read as a whole.
    for (const size_t from : { heard->Length() * 2 / 3, heard->Length() / 3 }) { // also from any place on
        const float* part = reader.Read(int64_t(from), 500, false);
        for (size_t i = 0; i < 500; i += 7)
            ASSERT_NEAR(part[i], heard->samples[from + i], 0.02f) << from << " " << i;
    }

    record("真好！");
    const Mistakes mistakes = PackIt().mistakes;
    ASSERT_EQ(mistakes.size(), 1u);
    // The mistake points to the line in lines.txt, not to the recording.
    EXPECT_EQ(mistakes[0].file + ":" + std::to_string(mistakes[0].line), "content/sounds/lines.txt:1");
    EXPECT_NE(mistakes[0].text.find("says \"真好！\", not \"真棒！\""), std::string::npos) << mistakes[0].text;
}

// Small children tell words apart by these sounds, also on a phone's speaker.
TEST_F(PackTest, WhatHissesIsAsStrongWhenALineIsWritten)
{
    // The energy around 5,500 Hz in decibels. Three equal filters in a row narrow the band, and
    // each is a copy with a past of its own. The sum is not divided by the length, so it suits
    // only waves that last equally long.
    const auto hissing = [](const Waves& waves) {
        const Filter pass = BandPass(waves.rate, 5500, 2);
        Filter filters[] = { pass, pass, pass };
        double energy = 0;
        for (float sample : waves.samples) {
            for (Filter& filter : filters)
                sample = filter(sample);
            energy += double(sample) * sample;
        }
        return 10 * std::log10(energy);
    };
    ASSERT_TRUE(PackIt().mistakes.empty());
    const Waves line = *ReadWaves(root + "/build/packed/commonresources/audio/sound/bravo");
    // The packed line is written and read once more, so the difference is what one writing costs.
    // 1.2 decibels are about a third more energy, or a quarter less.
    const Waves written { line.rate, 1, Clip::Read("line", WriteSpeech(line)).Samples() };
    EXPECT_NEAR(hissing(written), hissing(line), 1.2);
}

TEST_F(PackTest, OnlyWhatChangedIsPackedAndTheSameContentGivesTheSameBytes)
{
    // The first packing makes everything, and so does one into an empty folder: the counts must be
    // equal, and below also the bytes.
    const size_t all = PackIt().made.size();
    EXPECT_EQ(PackIt("again").made.size(), all);
    for (const auto& entry : files::recursive_directory_iterator(root + "/build/packed"))
        if (entry.is_regular_file()) {
            const Path file = files::relative(entry.path(), root + "/build/packed");
            EXPECT_EQ(Read("packed/" + file), Read("again/" + file)) << file;
        }

    // Nothing was edited since, so nothing is made.
    EXPECT_EQ(PackIt().made.size(), 0u);
    Write("games/game3/art/moon.svg", sun);
    EXPECT_EQ(PackIt().made.size(), 3u); // the sheet, and both tables, which might name its pictures
    files::remove_all(root + "/games/game3/art");
    // With its sources gone, the sheet must vanish both as a file and from the list in Bundle.txt.
    PackIt();
    EXPECT_FALSE(files::exists(root + "/build/packed/game/singlegame/singlegame3/sprite/defaultload"));
    EXPECT_EQ(Read("packed/Bundle.txt").find("defaultload"), std::string::npos);
}

TEST_F(PackTest, AGameJoinsItsKindByItsFolder)
{
    // Writes or replaces the GameConfig of one game; GameAbilityMainType is the kind that it
    // joins. Doubled braces stand for single ones in the format.
    const auto add = [&](int game, int kind) {
        Write(fmt::format("games/game{}/common/tables/GameConfig.json", game),
            fmt::format(R"([{{"GameID": {}, "GameName": "7", "GameDisplaySpriteFileName": "sun",
                "GameAbilityMainType": {}, "IncreaseAbility": "", "DepthDataTitle": "7", "GameDescription": "7",
                "BriefTeachDes": "7", "CanSkipLevel": 1, "Special": 0}}])",
                game, kind));
    };
    // The message after << is only worked out when the check fails, so front() is not called on an
    // empty list.
    const auto packed = [&] {
        const Packed all = PackIt();
        EXPECT_TRUE(all.mistakes.empty()) << all.mistakes.front().text;
        return Read("packed/commonresources/config/testkinds");
    };
    Write("games/common/art/GameDisPlay/sun.svg", sun);
    Write("games/common/tables/TestKinds.json", R"([{"Kind": 10, "Name": "a"}, {"Kind": 20, "Name": "b"}])");
    // Added as 11 and then 4, yet "4,11" is wanted: the order is that of the numbers, neither of
    // adding nor of text, where "11" would come first.
    add(11, 10);
    add(4, 10);
    EXPECT_EQ(packed(), R"([{"Kind":10,"Games":"4,11","Name":"a"},{"Kind":20,"Games":"","Name":"b"}])");
    // Only game 4's file changes, but the table of kinds must be packed again, as game 4 moves
    // from one row to the other.
    add(4, 20);
    EXPECT_EQ(packed(), R"([{"Kind":10,"Games":"11","Name":"a"},{"Kind":20,"Games":"4","Name":"b"}])");
}

TEST_F(PackTest, PicturesKeepTheirPlaceWhenTheirEmptyEdgesAreCutOff)
{
    PackIt();
    const std::string bytes = Read("packed/game/singlegame/singlegame3/sprite/defaultload");
    const std::optional<Sheet> sheet = Sheet::Read(bytes);
    ASSERT_TRUE(sheet);
    const SheetPicture* picture = sheet->Find("sun");
    ASSERT_TRUE(picture);
    // The size is still that of the whole picture, while the margins tell that 10 columns were cut
    // off on either side.
    EXPECT_EQ(picture->size, (Vec2 { 40, 30 }));
    EXPECT_EQ(picture->margin, (Edges { -10, 0, -10, 0 }));
    const std::optional<Pixels> page = sheet->Unpack(picture->page);
    ASSERT_TRUE(page);
    // Four bytes a pixel. The first one kept must already be red; with the empty edge still there
    // it would be clear.
    const uint8_t* pixel = &page->rgba[(size_t(picture->y) * page->width + picture->x) * 4];
    EXPECT_EQ(std::vector(pixel, pixel + 4), (std::vector<uint8_t> { 255, 0, 0, 255 }));

    // Each beginning of the bundle that is shorter than the whole, from nothing up to one byte
    // less, must be refused.
    for (size_t length = 0; length < bytes.size(); ++length) // Half a download must not harm.
        EXPECT_FALSE(Sheet::Read(bytes.substr(0, length)));
}

TEST_F(PackTest, AnEditedFileIsPackedAtOnce)
{
    // Declared before the watch and so destroyed after it, when the watch's thread has ended and
    // can no longer call back.
    std::promise<Packed> heard;
    const PackOptions options { .project = root, .to = root + "/build/packed", .version = "1.2.3" };
    // Packed beforehand, so that the edit alone is left to be made and only the sheet is named at
    // the end.
    PackIt();
    const Watch watch(options, [&, isFirst = true](const Packed& packed) mutable {
        // A promise takes one value and throws at a second, hence the exchange.
        if (!packed.made.empty() && std::exchange(isFirst, false)) // It may look while the file is half written.
            heard.set_value(packed);
    });
    std::future<Packed> packed = heard.get_future();
    std::string edited(sun);
    // Each round adds a line break and waits a second for the watch, for up to 30 rounds. The
    // break changes the file but not the picture.
    do { // An edit before it listens is not heard.
        ASSERT_LT(edited.size(), sun.size() + 30);
        Write("games/game3/art/sun.svg", edited += "\n");
    } while (packed.wait_for(std::chrono::seconds(1)) != std::future_status::ready);
    EXPECT_EQ(packed.get().made, std::vector<std::string> { "game/singlegame/singlegame3/sprite/defaultload" });
}

TEST_F(PackTest, OnlyThePublishersModuleIsTaken)
{
    Write("content/hotfix/Card.lua", "-- one\n");
    Write("content/hotfix/Tile.lua", "-- two\n");
    EXPECT_EQ(PackIt().mistakes.size(), 1u) << "there is no key";
    // Makes the private key at the place that PackIt names, so the module can be signed from now
    // on.
    ASSERT_EQ(std::system(("openssl genpkey -algorithm ed25519 -out " + root + "/key.pem").c_str()), 0);
    ASSERT_TRUE(PackIt().mistakes.empty());
    std::string bundle = Read("packed/commonresources/hotfix");
    // It is signed, but publisherKey still holds a key that does not belong to the one just made.
    EXPECT_FALSE(ReadHotFix(bundle)) << "another publisher's key";

    ASSERT_EQ(std::system(("openssl pkey -pubout -in " + root + "/key.pem -out " + root + "/public.pem").c_str()), 0);
    // Takes the test's public key for a while; the old one goes back at the end, since other tests
    // share it.
    const std::string before = std::exchange(publisherKey, *ReadFile(root + "/public.pem"));
    const std::optional<HotFix> hotFix = ReadHotFix(bundle);
    ASSERT_TRUE(hotFix);
    EXPECT_EQ(hotFix->module, "-- one\n\n-- two\n\n");
    EXPECT_EQ(hotFix->symbols, "1 Card.lua\n3 Tile.lua\n");
    // One changed bit in the middle is enough for the module to be refused.
    bundle[bundle.size() / 2] ^= 1;
    EXPECT_FALSE(ReadHotFix(bundle)) << "changed on its way";
    publisherKey = before;
}

TEST(Voices, CharactersAreReadAsPeopleSayThem)
{
    // The number is the tone, and 5 is none. 一 is yi2 before a fourth tone, yi4 before others, but
    // stays yi1 in 第一 and 周一 and loses its tone in 想一想. 不 is bu2 before a fourth tone. A reading
    // in brackets goes before the dictionary's.
    const std::pair<std::string, std::string> cases[] = {
        { "再看看哦。", "zai4 kan4 kan5 o4." },
        { "一起玩，一定行！不对，不行。", "yi4 qi3 wan2, yi2 ding4 xing2! bu2 dui4, bu4 xing2." },
        { "第一关，周一，想一想", "di4 yi1 guan1, zhou1 yi1, xiang3 yi5 xiang3" },
        { "好不好，一个一个来。", "hao3 bu5 hao3, yi2 ge4 yi2 ge4 lai2." },
        { "音乐快乐，长大长短", "yin1 yue4 kuai4 le4, zhang3 da4 chang2 duan3" },
        { "他行(hang2)吗？", "ta1 hang2 ma5?" },
    };
    for (const auto& [text, pinyin] : cases)
        EXPECT_EQ(*ToPinyin(".", text), pinyin);
    // A digit has no reading, so the whole text fails instead of losing a word.
    EXPECT_FALSE(ToPinyin(".", "玩3次"));

    // The text is divided where the language changes: Chinese, the English "red", Chinese again.
    // The comma behind "red" opens the third phrase, so the pause is not lost.
    const std::vector<Phrase> phrases = *ToPhrases(".", "红色是 red，行(hang2)吗？");
    ASSERT_EQ(phrases.size(), 3u);
    EXPECT_EQ(phrases[1].voice + ": " + phrases[1].words, "english: red");
    EXPECT_EQ(phrases[2].words, ", hang2 ma5?");
}

TEST_F(PackTest, RareCharactersLieInASecondFile)
{
    PackIt();
    // Leads the fonts to the packed files, whose names are in lower case.
    Font::file = [&](std::string_view name) { return root + "/build/packed/" + Lower("Font/" + std::string(name)); };
    const Font& font = Font::Find("TivoraRound-Heavy");
    const struct {
        std::string_view character, file;
    } cases[] = { { "亮", "TivoraRound-Heavy" }, { "宸", "TivoraRound-Heavy" }, { "A", "TivoraRound-Heavy" },
        { "喆", "TivoraRound-Heavy-Rare" } };
    // The search starts from the main font each time; the name shows which file the shapes came
    // from in the end.
    for (const auto& [character, file] : cases)
        EXPECT_EQ(font.First(character).shapes->font->Name(), file) << character;
    // The lookup uses root, which is gone once this test ends.
    Font::file = nullptr;
}
