#include "stage/Screen.h"
#include "stage/Input.h"
#include "stage/Painter.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "stage/View.h"
#include "stage/sdl/Audio.h"
#include "stage/sdl/Gl.h"
#include "stage/sdl/Tilt.h"
#include <SDL.h>
#include <algorithm>
#include <array>
#include <atomic>
#include <span>
#include <stdexcept>

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;
static bool isSeen = false;         // by a person, in a window
static bool isShown = false;        // The window comes with its first picture.
static bool followsWindow = false;  // The picture is as large as the window.
static bool canRest = false;        // What looks like the last frame is not drawn again.
static bool savesDrawing = false;   // Without a graphics chip only what has changed is drawn:
static bool keepsPicture = false;   // into a picture, or into the window itself where it still has its last ones.
static std::array<Rect, 3> changes; // by the last pictures, the newest first
using namespace View;

static void Check(bool isFine, const char* why = nullptr)
{
    if (!isFine)
        throw std::runtime_error(std::string("There is nothing to draw on: ") + (why ? why : SDL_GetError()));
}

void Screen::Open(const Wish& wish)
{
    Close();
    isSeen = wish.hasWindow;
    isSeen ? SDL_ResetHint(SDL_HINT_VIDEODRIVER) : SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Check(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0);
    // Without a display SDL would open a window that nobody sees, unless it was told to.
    Check(!isSeen || SDL_getenv("SDL_VIDEODRIVER") || SDL_GetCurrentVideoDriver() != std::string_view("offscreen"),
        "no display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);

    followsWindow = isSeen && !wish.width;
    SDL_Rect desktop { 0, 0, 1080, 1920 };
    SDL_GetDisplayUsableBounds(0, &desktop);
    const float shape = wish.width ? float(wish.width) / float(wish.height) : 9.f / 16;
    const int tall = std::min(wish.height ? wish.height : 1920, wish.height ? desktop.h : desktop.h * 9 / 10);
    window = SDL_CreateWindow(wish.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
        isSeen ? int(float(tall) * shape) : 1, isSeen ? tall : 1,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
    isShown = false;
    Check(window);
    SDL_StopTextInput(); // Only a field that is written in wants the input method.
    context = SDL_GL_CreateContext(window);
    Check(context);
    SDL_GL_SetSwapInterval(0);
    Gl::Start();
    Resize(wish.width ? wish.width : 1080, wish.height ? wish.height : 1920);
}

void Screen::Close()
{
    if (!window)
        return;
    Gl::Stop();
    SDL_GL_DeleteContext(std::exchange(context, nullptr));
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Screen::ComeForward()
{
    if (!window)
        return;
    SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

void Screen::SetIcon(const Pixels& icon)
{
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<uint8_t*>(icon.rgba.data()), icon.width, icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    if (window && surface)
        SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Screen::SetSleeps(bool sleeps) { sleeps ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver(); }

void Screen::Resize(int newWidth, int newHeight)
{
    int across = 0, down = 0;
    if (window)
        SDL_GL_GetDrawableSize(window, &across, &down);
    View::Resize(followsWindow ? across : newWidth, followsWindow ? down : newHeight);
    savesDrawing = window && isSeen && !Gl::HasChip();
    keepsPicture = width != across || height != down || (savesDrawing && !Gl::TellsWindowAge());
    if (window)
        Gl::DrawIntoPicture(keepsPicture ? width : 0, keepsPicture ? height : 0);
}

// What the next picture has to draw, where the rest is as it was
static Rect Part()
{
    constexpr Vec2 around { 2, 2 }; // Edges are soft.
    const Rect& stirred = Painter::stirredArea;
    const Rect changed = stirred.min.x <= stirred.max.x ? Rect { stirred.min - around, stirred.max + around } : Whole();
    std::ranges::rotate(changes, changes.end() - 1);
    changes[0] = changed;
    const int age = keepsPicture ? 1 : Gl::WindowAge();
    if (age < 1 || age > std::ssize(changes))
        return Whole();
    Rect part = changed;
    for (const Rect& earlier : std::span(changes).first(age))
        part = { { std::min(part.min.x, earlier.min.x), std::min(part.min.y, earlier.min.y) },
            { std::max(part.max.x, earlier.max.x), std::max(part.max.y, earlier.max.y) } };
    constexpr float most = 0.75f; // Drivers clear a whole picture for nothing, and a part of it dot by dot.
    const Vec2 size = part.Size(), all = Whole().Size();
    return size.x * size.y > most * all.x * all.y ? Whole() : part;
}

// onlyStirred: the rest is as it was in the last picture
static void DrawNow(bool onlyStirred = false)
{
    Painter::Update();
    onlyStirred = onlyStirred && savesDrawing; // which is still there
    const Rect whole = Whole(), part = onlyStirred ? Part() : whole;
    if (!onlyStirred)
        changes.fill(whole);
    Gl::Draw(width, height, whole, Screen::background, part);
    Drawn();
}

static bool IsVisible()
{
    return isSeen && !(isShown && SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Screen::Draw() { View::Draw(IsVisible(), canRest, DrawNow); }

void Screen::Present()
{
    if (!isDrawn || !IsVisible())
        return;
    int across = width, down = height;
    SDL_GL_GetDrawableSize(window, &across, &down);
    if (!Gl::ShowPicture(across, down))
        isDrawn = false; // What was drawn into the window is no longer ours.
    if (!std::exchange(isShown, true))
        SDL_ShowWindow(window);
    SDL_GL_SwapWindow(window);
}

Pixels Screen::Read(Rect canvas)
{
    if (!window)
        Open({ .width = width, .height = height, .hasWindow = false });
    if (!isDrawn)
        DrawNow();
    return View::Read(canvas);
}

Pixels Screen::Read(const Object& object)
{
    if (!window)
        Open({ .width = width, .height = height, .hasWindow = false });
    return ReadAlone(object);
}

// ---- The main loop ----

// From a place in the window, as parts of its sides
static Vec2 FromWindow(Vec2 part)
{
    int across = 1, down = 1;
    SDL_GL_GetDrawableSize(window, &across, &down);
    return FromDevice(part, across, down);
}

static void HearFinger(const SDL_TouchFingerEvent& touch, Input::Phase phase)
{
    const int finger = FingerNumber(touch.fingerId, phase == Input::Phase::Down);
    if (finger < 0)
        return;
    if (phase == Input::Phase::Up)
        LiftFinger(finger);
    Input::Finger(finger, phase, FromWindow({ touch.x, touch.y }));
}

static Vec2 OfMouse(int x, int y)
{
    int across = 1, down = 1;
    SDL_GetWindowSize(window, &across, &down);
    return FromWindow(Vec2 { float(x), float(y) } / Vec2 { float(across), float(down) });
}

static void HearWheel(const SDL_MouseWheelEvent& wheel)
{
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    const float notches = wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -wheel.preciseY : wheel.preciseY;
    ScrollView::Roll(OfMouse(x, y), notches);
}

static void HearKey(SDL_Keycode key, bool isDown)
{
    if (key == SDLK_F11 && isDown)
        SDL_SetWindowFullscreen(
            window, SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    Input::Key(key == SDLK_AC_BACK ? "Escape" : SDL_GetKeyName(key), isDown);
}

// Goes on while the device sleeps.
static double SecondsSinceBoot()
{
    timespec time {};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

static double focusLostAt = HUGE_VAL; // by SecondsSinceBoot; never: somebody is there

static void HearWindow(const SDL_WindowEvent& event)
{
    if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        Screen::Resize(width, height);
    else if (event.event == SDL_WINDOWEVENT_EXPOSED)
        isNew = true;
    else if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        focusLostAt = HUGE_VAL;
        Scene::onFocus(true);
    } else if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        focusLostAt = SecondsSinceBoot();
        Input::CancelFingers(); // Their end may never be told.
        ForgetFingers();
        Scene::onFocus(false);
    }
}

// False: the window was closed.
static bool Hear(const SDL_Event& event)
{
    using enum Input::Phase;
    if (event.type == SDL_QUIT)
        return false;
    if (event.type == SDL_WINDOWEVENT)
        HearWindow(event.window);
    else if (event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEBUTTONUP) {
        const int button = event.button.button;
        if (event.button.which != SDL_TOUCH_MOUSEID && (button == SDL_BUTTON_LEFT || button == SDL_BUTTON_RIGHT))
            Input::Finger(button == SDL_BUTTON_RIGHT, event.type == SDL_MOUSEBUTTONDOWN ? Down : Up,
                OfMouse(event.button.x, event.button.y));
    } else if (event.type == SDL_MOUSEMOTION && event.motion.which != SDL_TOUCH_MOUSEID) {
        Input::Mouse(OfMouse(event.motion.x, event.motion.y));
        for (const int finger : { 0, 1 }) // the left and the right button
            if (event.motion.state & (finger ? SDL_BUTTON_RMASK : SDL_BUTTON_LMASK))
                Input::Finger(finger, Move, OfMouse(event.motion.x, event.motion.y));
    } else if (event.type == SDL_FINGERDOWN || event.type == SDL_FINGERUP || event.type == SDL_FINGERMOTION)
        HearFinger(event.tfinger, event.type == SDL_FINGERDOWN ? Down : event.type == SDL_FINGERUP ? Up : Move);
    else if (event.type == SDL_MOUSEWHEEL)
        HearWheel(event.wheel);
    else if (event.type == SDL_KEYDOWN || event.type == SDL_KEYUP)
        HearKey(event.key.keysym.sym, event.type == SDL_KEYDOWN);
    else if (event.type == SDL_TEXTINPUT)
        Input::Text(event.text.text);
    else if (event.type == SDL_TEXTEDITING)
        Input::Composing(event.edit.text, event.edit.start);
    else if (event.type == SDL_APP_DIDENTERBACKGROUND || event.type == SDL_APP_WILLENTERFOREGROUND)
        Scene::onPause(event.type == SDL_APP_DIDENTERBACKGROUND);
    return true;
}

static std::atomic<bool> isWoken = false;

void Screen::Wake()
{
    if (isWoken.exchange(true))
        return;
    SDL_Event event { .type = SDL_USEREVENT };
    SDL_PushEvent(&event);
}

static SDL_sem* const news = SDL_CreateSemaphore(0); // grows with each event, whichever thread it comes from

// SDL sleeps only where the window system can wake it. Elsewhere, as on phones, it would look each millisecond; there
// events come from other threads.
static void AwaitEvent(double seconds)
{
    const int milliseconds = int(std::ceil(std::min(seconds, 3600.) * 1000));
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver != "Android" && driver != "offscreen") {
        SDL_WaitEventTimeout(nullptr, milliseconds);
        return;
    }
    while (SDL_SemTryWait(news) == 0) { }
    SDL_PumpEvents();
    if (!SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT))
        SDL_SemWaitTimeout(news, Uint32(milliseconds));
}

// False: the window was closed.
static bool HearAll()
{
    isWoken = false;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (!Hear(event))
            return false;
        if (event.type == SDL_USEREVENT)
            continue;
        Hurry();
        if (event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN || event.type == SDL_KEYDOWN)
            focusLostAt = HUGE_VAL; // Not every desktop gives the focus to a window that is touched.
    }
    return true;
}

// A glance at another window is no farewell.
static bool IsPersonAway()
{
    constexpr double glance = 5;
    return isShown && (!IsVisible() || SecondsSinceBoot() > focusLostAt + glance);
}

// All stands still until the person is back, as it does on a phone. Frames without time hear what the network brings,
// and draw what another window has uncovered.
static bool AwaitPerson()
{
    const double since = SecondsSinceBoot();
    Scene::onPause(true);
    AudioDevice::Hold(true);
    bool isOpen = true;
    while (isOpen && !Screen::isQuitting && IsPersonAway()) {
        Scene::Frame(0);
        AwaitEvent(Clock::Awaited::count ? slowFrame : 1);
        isOpen = HearAll();
    }
    Clock::real += SecondsSinceBoot() - since;
    AudioDevice::Hold(false);
    Scene::onPause(false);
    return isOpen;
}

void Screen::Run()
{
    const double shortest = Gl::HasChip() ? 1.0 / 62 : 1.0 / 31; // A little less than a display's own pace
    SDL_GL_SetSwapInterval(1);
    SDL_AddEventWatch(
        +[](void*, SDL_Event*) { return SDL_SemPost(news); }, nullptr);
    canRest = true;
    double last = SecondsSinceBoot() - shortest;
    while (!isQuitting) {
        if (IsPersonAway()) {
            if (!AwaitPerson())
                return;
            last = SecondsSinceBoot() - shortest;
        }
        const double rest = Scene::Rests(), until = last + Pause(rest);
        if (const double pause = until - SecondsSinceBoot(); pause > 0)
            AwaitEvent(pause);
        // What begins with the next frame does not begin with the time slept before it.
        const double asleep = std::min(SecondsSinceBoot() - last - slowFrame, rest);
        if (asleep > 0) {
            Scene::Sleep(asleep);
            last += asleep;
        }
        if (!HearAll())
            return;
        double now = SecondsSinceBoot();
        if (now - last < shortest) {
            SDL_Delay(Uint32((shortest - (now - last)) * 1000));
            now = SecondsSinceBoot();
        }
        TiltSensor::Tell();
        Scene::Frame(now - last);
        last = now;
    }
}
