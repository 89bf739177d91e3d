#pragma once
#include "stage/Ref.h"
#include "stage/Sheet.h"
#include <functional>
#include <memory>

// Pixels that can be drawn. It needs no window: they go to the graphics chip when they are first drawn.
class Texture final : public Thing {
public:
    enum class Kind {
        Color, // four bytes a pixel: red, green, blue and alpha, multiplied by alpha
        Alpha, // one byte a pixel: how much of the drawing colour is seen
    };
    Texture(int width, int height, Kind kind = Kind::Color); // empty
    explicit Texture(Pixels pixels);
    Texture(int width, int height, std::function<std::vector<uint8_t>()> unpack); // asked when it is drawn
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    Pixels Read() const; // as they are now; of colours only
    // Writes a part of it. The place counts from the upper left corner, the upper row of bytes comes first.
    void Write(int x, int y, int width, int height, std::vector<uint8_t> bytes);

    static inline bool hasNews = false;  // Some was written since the last drawing.
    static inline uint32_t drawings = 0; // so far
    uint32_t lastDrawing = drawings;     // in which it was needed
    bool isBackground = false;           // never drawn much smaller than it is
    bool isOpaque = false;               // a background that nothing is seen through; known once it was drawn

private:
    friend struct Gl;
    struct Part {
        int x, y, width, height;
        std::vector<uint8_t> bytes;
    };
    int width, height;
    Kind kind;
    uint32_t id = 0;           // on the graphics chip
    std::vector<Part> waiting; // not there yet
    std::function<std::vector<uint8_t>()> unpack;
    void Unpack();
};
