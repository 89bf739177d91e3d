/*
 * Measures what the stage needs per frame for one scene, chosen by a letter. The program fills a
 * parentless object with one component, joins it to the scene's root and runs ten frames
 * unmeasured, then the measured ones. Board moves pictures, Screens builds and destroys a whole
 * screen from a template, and Questions rewrites labels, each from its Update. Their content
 * follows from counters, not from the time, so that runs can be compared. At the end come CPU
 * time, median and 99th percentile of the frames, and peak memory.
 */
#include "Started.h"
#include "stage/Assets.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/text/Font.h"
#include <ctime>
#include <fmt/format.h>
#include <fstream>
#include <numbers>

// Places are told as for a window of 1080 × 1920 pixels, from its upper left corner.
static Vec2 At(float x, float y) { return { x - 540, 960 - y }; }

static Ref<Object> PutPicture(int number, Vec2 at, float size, Ref<Object> parent)
{
    const Ref<Object> object = Object::New("Picture", parent);
    object->SetAt(at);
    object->SetSize({ size, size });
    object->Add<Picture>()->SetSprite(Sprite(fmt::format("Bench/{}", number)));
    return object;
}

// Any clock will do: main takes the monotonic one for single frames and the process's CPU time for
// the whole run.
static double Seconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// ---- The scenes ----

namespace {
// A full window of 1500 small pictures, 30 to a row in 50 rows, of which one in each row moves.
// With isStill the movers keep their first pose.
class Board : public Component {
public:
    FIELDS(isStill)
    bool isStill = false;

    void Created() override
    {
        std::vector<int> movers;
        for (int i = 0; i < 1500; ++i) {
            // Row 1 gives column 7, row 5 gives 35 % 30 = 5. So the movers are spread over the
            // columns, 50 in all.
            if (i % 30 == 7 * (i / 30) % 30)
                movers.push_back(i);
            else
                Put(i);
        }
        // Movers are made after all the others and in the order of their rows, so that moving[row]
        // belongs to that row. Move counts on this.
        for (const int i : movers)
            moving.push_back(Put(i));
        // Runs even for a still board, which therefore shows its movers shifted and turned as
        // well.
        Move();
    }
    void Update() override
    {
        if (!isStill)
            Move();
    }

private:
    // The middle of cell i: 30 cells of 36 fill the width of 1080, 50 of 38.4 the height of 1920.
    // Cell 31 is in column 1 of row 1, at 54, 57.6.
    static Vec2 Place(int i) { return At(float(36 * (i % 30) + 18), 38.4f * float(i / 30) + 19.2f); }
    Ref<Object> Put(int i) { return PutPicture(17 * i % 40, Place(i), 36, object); }
    // Sets each pose afresh from its cell and the frame's number, so no error adds up. The row
    // shifts the phase, and the movers don't swing in step.
    void Move()
    {
        for (int row = 0; row < int(moving.size()); ++row) {
            const float k = float(row + 1), f = float(frame);
            Object& picture = *moving[row];
            picture.SetAt(
                Place(30 * row + 7 * row % 30) + Vec2 { 60 * std::sin(f / 20 + k), -40 * std::sin(f / 15 + 2 * k) });
            picture.SetAngle(-(f / 30 + k) * 180 / std::numbers::pi_v<float>);
        }
        ++frame;
    }

    std::vector<Ref<Object>> moving;
    int frame = 0;
};
}
COMPONENT(Board, Component)

namespace {
// A new screen of 300 objects in each frame, in the place of the former one
class Screens : public Component {
public:
    FIELDS(times)
    std::vector<double> times;

    // Each of the 20 rows has itself, 2 groups, 6 levels and 6 words, which makes 15 objects. The
    // indentation says what lies in what.
    static std::string Text()
    {
        std::string text = "Screen fill=0\n";
        int n = 0;
        for (int row = 0; row < 20; ++row) {
            text += fmt::format(
                "  Row anchor=0,1 pivot=0,1 at=8,{} size=80,80 Picture sprite=Bench/{}\n", -96 * row - 8, row);
            for (int group = 0; group < 2; ++group) {
                text += fmt::format("    Group anchor=0,1 pivot=0,1 at={},0 size=480,80\n", 88 + 488 * group);
                for (int i = 0; i < 3; ++i) {
                    // n is raised here and used again for the word below, so a level's picture and
                    // number go together; the 40th takes picture 0.
                    text += fmt::format("      Level anchor=0,1 pivot=0,1 at={},0 size=64,64 Picture sprite=Bench/{}\n",
                        160 * i, ++n % 40);
                    text +=
                        fmt::format("        Word anchor=0,1 pivot=0,1 at=68,-16 size=92,30 Label text=第{}关 size=24 "
                                    "color=#333359 align=Left upright=Top wraps=no\n",
                            n);
                }
            }
        }
        return text;
    }
    // The new screen is made before the former one is destroyed, so both exist for a moment. The
    // time covers both steps, and unlike the times in main it is also kept for the frames before
    // measuring starts.
    void Update() override
    {
        const double begin = Seconds(CLOCK_MONOTONIC);
        const Ref<Object> former = screen;
        screen = Template::Make("Screen", object);
        if (former)
            former->Destroy();
        times.push_back((Seconds(CLOCK_MONOTONIC) - begin) * 1000);
    }

private:
    Ref<Object> screen;
};
}
COMPONENT(Screens, Component)

namespace {
// 200 labels that read something else in each frame
class Questions : public Component {
public:
    FIELDS(frame)
    int frame = 0;

    void Created() override
    {
        for (int n = 0; n < 200; ++n) {
            const Ref<Object> place = Object::New("Question", object);
            place->SetPivot({ 0, 1 });
            // With the pivot in the upper left corner, this is the corner of a cell of 216 × 48; 5
            // columns and 40 rows fill the window.
            place->SetAt(At(float(216 * (n % 5) + 8), float(48 * (n / 5) + 8)));
            place->SetSize({ 200, 40 });
            const Ref<Label> label = place->Add<Label>();
            label->size = 28;
            label->align = Align::Left;
            label->upright = Upright::Top;
            label->color = { 0.2f, 0.2f, 0.35f };
            label->Changed();
            labels.push_back(label);
        }
    }
    void Update() override
    {
        // Each label's number grows by one per frame, so no text stays as it was. Label n reads
        // what label n + 1 read ten frames before.
        for (int n = 0; n < 200; ++n)
            labels[n]->SetText(fmt::format("第{}题", frame + 10 * n));
        ++frame;
    }

private:
    std::vector<Ref<Label>> labels;
};
}
COMPONENT(Questions, Component)

static double Percentile(std::vector<double> times, double part)
{
    std::ranges::sort(times);
    // Takes a measured value without interpolating: for 300 times and 0.99 it is the one at index
    // 296, from 296.01.
    return times.empty() ? 0 : times[size_t(part * double(times.size() - 1))];
}

int main(int count, char** words)
{
    if (count != 3) {
        fmt::print("bench FOLDER SCENE, where FOLDER has the packed pictures and SCENE is 0, A, B, C, D or E\n");
        return 2;
    }
    const char scene = words[2][0];
    const char* wanted = std::getenv("FRAMES");
    const int frames = wanted ? std::atoi(wanted) : 300;
    Assets::UseFolder(words[1]);
    if (const char* font = std::getenv("FONT"))
        Font::file = [font](std::string_view) { return std::string(font); };
    // Whatever name is asked for, the answer is this text, so no template file is needed.
    Template::find = [](std::string_view) { return Screens::Text(); };
    Screen::Open({ .width = 1080, .height = 1920 });
    Screen::background = { 1, 0.97f, 0.9f };
    const Ref<Object> whole = Object::New("Scene", nullptr);
    whole->Stretch();
    Ref<Screens> screens;
    // E is the same moving board as A, but also tells its start. Any letter without a scene, such
    // as 0, leaves the window empty and shows what a bare frame takes.
    if (scene == 'A' || scene == 'B' || scene == 'E')
        whole->Add<Board>()->isStill = scene == 'B';
    if (scene == 'C')
        screens = whole->Add<Screens>();
    if (scene == 'D')
        whole->Add<Questions>();
    whole->SetParent(Scene::Root());

    std::vector<double> times;
    double cpu = 0;
    // Frames below 0 are run but not counted, so that the work of the first ones doesn't distort
    // the figures.
    for (int frame = -10; frame < frames; ++frame) {
        if (frame == 0)
            cpu = Seconds(CLOCK_PROCESS_CPUTIME_ID);
        const double begin = Seconds(CLOCK_MONOTONIC);
        Scene::Frame(1 / 60.);
        if (frame >= 0)
            times.push_back((Seconds(CLOCK_MONOTONIC) - begin) * 1000);
        else if (scene == 'E' && frame == -10) {
            fmt::print("start ? ms\nmemory ? MB\n"); // taken from outside
            // Into a pipe, stdout is held back until its buffer is full; whoever measures from
            // outside needs these lines now, while the program runs.
            std::fflush(stdout);
            TellStart();
        }
    }
    // CPU time is summed over all threads of the process, so it can exceed the frame's time on the
    // clock.
    fmt::print("cpu {:.5f} ms\n", (Seconds(CLOCK_PROCESS_CPUTIME_ID) - cpu) * 1000 / frames);
    fmt::print("frame {:.4f} ms\nframe99 {:.4f} ms\n", Percentile(times, 0.5), Percentile(times, 0.99));
    if (screens)
        fmt::print("make {:.4f} ms\n", Percentile(screens->times, 0.5));
    TellMemory();
    // Written after all measuring, so that reading the screen back costs the figures nothing.
    if (const char* file = std::getenv("LOOK"))
        std::ofstream(file) << WritePng(Screen::Read());
}
