/*
 * Draws the painter's batches of triangles with OpenGL ES, into the window or into a picture that
 * ShowPicture() later stretches over it. Start() needs a current context and must come first: it
 * builds the shader programs, buffers and samplers and tries out what the driver can do. Draw()
 * first lets Send() copy changed points into the next of the buffers, then walks the batches in
 * order, switching clip, layer, program and sampler as they ask. The stack of targets is shared by
 * all of this: its first entry is the window or the picture, the deeper ones are layers for masks.
 */
#include "stage/sdl/Gl.h"
#include "stage/Log.h"
#include "stage/Painter.h"
#include "stage/Texture.h"
#include <GLES3/gl3.h>
#include <stdexcept>

// view.zw is 2 / size, as GL's picture runs from -1 to 1: in a view 200 wide, a point 100 right of
// the centre lands at 100 * 0.01 = 1.
static constexpr const char* vertexShader = R"(
uniform vec4 view; // its centre, and what stretches it over the whole picture
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec4 tint;
out vec2 place;
void main() {
    gl_Position = vec4((at - view.xy) * view.zw, 0.0, 1.0);
    place = uv;
    tint = color;
})";
// The texture's filter takes the nearest copy, which would change to the first smaller one at
// about 0.7 of the size. The bias of -0.5 moves that to one half, the same border that IsSmall()
// draws.
static constexpr const char* fragmentShader = R"(
uniform sampler2D pixels;
in vec4 tint;
in highp vec2 place;
out vec4 result;
void main() { result = texture(pixels, place, -0.5) * tint; })"; // Smaller copies serve below half the size.

// Without a chip, rectangles take half the time where they need no smaller copies, or have no picture.
static constexpr const char* largeShader = R"(
uniform sampler2D pixels;
in vec4 tint;
in vec2 place;
out vec4 result;
void main() { result = texture(pixels, place) * tint; })";
static constexpr const char* tintShader = R"(
in vec4 tint;
out vec4 result;
void main() { result = tint; })";

// The same, seen only where a layer has something
static constexpr const char* throughShader = R"(
uniform sampler2D pixels;
uniform sampler2D layer;
in vec4 tint;
in highp vec2 place;
out vec4 result;
void main() { result = texelFetch(layer, ivec2(gl_FragCoord.xy), 0) * (texture(pixels, place).a * tint.a); })";

namespace {
struct Program {
    GLuint id;
    GLint view;
};
static Program plain, large, tinted, through;
// A single white pixel: multiplied with it, a tint stays as it is, so batches without a picture
// can use the same shader.
static uint32_t white;
static uint32_t nearest, full; // How pixels are taken: one in place of four; never from the smaller copies

// What is drawn into: the window or a picture in its place, then a layer for each mask inside of the last.
struct Target {
    // Frame 0 is the window itself, so an empty Target means drawing there.
    GLuint frame = 0, texture = 0;
    int width = 0, height = 0;
};
// The index is the depth of masks. Layers stay here after a drawing and are used again.
static std::vector<Target> targets(1);

// The painter's points and corners on the graphics chip. There are three of them, taken in turn: while the chip still
// draws from one, the next is written.
struct Buffers {
    // Room is counted in bytes, but the changed range in points. A first above the last means that
    // nothing is waiting to be written.
    GLuint format = 0, points = 0, corners = 0;
    size_t pointRoom = 0, cornerRoom = 0;         // in bytes
    uint32_t firstChanged = ~0u, lastChanged = 0; // not written here yet
    bool hasOldCorners = true;
    Gl::Mark end = nullptr; // of the last drawing from it
};
}
static Buffers ring[3];
static size_t current;

static GLuint Compile(GLenum kind, const char* text)
{
    const GLuint shader = glCreateShader(kind);
    const bool isExact = kind == GL_VERTEX_SHADER || !Gl::HasChip(); // A processor would only lose time by rounding.
    // The version must be the very first line of a shader, so the pieces are joined in this order.
    const char* const texts[] { "#version 300 es\n",
        isExact ? "precision highp float; precision highp sampler2D;" : "precision mediump float;", text };
    glShaderSource(shader, GLsizei(std::size(texts)), texts, nullptr);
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

static Program Link(const char* fragments)
{
    const GLuint id = glCreateProgram();
    glAttachShader(id, Compile(GL_VERTEX_SHADER, vertexShader));
    glAttachShader(id, Compile(GL_FRAGMENT_SHADER, fragments));
    glLinkProgram(id);
    // The program stays in use after the return, which Start() relies on to set a uniform.
    glUseProgram(id);
    return { id, glGetUniformLocation(id, "view") };
}

uint32_t Gl::NewTexture(uint32_t format, int width, int height, const void* bytes, int levels)
{
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    const uint32_t kept = format == GL_RGBA ? GL_RGBA8 : format == GL_RED ? GL_R8 : format;
    // Storage of this kind needs a format with its size, such as GL_RGBA8. The other way goes
    // level by level, each half as wide and high as the one before.
    if (levels > 1 && format != blueFirst) // which it does not take
        glTexStorage2D(GL_TEXTURE_2D, levels, kept, width, height);
    else
        for (int level = 0; level < levels; ++level)
            glTexImage2D(
                GL_TEXTURE_2D, level, GLint(kept), width >> level, height >> level, 0, format, GL_UNSIGNED_BYTE, bytes);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Without this limit GL expects copies down to a single pixel and takes the texture for
    // incomplete: 256 pixels with 3 levels end at 64, which is level 2.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, levels - 1);
    return id;
}

static uint32_t NewSampler(GLint way)
{
    uint32_t id = 0;
    glGenSamplers(1, &id);
    // While a sampler is bound, its filters go before those of the texture. Neither of the two
    // used here looks at smaller copies.
    for (const GLenum filter : { GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER })
        glSamplerParameteri(id, filter, way);
    for (const GLenum wrap : { GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T })
        glSamplerParameteri(id, wrap, GL_CLAMP_TO_EDGE);
    return id;
}

// Whether those rectangles have their own colour: llvmpipe may take the place in the picture for it.
static bool KeepsTint()
{
    // Fills the target with magenta, the tint being one constant for all corners, and reads a
    // pixel back. If the driver mixed up tint and place, another colour would come out.
    static constexpr Vec2 corners[] { { -1, -1 }, { 1, -1 }, { 1, 1 }, { 1, 1 }, { -1, 1 }, { -1, -1 } };
    glUseProgram(large.id);
    glUniform4f(large.view, 0, 0, 1, 1);
    // Corners may be read straight from the program's memory only with no vertex array and no
    // buffer bound.
    glBindVertexArray(0);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, 0, corners);
    glVertexAttrib2f(1, 0.5f, 0.5f);
    glVertexAttrib4f(2, 1, 0, 1, 1);
    glBindTexture(GL_TEXTURE_2D, white);
    glDrawArrays(GL_TRIANGLES, 0, 6);
    uint8_t pixel[4] {};
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return pixel[0] == 255 && pixel[1] == 0 && pixel[2] == 255;
}

void Gl::Start()
{
    isRunning = true;
    const bool hasChip = HasChip();
    colors = hasChip ? GL_RGBA : blueFirst;
    plain = Link(fragmentShader);
    large = Link(largeShader);
    tinted = Link(tintShader);
    through = Link(throughShader);
    // This sets a value in the program in use, so it must follow the Link() of that program. The
    // other sampler, "pixels", stays at unit 0 by default.
    glUniform1i(glGetUniformLocation(through.id, "layer"), 1);
    targets.assign(1, {});

    for (Buffers& buffers : ring) {
        buffers = {};
        glGenVertexArrays(1, &buffers.format);
        glGenBuffers(1, &buffers.points);
        glGenBuffers(1, &buffers.corners);
        // The vertex array remembers the buffer of corners and, through the calls below, where the
        // points come from. Send() then only has to bind the array to switch.
        glBindVertexArray(buffers.format);
        glBindBuffer(GL_ARRAY_BUFFER, buffers.points);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.corners);
        for (GLuint i = 0; i < 3; ++i)
            glEnableVertexAttribArray(i);
        const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, at)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, uv)));
        // Normalized: a byte of 255 arrives in the shader as 1.0.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), at(offsetof(Vertex, color)));
    }
    // The new buffers are empty, so everything counts as changed and the next Send() writes it
    // all.
    Painter::firstChanged = 0, Painter::lastChanged = uint32_t(Painter::points.size());
    Painter::hasNewCorners = true;

    // All bits set is white in either order of the channels.
    const uint32_t pixel = ~0u;
    white = NewTexture(colors, 1, 1, &pixel);
    nearest = NewSampler(GL_NEAREST);
    full = NewSampler(GL_LINEAR);
    glEnable(GL_BLEND);
    // Colours must already be multiplied by their alpha: half transparent white is 0.5 in all four
    // channels, and over black it gives 0.5.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Rows follow each other without gaps. By default GL would expect a row of 5 single bytes to
    // take up 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // Only now, since the test draws with the large program and the white texture.
    hasFastWays = !hasChip && KeepsTint();
    keepsWindow = !hasChip && StillShowsLast();
}

void Gl::Stop()
{
    KeepTextures();
    isRunning = false;
}

static void Resize(Target& target, int width, int height)
{
    // The same size keeps the old texture and its content. A width of 0 only frees, and leaves the
    // empty Target that stands for the window. A new frame stays bound, so callers bind what they
    // need afterwards.
    if (target.width == width && target.height == height)
        return;
    glDeleteFramebuffers(1, &target.frame);
    glDeleteTextures(1, &target.texture);
    target = {};
    if (width <= 0)
        return;
    target = { 0, Gl::NewTexture(Gl::colors, width, height, nullptr), width, height };
    glGenFramebuffers(1, &target.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
}

void Gl::DrawIntoPicture(int width, int height)
{
    Resize(targets[0], width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, targets[0].frame);
}

// A column of what was drawn, halved until only its colours are left, fills a side of the window.
static void ShowBlurred(const Target& drawn, int column, int left, int width, int height)
{
    constexpr int colors = 8;
    static Target halves[2];
    GLuint from = drawn.frame;
    int x = column, length = drawn.height;
    // A height of 600 goes 300, 150, 75, 37, 18, 9 and ends at 8. The two halves take turns,
    // because a frame should not be read and written in the same copy.
    for (size_t turn = 0; length > colors; turn = 1 - turn) {
        const int half = std::max(length / 2, colors);
        // Made as high as the whole picture at once, so that the later and shorter steps fit in as
        // well.
        if (halves[turn].height < half)
            Resize(halves[turn], 1, drawn.height);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, halves[turn].frame);
        glBlitFramebuffer(x, 0, x + 1, length, 0, 0, 1, half, GL_COLOR_BUFFER_BIT, GL_LINEAR);
        from = halves[turn].frame, x = 0, length = half;
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // One pixel wide and a few high, it is stretched over the whole side, and the linear filter
    // blends the colours into each other.
    glBlitFramebuffer(0, 0, 1, length, left, 0, left + width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn.frame);
}

bool Gl::ShowPicture(int width, int height)
{
    const Target& drawn = targets[0];
    if (!drawn.frame)
        return false;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    const auto show = [&](int from, int to, int left, int right) {
        if (left < right)
            glBlitFramebuffer(from, 0, to, drawn.height, left, 0, right, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    };
    // A picture of 800 x 600 in a window of 1920 x 1080 becomes 800 * 1080 / 600 = 1440 wide,
    // which leaves 240 on either side. If it would be wider than the window, side is 0 and it is
    // squeezed to fit.
    const int side = std::max(0, (width - drawn.width * height / drawn.height) / 2);
    show(0, drawn.width, side, width - side);
    for (const bool isRight : { false, true }) // Its edges go on to those of the window, without what stands there.
        if (side)
            ShowBlurred(drawn, isRight ? drawn.width - 1 : 0, isRight ? width - side : 0, side, height);
    // The copies have changed what is bound. Drawing and reading go on in the picture.
    glBindFramebuffer(GL_FRAMEBUFFER, drawn.frame);
    return true;
}

// Writes a part of the bytes, or all when there was too little room.
static void Write(GLenum target, size_t& room, const void* bytes, size_t size, size_t first, size_t last)
{
    if (size > room) {
        // Half as much again, so that a slowly growing scene doesn't need new storage each time:
        // 1000 bytes get room for 1500. The new storage is empty, hence all is written.
        room = size + size / 2;
        glBufferData(target, GLsizeiptr(room), nullptr, GL_DYNAMIC_DRAW);
        first = 0, last = size;
    }
    // The changed range may reach beyond the end when there are fewer points than before.
    last = std::min(last, size);
    if (first >= last)
        return;
    Gl::Write(target, first, static_cast<const char*>(bytes) + first, last - first);
}

static void Send()
{
    using P = Painter;
    Texture::hasNews = false;
    // The current buffer still holds all that is needed and is drawn from again.
    if (!P::HasChanged())
        return;
    // Only one buffer is written now, so the others must remember the change until their turn. If
    // points 10 to 20 change and then 50 to 60, the second buffer in turn gets 10 to 60.
    for (Buffers& buffers : ring) {
        buffers.firstChanged = std::min(buffers.firstChanged, P::firstChanged);
        buffers.lastChanged = std::max(buffers.lastChanged, P::lastChanged);
        buffers.hasOldCorners |= P::hasNewCorners;
    }
    P::firstChanged = ~0u, P::lastChanged = 0;
    P::hasNewCorners = false;

    // The mark must be set before moving on: it comes after all drawings from this buffer. The
    // next one is written only when its own mark has been reached, since Gl::Write() doesn't wait
    // for the chip.
    ring[current].end = Gl::SetMark();
    current = (current + 1) % std::size(ring);
    Buffers& buffers = ring[current];
    Gl::Await(std::exchange(buffers.end, nullptr));
    glBindVertexArray(buffers.format);
    glBindBuffer(GL_ARRAY_BUFFER, buffers.points);
    Write(GL_ARRAY_BUFFER, buffers.pointRoom, P::points.data(), P::points.size() * sizeof(Vertex),
        buffers.firstChanged * sizeof(Vertex), buffers.lastChanged * sizeof(Vertex));
    buffers.firstChanged = ~0u, buffers.lastChanged = 0;
    if (std::exchange(buffers.hasOldCorners, false)) {
        const size_t size = P::corners.size() * sizeof(uint32_t);
        Write(GL_ELEMENT_ARRAY_BUFFER, buffers.cornerRoom, P::corners.data(), size, 0, size);
    }
}

static Rect Common(const Rect& a, const Rect& b)
{
    // Without a common part the result has its max below its min, which CutTo() answers with
    // false.
    return { { std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y) },
        { std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y) } };
}

// Cuts off what lies outside. False: nothing is left.
static bool CutTo(const Rect& area, int width, int height, const Rect& view)
{
    const Vec2 size { float(width), float(height) };
    // From the view's units to pixels: in a view 200 wide, shown on 800 pixels, an area from 50 to
    // 100 becomes 200 to 400.
    const Vec2 low = (area.min - view.min) / view.Size() * size, high = (area.max - view.min) / view.Size() * size;
    const auto pixel = [](float at, int end) { return std::clamp(int(std::lround(at)), 0, end); };
    const int left = pixel(low.x, width), right = pixel(high.x, width);
    const int bottom = pixel(low.y, height), top = pixel(high.y, height);
    // GL refuses negative sizes, which areas without a common part would give.
    glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
    return left < right && bottom < top;
}

// Whether a triangle shows its picture at less than half the size: there the smaller copies serve.
static bool IsSmall(uint32_t corner, Vec2 picture, Vec2 pixelsPerPoint)
{
    // The remainder leads the third side back to the first corner.
    const auto at = [&](uint32_t i) -> const Vertex& { return Painter::points[Painter::corners[corner + i % 3]]; };
    for (const uint32_t i : { 0, 1, 2 }) {
        const Vec2 own = (at(i + 1).uv - at(i).uv) * picture, seen = (at(i + 1).at - at(i).at) * pixelsPerPoint;
        // Squared lengths need no root, so twice the length becomes 4 times the square: 300 pixels
        // of the picture shown on 100 give 90000 > 40000, which is small.
        if (own.x * own.x + own.y * own.y > 4 * (seen.x * seen.x + seen.y * seen.y))
            return true;
    }
    return false;
}

void Gl::Draw(int width, int height, const Rect& view, Color background, const Rect& part)
{
    Send();
    ++Texture::drawings;
    glViewport(0, 0, width, height);
    glEnable(GL_SCISSOR_TEST);
    const auto cutTo = [&](const Rect& area) { return CutTo(Common(area, part), width, height, view); };
    // The scissor also limits glClear(), so outside of the part the old picture stays.
    bool isSeen = cutTo(view);
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT);
    glClearColor(0, 0, 0, 0); // of the layers

    const Program* program = nullptr;
    uint32_t sampler = 0;
    const auto draw = [&](const Program& needed, uint32_t way, uint32_t from, uint32_t to) {
        // The view is set anew at each change of program, because every program keeps uniforms of
        // its own.
        if (std::exchange(program, &needed) != &needed) {
            glUseProgram(program->id);
            glUniform4f(program->view, view.Centre().x, view.Centre().y, 2 / view.Width(), 2 / view.Height());
        }
        if (std::exchange(sampler, way) != way)
            glBindSampler(0, way);
        // With a buffer of corners bound, the last argument is an offset in bytes and not an
        // address.
        glDrawElements(
            GL_TRIANGLES, GLsizei(to - from), GL_UNSIGNED_INT, reinterpret_cast<const void*>(from * sizeof(uint32_t)));
    };
    const Vec2 pixelsPerPoint = Vec2 { float(width), float(height) } / view.Size();
    int clip = 0;
    size_t depth = 0;
    uint32_t begin = 0;
    for (const Painter::Batch& batch : Painter::batches) {
        // A batch tells only its end and starts where the last one ended. This is taken before
        // anything can be skipped, or the next batch would start too early.
        const uint32_t first = std::exchange(begin, batch.end);
        if (batch.clip != clip) {
            clip = batch.clip;
            // Clip 0 stands for the whole view.
            isSeen = cutTo(clip ? Painter::clips[clip].area : view);
        }
        if (batch.step == Painter::Step::Begin) {
            if (++depth == targets.size())
                targets.emplace_back();
            // Layers have the size of the whole drawing, since the shader fetches from them at the
            // pixel's own position.
            Resize(targets[depth], width, height);
            glBindFramebuffer(GL_FRAMEBUFFER, targets[depth].frame);
            glClear(GL_COLOR_BUFFER_BIT);
        } else if (batch.step == Painter::Step::End) {
            // The finished layer goes to unit 1, where the through program looks for it, and
            // drawing returns to the target around it. Unit 0 must be active again for the
            // textures bound below.
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(GL_TEXTURE_2D, targets[depth].texture);
            glActiveTexture(GL_TEXTURE0);
            glBindFramebuffer(GL_FRAMEBUFFER, targets[--depth].frame);
        }
        Texture* texture = batch.texture.Get();
        // Noted before the test of what is seen, so that a picture outside of the part counts as
        // used too.
        if (texture)
            texture->lastDrawing = Texture::drawings;
        if (!isSeen || first == batch.end || (!texture && batch.texture != Ref<Texture>())) // one that went
            continue;
        glBindTexture(GL_TEXTURE_2D, texture ? Find(*texture) : white);
        // 0 leaves the choice to the texture's own filters.
        const uint32_t way = batch.isSharp && texture ? nearest : 0;
        if (batch.step == Painter::Step::Through || !hasFastWays) {
            draw(batch.step == Painter::Step::Through ? through : plain, way, first, batch.end);
            continue;
        }
        if (!texture || way) {
            draw(texture ? large : tinted, way, first, batch.end);
            continue;
        }
        const auto isSmall = [&, size = Vec2 { float(texture->width), float(texture->height) }](
                                 uint32_t corner) { return IsSmall(corner, size, pixelsPerPoint); };
        // Splits the batch into runs of triangles that are all small or all large. They keep their
        // order, on which blending depends. The first triangle of a run always matches itself, so
        // each turn moves on by at least 3 corners.
        for (uint32_t from = first, to = first; to < batch.end; from = to) {
            const bool areSmall = isSmall(from);
            while (to < batch.end && isSmall(to) == areSmall)
                to += 3;
            areSmall ? draw(plain, 0, from, to) : draw(large, full, from, to);
        }
    }
    // The next drawing assumes sampler 0 at its start.
    glBindSampler(0, 0);
    glDisable(GL_SCISSOR_TEST);
}

Pixels Gl::Read(int x, int y, int width, int height)
{
    GLint view[4];
    glGetIntegerv(GL_VIEWPORT, view);
    Pixels pixels { width, height, std::vector<uint8_t>(size_t(width) * height * 4) };
    // GL counts rows from below: in a viewport 600 high, 50 rows from y = 100 start at 600 - 100 -
    // 50 = 450.
    glReadPixels(x, view[3] - y - height, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    const size_t row = size_t(width) * 4;
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom) // The lowest row comes first.
        std::swap_ranges(&pixels.rgba[top * row], &pixels.rgba[top * row] + row, &pixels.rgba[bottom * row]);
    return pixels;
}

Pixels Gl::DrawAlone(int width, int height, const Rect& view)
{
    GLint seen[4];
    glGetIntegerv(GL_VIEWPORT, seen);
    // Taken out of the list, so that DrawIntoPicture() makes a new frame and neither resizes nor
    // deletes the one in use.
    Target screen = std::exchange(targets[0], {});
    DrawIntoPicture(width, height);
    Draw(width, height, view, { 0, 0, 0, 0 }, view);
    // Read() goes by the viewport that Draw() has set, so it must come before the old one is put
    // back.
    Pixels pixels = Read(0, 0, width, height);
    // Frees the passing frame and its texture before the old target returns to its place.
    DrawIntoPicture(0, 0);
    targets[0] = screen;
    glBindFramebuffer(GL_FRAMEBUFFER, screen.frame);
    glViewport(seen[0], seen[1], seen[2], seen[3]);
    return pixels;
}
