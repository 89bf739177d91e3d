#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include <ctime>
#include <fmt/format.h>
#include <fstream>
#include <numbers>

// Places are told as for a window of 1080 × 1920 pixels, from its upper left corner.
static Vec2 At(float x, float y) { return { x - 540, 960 - y }; }

static std::vector<Sprite> pictures;

static void LoadPictures(const std::string& folder)
{
    std::ifstream file(folder + "/sheet.png", std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    const Sprite sheet = Sprite::Of(std::make_unique<Texture>(ReadImage(bytes).value()));
    for (int i = 0; i < 40; ++i)
        pictures.push_back(sheet.Part(i % 8 * 128, i / 8 * 128, 128, 128));
}

static Ref<Object> PutPicture(const Sprite& sprite, Vec2 at, float size, Ref<Object> parent)
{
    const Ref<Object> object = Object::New("Picture", parent);
    object->SetAt(at);
    object->SetSize({ size, size });
    object->Add<Picture>()->SetSprite(sprite);
    return object;
}

// ---- The scenes ----

class Board : public Component {
public:
    FIELDS(isStill)
    bool isStill = false;

    void Created() override
    {
        std::vector<int> movers;
        for (int i = 0; i < 1500; ++i) {
            if (i % 30 == 7 * (i / 30) % 30)
                movers.push_back(i);
            else
                Put(i);
        }
        for (const int i : movers)
            moving.push_back(Put(i));
        Move();
    }
    void Update() override
    {
        if (!isStill)
            Move();
    }

private:
    static Vec2 Place(int i) { return At(float(36 * (i % 30) + 18), 38.4f * float(i / 30) + 19.2f); }
    Ref<Object> Put(int i) { return PutPicture(pictures[size_t(17 * i % 40)], Place(i), 36, object); }
    void Move()
    {
        for (int row = 0; row < int(moving.size()); ++row) {
            const float k = float(row + 1), f = float(frame);
            Object& picture = *moving[size_t(row)];
            picture.SetAt(
                Place(30 * row + 7 * row % 30) + Vec2 { 60 * std::sin(f / 20 + k), -40 * std::sin(f / 15 + 2 * k) });
            picture.SetAngle(-(f / 30 + k) * 180 / std::numbers::pi_v<float>);
        }
        ++frame;
    }

    std::vector<Ref<Object>> moving;
    int frame = 0;
};
COMPONENT(Board, Component)

// ---- Measuring ----

static double Seconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

static double Percentile(std::vector<double> times, double part)
{
    std::ranges::sort(times);
    return times.empty() ? 0 : times[size_t(part * double(times.size() - 1))];
}

int main(int count, char** words)
{
    const char scene = count > 1 ? words[count - 1][0] : 'A';
    const char* wanted = std::getenv("FRAMES");
    const int frames = wanted ? std::atoi(wanted) : 300;
    Screen::Open({ .width = 1080, .height = 1920 });
    Screen::background = { 1, 0.97f, 0.9f };
    if (scene != '0')
        LoadPictures(std::getenv("PICTURES"));
    if (scene == 'A' || scene == 'B' || scene == 'E') {
        const Ref<Object> board = Object::New("Board", nullptr);
        board->Stretch();
        board->Add<Board>()->isStill = scene == 'B';
        board->SetParent(Scene::Root());
    }

    std::vector<double> times;
    double cpu = 0;
    for (int frame = -10; frame < frames; ++frame) {
        if (frame == 0)
            cpu = Seconds(CLOCK_PROCESS_CPUTIME_ID);
        const double begin = Seconds(CLOCK_MONOTONIC);
        Scene::Frame(1 / 60.);
        if (frame >= 0)
            times.push_back((Seconds(CLOCK_MONOTONIC) - begin) * 1000);
        else if (scene == 'E' && frame == -10)
            fmt::print("start ? ms\nmemory ? MB\n"), std::fflush(stdout);
    }
    fmt::print("cpu {:.5f} ms\n", (Seconds(CLOCK_PROCESS_CPUTIME_ID) - cpu) * 1000 / frames);
    fmt::print("frame {:.4f} ms\nframe99 {:.4f} ms\n", Percentile(times, 0.5), Percentile(times, 0.99));
    if (const char* file = std::getenv("LOOK"))
        std::ofstream(file) << WritePng(Screen::Read());
}
