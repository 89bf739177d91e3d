// The least that shows the same sheet: a window of SDL's, one texture, one picture. What the stage takes above it is
// its own.
#include "Started.h"
#include "stage/Sheet.h"
#include <GLES3/gl3.h>
#include <SDL.h>
#include <fstream>

int main(int count, char** words)
{
    if (count != 2)
        return 2;
    SDL_Init(SDL_INIT_VIDEO);
    // SDL takes these attributes into account when it creates the window and context, so they have
    // to be set first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1080, 1920, SDL_WINDOW_OPENGL);
    SDL_GL_CreateContext(window);

    std::ifstream file(words[1], std::ios::binary);
    const Pixels page = Sheet::Read(std::string(std::istreambuf_iterator<char>(file), {})).value().Unpack(0).value();
    GLuint texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, page.width, page.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, page.rgba.data());
    // The default filter reads mipmaps. With level 0 alone the texture would be incomplete and
    // sample as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);

    const auto compile = [](GLenum kind, const char* text) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        return shader;
    };
    const GLuint program = glCreateProgram();
    // No vertex buffer is needed: gl_VertexID 0 to 3 gives the places (0,0), (1,0), (0,1) and
    // (1,1), which a strip joins into a rectangle over the whole window. The text starts right
    // after the bracket because #version must come first.
    glAttachShader(program, compile(GL_VERTEX_SHADER, R"(#version 300 es
out vec2 place;
void main() {
    place = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
})"));
    glAttachShader(program, compile(GL_FRAGMENT_SHADER, R"(#version 300 es
precision mediump float;
uniform sampler2D pixels;
in vec2 place;
out vec4 result;
void main() { result = texture(pixels, place); })"));
    glLinkProgram(program);
    glUseProgram(program);
    for (int frame = 0; frame < 30; ++frame) {
        glClear(GL_COLOR_BUFFER_BIT);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        SDL_GL_SwapWindow(window);
        // Told after the first swap, so that the time includes reading the sheet, uploading it and
        // compiling the shaders.
        if (frame == 0)
            TellStart();
    }
    // The peak is that of the whole process, including what was needed only while unpacking.
    TellMemory();
}
