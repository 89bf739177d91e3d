#include "stage/sdl/Gl.h"
#include "stage/Log.h"
#include "stage/Painter.h"
#include "stage/Texture.h"
#include <GLES3/gl3.h>
#include <cstring>
#include <stdexcept>

static constexpr const char* vertexShader = R"(#version 300 es
uniform vec2 scale;
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec2 place;
out vec4 tint;
void main() {
    gl_Position = vec4(at * scale, 0.0, 1.0);
    place = uv;
    tint = color;
})";
static constexpr const char* fragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D pixels;
in highp vec2 place;
in vec4 tint;
out vec4 result;
void main() { result = texture(pixels, place) * tint; })";

static GLuint program, pointBuffer, cornerBuffer, white, picture, pictureTexture;
static GLint scaleUniform;
static size_t pointRoom, cornerRoom; // in bytes

static GLuint Compile(GLenum kind, const char* text)
{
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine) {
        char told[1000] {};
        glGetShaderInfoLog(shader, sizeof told, nullptr, told);
        throw std::runtime_error(told);
    }
    return shader;
}

static GLuint NewTexture(GLenum format, int width, int height, const void* bytes)
{
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexImage2D(
        GL_TEXTURE_2D, 0, format == GL_RED ? GL_R8 : GL_RGBA8, width, height, 0, format, GL_UNSIGNED_BYTE, bytes);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return id;
}

void Gl::Start()
{
    isRunning = true;
    program = glCreateProgram();
    glAttachShader(program, Compile(GL_VERTEX_SHADER, vertexShader));
    glAttachShader(program, Compile(GL_FRAGMENT_SHADER, fragmentShader));
    glLinkProgram(program);
    glUseProgram(program);
    scaleUniform = glGetUniformLocation(program, "scale");

    glGenBuffers(1, &pointBuffer);
    glGenBuffers(1, &cornerBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, pointBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, cornerBuffer);
    for (GLuint i = 0; i < 3; ++i)
        glEnableVertexAttribArray(i);
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, at)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), at(offsetof(Vertex, color)));

    const uint32_t pixel = ~0u;
    white = NewTexture(GL_RGBA, 1, 1, &pixel);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    pointRoom = cornerRoom = 0;
}

void Gl::Stop() { isRunning = false; }

void Gl::Forget(Texture& texture)
{
    if (isRunning && texture.id)
        glDeleteTextures(1, &texture.id);
}

Texture::~Texture() { Gl::Forget(*this); }

uint32_t Gl::Find(Texture* texture)
{
    if (!texture)
        return white;
    const GLenum format = texture->kind == Texture::Kind::Alpha ? GL_RED : GL_RGBA;
    if (!texture->id) {
        const bool isWhole = !texture->waiting.empty() && texture->waiting[0].width == texture->width
            && texture->waiting[0].height == texture->height;
        const std::vector<uint8_t> empty(
            isWhole ? 0 : size_t(texture->width) * texture->height * (format == GL_RED ? 1 : 4));
        texture->id = NewTexture(
            format, texture->width, texture->height, isWhole ? texture->waiting[0].bytes.data() : empty.data());
        if (format == GL_RED)
            for (const GLenum channel : { GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A })
                glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        if (isWhole)
            texture->waiting.erase(texture->waiting.begin());
    }
    if (!texture->waiting.empty()) {
        glBindTexture(GL_TEXTURE_2D, texture->id);
        for (const Texture::Part& part : texture->waiting)
            glTexSubImage2D(
                GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, format, GL_UNSIGNED_BYTE, part.bytes.data());
    }
    texture->waiting = {};
    return texture->id;
}

void Gl::DrawIntoPicture(int width, int height)
{
    glDeleteFramebuffers(1, &picture);
    glDeleteTextures(1, &pictureTexture);
    picture = pictureTexture = 0;
    if (width > 0) {
        pictureTexture = NewTexture(GL_RGBA, width, height, nullptr);
        glGenFramebuffers(1, &picture);
        glBindFramebuffer(GL_FRAMEBUFFER, picture);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, pictureTexture, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, picture);
}

// Makes room when there is too little; true: all must be written.
static bool Grow(GLenum target, size_t& room, size_t wanted)
{
    if (wanted <= room)
        return false;
    room = wanted + wanted / 2;
    glBufferData(target, GLsizeiptr(room), nullptr, GL_DYNAMIC_DRAW);
    return true;
}

static void Send()
{
    using P = Painter;
    if (Grow(GL_ARRAY_BUFFER, pointRoom, P::points.size() * sizeof(Vertex)))
        P::firstChanged = 0, P::lastChanged = uint32_t(P::points.size());
    if (P::firstChanged < P::lastChanged)
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(P::firstChanged * sizeof(Vertex)),
            GLsizeiptr((P::lastChanged - P::firstChanged) * sizeof(Vertex)), &P::points[P::firstChanged]);
    P::firstChanged = ~0u, P::lastChanged = 0;
    if (!std::exchange(P::hasNewCorners, false))
        return;
    Grow(GL_ELEMENT_ARRAY_BUFFER, cornerRoom, P::corners.size() * sizeof(uint32_t));
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, GLsizeiptr(P::corners.size() * sizeof(uint32_t)), P::corners.data());
}

void Gl::Draw(int width, int height, Vec2 canvas, Color background)
{
    Send();
    glViewport(0, 0, width, height);
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glUniform2f(scaleUniform, 2 / canvas.x, 2 / canvas.y);
    uint32_t begin = 0;
    for (const Painter::Batch& batch : Painter::batches) {
        if (batch.texture || batch.texture == Ref<Texture>()) { // not one that went
            glBindTexture(GL_TEXTURE_2D, Find(batch.texture.Get()));
            glDrawElements(GL_TRIANGLES, GLsizei(batch.end - begin), GL_UNSIGNED_INT,
                reinterpret_cast<const void*>(begin * sizeof(uint32_t)));
        }
        begin = batch.end;
    }
}

Pixels Gl::Read(int x, int y, int width, int height)
{
    GLint view[4];
    glGetIntegerv(GL_VIEWPORT, view);
    Pixels pixels { width, height, std::vector<uint8_t>(size_t(width) * height * 4) };
    glReadPixels(x, view[3] - y - height, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    const size_t row = size_t(width) * 4;
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom) // The lowest row comes first.
        std::swap_ranges(&pixels.rgba[top * row], &pixels.rgba[top * row] + row, &pixels.rgba[bottom * row]);
    for (size_t at = 3; at < pixels.rgba.size(); at += 4)
        pixels.rgba[at] = 255;
    return pixels;
}
