/*
 * Films the running app as contact sheets: quarter-size pictures, six by three on a PNG.
 * RecordFilm ends the film under way and, given a name, puts a new FilmStrip into the scene. Its
 * routine reads the screen at intervals and passes each picture to Add, which saves a sheet once
 * it is full; Ended saves the one that was only begun. The place on the sheet and the number in
 * the file name both follow from count.
 */
#include "stage/Driver.h"
#include "stage/Image.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "utils/Files.h"
#include <fmt/format.h>

namespace {
// film("play", 0.5): from here on a small picture every half second, row by row on sheets: play-1.png, play-2.png …
// film(): that was the last one.
class FilmStrip : public Component {
public:
    void Begin(std::string to, double seconds)
    {
        // Both are set before the routine starts, as it reads the interval and Save needs the
        // name.
        name = std::move(to);
        every = seconds;
        Start(Run());
    }
    void Ended() override
    {
        // A full sheet has been saved by Add already. After 20 pictures, two are still waiting
        // here; after 18, none.
        if (count % perSheet > 0)
            Save();
    }

private:
    static constexpr int columns = 6, rows = 3, perSheet = columns * rows;

    Routine Run()
    {
        for (;;) {
            // Reads only once the frame is drawn, so that no half-made picture is taken.
            WAIT(EndOfFrame());
            Add(Screen::Read());
            WAIT(Seconds(float(every)));
        }
    }
    void Add(const Pixels& screen)
    {
        constexpr int part = 4; // of the width, in height too
        const int width = screen.width / part, height = screen.height / part, place = count++ % perSheet;
        // The first picture of a sheet sets its size. All bytes start at zero, so places that stay
        // empty are transparent.
        if (place == 0)
            sheet = { width * columns, height * rows,
                std::vector<uint8_t>(size_t(width * columns * height * rows) * 4) };
        // Place 8 is the third column of the second row: 8 % 6 = 2 and 8 / 6 = 1.
        const int left = place % columns * width, top = place / columns * height;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                for (int channel = 0; channel < 4; ++channel) {
                    int sum = 0;
                    // Averages a block of 4 by 4 pixels: i = 6 is its row 1, column 2.
                    for (int i = 0; i < part * part; ++i)
                        sum += screen.rgba[size_t((y * part + i / part) * screen.width + x * part + i % part) * 4
                            + size_t(channel)];
                    sheet.rgba[size_t((top + y) * sheet.width + left + x) * 4 + size_t(channel)] =
                        uint8_t(sum / (part * part));
                }
        if (count % perSheet == 0)
            Save();
    }
    void Save()
    {
        // Rounds up, so pictures 1 to 18 belong to sheet 1, and a count of 20 gives (20 + 17) / 18
        // = 2.
        const std::string file = fmt::format("{}-{}.png", name, (count + perSheet - 1) / perSheet);
        if (const auto written = WriteFile(file, WritePng(sheet)); !written)
            throw std::runtime_error(written.error().text);
    }

    std::string name;
    double every = 1;
    // pictures since the film began; it is not reset between sheets, so their numbers go on rising
    int count = 0;
    Pixels sheet;
};
}
COMPONENT(FilmStrip, Component)

static PerRun<Ref<FilmStrip>> running;

static void RecordFilm(std::optional<std::string> name, std::optional<double> every)
{
    if (*running)
        (*running)->object->Destroy();
    if (!name)
        return;
    *running = Object::New("Film", Scene::Root())->Add<FilmStrip>();
    (*running)->Begin(*name, every.value_or(0.5));
}
static const Driver::Word film { "film", RecordFilm };
