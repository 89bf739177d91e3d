#include "stage/sdl/Gl.h"
#include <GLES3/gl3.h>

bool Gl::HasChip() { return true; } // The browser sees to it.
bool Gl::TellsWindowAge() { return false; }
int Gl::WindowAge() { return 0; }
bool Gl::StillShowsLast() { return false; }

void Gl::Write(uint32_t buffer, size_t first, const void* bytes, size_t size)
{
    glBufferSubData(buffer, GLintptr(first), GLsizeiptr(size), bytes); // A page cannot see the chip's memory.
}

Gl::Mark Gl::SetMark() { return nullptr; } // nor wait for it
void Gl::Await(Mark) { }

// WebGL reads one channel as one only, but brightness and opacity as all four.
uint32_t Gl::NewMask(int width, int height) { return NewTexture(GL_LUMINANCE_ALPHA, width, height, nullptr); }

void Gl::WriteMask(int x, int y, int width, int height, const std::vector<uint8_t>& bytes)
{
    std::vector<uint8_t> both(bytes.size() * 2);
    for (size_t i = 0; i < both.size(); ++i)
        both[i] = bytes[i / 2];
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_LUMINANCE_ALPHA, GL_UNSIGNED_BYTE, both.data());
}
