/*
 * Builds object trees from template texts and checks the objects, the fields of their components
 * and the messages about mistakes. The fixture answers Template::find from its map of texts, so a
 * test first writes its texts there and then calls Template::Make, which looks up by name whatever
 * a text uses. Template::Read takes a text directly and hands each mistake to a callback, and
 * Template::Refresh carries a changed text over to a tree that already stands.
 */
#include "stage/Template.h"
#include "stage/Scene.h"
#include <gmock/gmock.h>

struct Key {
    FIELDS(at, value)
    float at = 0, value = 0;
};
struct Track {
    FIELDS(seconds, keys)
    float seconds = 1;
    std::vector<Key> keys;
};
// Has one field for each sort of value a text can give: number, string, nested records, a
// component, a list of objects, whole numbers and points.
class Sway : public Component {
public:
    // The message about an unknown field lists these names in this order, so a change here must be
    // repeated in the expected text of MistakesNameTheirPlace.
    FIELDS(angle, text, tracks, target, all, steps, way)
    float angle = 0;
    std::string text;
    std::vector<Track> tracks;
    Ref<Sway> target;
    std::vector<Ref<Object>> all;
    std::vector<int> steps;
    std::vector<Vec2> way;
};
COMPONENT(Sway, Component)

struct TemplateTest : testing::Test {
    TemplateTest()
    {
        Template::find = [this](std::string_view name) -> std::optional<std::string> {
            const auto text = texts.find(std::string(name));
            return text == texts.end() ? std::nullopt : std::optional(text->second);
        };
    }
    ~TemplateTest()
    {
        Scene::EndRun();
        // The function holds this fixture's address, so it must not outlive the fixture.
        Template::find = nullptr;
    }
    std::map<std::string, std::string> texts;
};

TEST_F(TemplateTest, ATreeIsReadWithAllThatItNames)
{
    texts["Tile"] = "Tile size=50,60 Sway angle=1\n"
                    "  Face at=1,2\n";
    texts["Sheet"] = "Sheet fill=10,20,30,40 Sway target=Row/Second all=Row/* steps=1,2,3\n"
                     "  + Sway angle=-2.5 text=\"two\\nlines\" way=\"0,4 6,-4\"\n"
                     "  - tracks seconds=0.5\n"
                     "    - keys at=0 value=0.9\n"
                     "    - keys at=1 value=1\n"
                     "  - tracks seconds=2\n"
                     "  # a remark\n"
                     "  Row active=no\n"
                     "    First use=Tile at=100,0 Sway text=first\n"
                     "      Face at=3,4\n"
                     "    Second anchor=0,1 Sway\n";
    const Ref<Object> sheet = Template::Make("Sheet", Scene::Root());
    ASSERT_TRUE(sheet);
    // The four numbers of fill are margins: 10 + 30 are taken from the width and 20 + 40 from the
    // height.
    EXPECT_EQ(sheet->Area().Size(), (Vec2 { 1080 - 40, 1920 - 60 }));
    const auto sways = sheet->FindAll<Sway>();
    ASSERT_EQ(sways.size(), 2);
    // The text names an object, and the reference becomes the Sway on it. Second stands further
    // down than the line that names it, so it can only be found once the whole tree has been read.
    EXPECT_EQ(sways[0]->target->object->Path(), "Sheet/Row/Second");
    EXPECT_EQ(sways[0]->all.size(), 2);
    EXPECT_EQ(sways[0]->steps, (std::vector { 1, 2, 3 }));
    // The text holds a backslash and an n; reading turns them into a real line break.
    EXPECT_EQ(sways[1]->text, "two\nlines");
    EXPECT_EQ(sways[1]->way, (std::vector<Vec2> { { 0, 4 }, { 6, -4 } }));
    ASSERT_EQ(sways[1]->tracks.size(), 2);
    EXPECT_EQ(sways[1]->tracks[0].keys[1].value, 1);
    EXPECT_FALSE(sheet->Child("Row")->IsShown());

    const Ref<Object> tile = sheet->Child("Row/First");
    EXPECT_EQ(tile->Size(), (Vec2 { 50, 60 }));
    EXPECT_EQ(tile->At(), (Vec2 { 100, 0 }));
    EXPECT_EQ(tile->FindAll<Sway>().size(), 1); // the one that came with the tile, with one field more
    EXPECT_EQ(tile->Find<Sway>()->text, "first");
    EXPECT_EQ(tile->Find<Sway>()->angle, 1);
    // Face is in the tile already, so naming it again changes its place and adds no second one.
    EXPECT_EQ(tile->ChildCount(), 1);
    EXPECT_EQ(tile->Child("Face")->At(), (Vec2 { 3, 4 }));
}

TEST_F(TemplateTest, AUsedPieceTakesWhatItNamesForItsParts)
{
    texts["Piece"] = "Piece size=50,60 takes word=Words/Word.text turn=Words/Word.angle,Other.angle\n"
                     "  Words active=no\n"
                     "    Word active=no Sway\n"
                     "  Other active=no Sway\n";
    // The word given to One has to pass through this template to reach the piece, which alone says
    // where it goes.
    texts["Wide"] = "Wide use=Piece size=90,60\n";
    texts["Sheet"] = "Sheet Sway target=One\n"
                     "  One use=Wide at=1,2 word=\"Hello there\"\n"
                     "    Ground under=Words\n"
                     "  Two use=Piece turn=3\n";
    const Ref<Object> sheet = Template::Make("Sheet", Scene::Root()), one = sheet->Child("One"),
                      two = sheet->Child("Two");
    EXPECT_EQ(one->Child("Words/Word")->Find<Sway>()->text, "Hello there");
    // Words and Word are both inactive in the piece, so the parent has to be switched on too.
    EXPECT_TRUE(one->Child("Words/Word")->IsShown()); // What is given something is shown.
    EXPECT_FALSE(one->Child("Other")->IsShown());
    EXPECT_EQ(one->Child("Ground")->Index(), 0);
    EXPECT_EQ(two->Child("Words/Word")->Find<Sway>()->angle, 3);
    // One name may feed several fields: turn goes to Word and to Other.
    EXPECT_EQ(two->Child("Other")->Find<Sway>()->angle, 3);
    EXPECT_EQ(sheet->Find<Sway>()->target, one->Child("Words/Word")->Find<Sway>()); // the first below what is named
}

TEST_F(TemplateTest, MistakesNameTheirPlace)
{
    const struct {
        const char *text, *mistake;
    } cases[] = {
        { "A Sway angel=1",
            "x.txt:1: A: Sway has no field angel; it has angle, text, tracks, target, all, steps, way, isOn" },
        { "A\n  B Sway angle=six", "x.txt:2: B: Sway.angle wants a number, not six" },
        { "A Swey", "x.txt:1: A: there is no component Swey" },
        { "A Sway text=\"open", "x.txt:1: the quote of text is not closed" },
        { "A\nB", "x.txt:2: only the first object may stand at the left edge" },
        { "A Sway angle=1 angle=2", "x.txt:1: A: angle is given twice" },
        { "A Sway target=B", "x.txt:1: Sway.target: there is no object B" },
        { "A Sway target=B\n  B", "x.txt:1: Sway.target: B has no Sway" },
        { "A size=1,2 Sway\n  - track seconds=1", "x.txt:2: A: there is no list of records track above it" },
        { "A szie=1,2",
            "x.txt:1: A: an object has no szie; it has at, size, anchor, fill, pivot, angle, scale, active, …" },
        { "A\n  B under=C", "x.txt:2: B: there is no C beside it" },
        { "A use=Nothing", "x.txt:1: there is no template Nothing" },
        { "", "x.txt:0: a template needs at least one object" },
    };
    for (const auto& [text, mistake] : cases) {
        std::vector<std::string> told;
        Template::Read(text, "x.txt", [&](std::string one) { told.push_back(std::move(one)); });
        // The whole list is compared, so a second message that merely follows from the first
        // mistake fails the case as well.
        EXPECT_EQ(told, std::vector<std::string> { mistake }) << text;
    }
}

TEST_F(TemplateTest, OneThatUsesItselfIsRefusedWithItsPlace)
{
    texts = { { "Tile", "Tile size=1,1\n  Face\n  Inner use=Row\n" }, { "Row", "Row\n  First use=Tile\n" } };
    EXPECT_FALSE(Template::Make("Tile", Scene::Root()));
    std::vector<std::string> told;
    for (const auto& [kind, line] : LogLines())
        told.push_back(line);
    // The log may hold other lines too, so only these two are looked for.
    EXPECT_THAT(told,
        testing::IsSupersetOf(
            { "Row:2: Row: Tile uses itself: Tile → Row → Tile", "Tile:3: Tile: Row uses itself: Tile → Row → Tile" }));

    std::string mistake;
    Template::Read("Sheet\n  One use=Tile", "Sheet.txt", [&](std::string one) { mistake += one; });
    // Messages are joined into one string, so this also proves that there was just one. Sheet is
    // not part of the circle and is missing from the chain.
    EXPECT_EQ(mistake, "Sheet.txt:2: Sheet: Tile uses itself: Tile → Row → Tile");

    // A broken download has the packaged one behind it.
    Template::setAside = [&](std::string_view name) {
        // The exchange puts a plain Tile in place of the circular text and gives back the old one.
        // The answer is therefore yes the first time and no from then on, which keeps a repeated
        // failure from being tried forever.
        return name == "Tile" && std::exchange(texts["Tile"], "Tile") != "Tile";
    };
    EXPECT_TRUE(Template::Make("Row", Scene::Root()));
    // It refers to this test's texts, and the fixture's destructor clears only find.
    Template::setAside = nullptr;
}

TEST_F(TemplateTest, AChangedTextChangesWhatIsShown)
{
    texts["Sheet"] = "Sheet Sway angle=1 text=a\n  Old\n  Kept at=1,1\n";
    const Ref<Object> sheet = Template::Make("Sheet", Scene::Root());
    sheet->Find<Sway>()->text = "typed by the child";
    texts["Sheet"] = "Sheet Sway angle=2 text=a\n  New\n  Kept at=5,5\n";
    Template::Refresh();
    EXPECT_EQ(sheet->Find<Sway>()->angle, 2);
    // Both versions say text=a, so the refresh has nothing to change there and the value set by
    // hand stays; angle differs between them and is set anew.
    EXPECT_EQ(sheet->Find<Sway>()->text, "typed by the child");
    EXPECT_FALSE(sheet->Child("Old"));
    EXPECT_TRUE(sheet->Child("New"));
    EXPECT_EQ(sheet->Child("Kept")->At(), (Vec2 { 5, 5 }));
}
