#include "stage/Keyboard.h"
#include "stage/Screen.h"
#include <SDL.h>

static std::string unseen; // Without a window there is a clipboard of our own.

static bool HasWindow()
{
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetCurrentVideoDriver() != std::string("offscreen");
}

void Keyboard::Show(Rect canvas)
{
    if (!HasWindow())
        return;
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    int across = 1, down = 1;
    SDL_GetWindowSize(window, &across, &down);
    const Vec2 unit = Vec2 { float(across), float(down) } / Screen::Size(); // A window may count larger pixels.
    const Vec2 low = Screen::ToPixel(canvas.min) * unit, high = Screen::ToPixel(canvas.max) * unit;
    const SDL_Rect place { int(low.x), int(high.y), int(high.x - low.x), int(low.y - high.y) };
    SDL_SetTextInputRect(&place);
    if (!SDL_IsTextInputActive() || SDL_HasScreenKeyboardSupport())
        SDL_StartTextInput();
}

void Keyboard::Hide()
{
    if (HasWindow())
        SDL_StopTextInput();
}

std::string Clipboard::Text()
{
    if (!HasWindow())
        return unseen;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Clipboard::SetText(const std::string& text)
{
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
    else
        unseen = text;
}
