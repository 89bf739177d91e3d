#pragma once
#include "stage/Image.h"
#include <memory>

// A camera of the machine.
class CameraDevice {
public:
    static std::vector<std::string> All();
    static std::unique_ptr<CameraDevice> Open(
        const std::string& name, int width, int height); // none: it cannot be used
    ~CameraDevice();

    std::optional<Pixels> Next(); // what it has seen since the last call

private:
    CameraDevice() = default;
    bool Start(int width, int height);

    struct Buffer {
        void* bytes;
        size_t length;
    };
    int file = -1, width = 0, height = 0;
    size_t row = 0; // in bytes
    std::vector<Buffer> buffers;
};
