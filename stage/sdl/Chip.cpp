/*
 * Asks the graphics driver what it is and what it keeps, and holds small helpers for buffers,
 * fences and masks. The answers decide how Gl::Start() sets up drawing, and whether a window's
 * last picture can be built upon. A GL context must be current for all of it.
 */
#include "stage/sdl/Gl.h"
#include <GLES3/gl3.h>
#include <SDL.h>
#include <cstring>

bool Gl::HasChip()
{
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // These are the names of Mesa's renderers that work on the processor.
    return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos;
}

template <class Call> static Call* Egl(const char* name)
{
    return reinterpret_cast<Call*>(SDL_GL_GetProcAddress(name));
}

bool Gl::TellsWindowAge()
{
    if (keepsWindow)
        return true;
    const auto display = Egl<void*()>("eglGetCurrentDisplay");
    const auto text = Egl<const char*(void*, int)>("eglQueryString");
    constexpr int extensions = 0x3055;
    const char* all = display && display() && text ? text(display(), extensions) : nullptr;
    return all && std::strstr(all, "EGL_EXT_buffer_age");
}

int Gl::WindowAge()
{
    static const auto display = Egl<void*()>("eglGetCurrentDisplay");
    static const auto surface = Egl<void*(int)>("eglGetCurrentSurface");
    static const auto query = Egl<unsigned(void*, void*, int, int*)>("eglQuerySurface");
    constexpr int drawn = 0x3059, age = 0x313d;
    int pictures = 0;
    if (keepsWindow)
        return 1;
    // An age of 1 means the last picture is still there. 0 means that nothing is known of the
    // content, which is also the answer when the query fails.
    return query(display(), surface(drawn), age, &pictures) ? pictures : 0;
}

// Most software drivers keep a window's picture and don't tell. The window is not on the screen yet.
bool Gl::StillShowsLast()
{
    uint8_t pixel[4] {};
    glClearColor(1, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
    // After the swap this reads the buffer that is drawn into next: if the magenta is still there,
    // the driver has kept it.
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return pixel[0] == 255 && pixel[1] == 0 && pixel[2] == 255;
}

void Gl::Write(uint32_t buffer, size_t first, const void* bytes, size_t size)
{
    // Unsynchronized means the driver doesn't wait for drawings that still read here, so the
    // caller must have awaited their mark.
    constexpr GLbitfield how = GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT;
    if (void* to = glMapBufferRange(buffer, GLintptr(first), GLsizeiptr(size), how)) {
        std::memcpy(to, bytes, size);
        glUnmapBuffer(buffer);
    }
}

Gl::Mark Gl::SetMark() { return glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0); }

void Gl::Await(Mark mark)
{
    if (!mark)
        return;
    // Waits a second at most. The flush sends the mark to the chip, without which it might never
    // be reached.
    glClientWaitSync(mark, GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
    glDeleteSync(mark);
}

uint32_t Gl::NewMask(int width, int height)
{
    const GLuint id = NewTexture(GL_RED, width, height, nullptr);
    // One stored byte answers for all four channels, so a shader can read the mask's alpha like
    // that of a picture.
    for (const GLenum channel : { GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A })
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    return id;
}

void Gl::WriteMask(int x, int y, int width, int height, const std::vector<uint8_t>& bytes)
{
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, bytes.data());
}
