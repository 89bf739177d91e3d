/*
 * Reads pictures from the machine's cameras through Video4Linux. All() lists the devices that can
 * stream, Open() agrees on a size and format and shares a few buffers with the driver, and Next()
 * then takes filled buffers out, turns them into RGBA and hands them back. The object owns the
 * open file and the mapped buffers, and its destructor gives back both, also after a start that
 * failed halfway.
 */
#include "stage/sdl/Cameras.h"
#include "stage/Log.h"
#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <linux/videodev2.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <unistd.h>

static bool Sees(int file) // Some of the system's video devices only tell about others.
{
    v4l2_capability can {};
    constexpr uint32_t needed = V4L2_CAP_VIDEO_CAPTURE | V4L2_CAP_STREAMING;
    // device_caps speaks of this one device file, and both abilities must be there, so the masked
    // bits are compared with the whole mask.
    return ioctl(file, VIDIOC_QUERYCAP, &can) == 0 && (can.device_caps & needed) == needed;
}

std::vector<std::string> CameraDevice::All()
{
    std::vector<std::string> all;
    std::error_code none;
    // With an error code a folder that cannot be read gives an empty list and doesn't throw.
    for (const auto& entry : std::filesystem::directory_iterator("/dev", none)) {
        const std::string name = entry.path();
        if (!name.starts_with("/dev/video"))
            continue;
        const int file = open(name.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
        if (file >= 0 && Sees(file))
            all.push_back(name);
        if (file >= 0)
            close(file);
    }
    // A folder is read in no fixed order.
    std::ranges::sort(all);
    return all;
}

std::unique_ptr<CameraDevice> CameraDevice::Open(const std::string& name, int width, int height)
{
    // The constructor is private, which std::make_unique could not call.
    std::unique_ptr<CameraDevice> camera(new CameraDevice);
    camera->file = open(name.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
    if (camera->file >= 0 && camera->Start(width, height))
        return camera;
    WriteLog(LogKind::Warning, "this camera cannot be used: " + name);
    return nullptr;
}

bool CameraDevice::Start(int wantedWidth, int wantedHeight)
{
    v4l2_format format { .type = V4L2_BUF_TYPE_VIDEO_CAPTURE };
    format.fmt.pix.width = uint32_t(wantedWidth), format.fmt.pix.height = uint32_t(wantedHeight);
    format.fmt.pix.pixelformat = V4L2_PIX_FMT_YUYV; // Every camera for computers knows it.
    // The driver may answer with another format and still report success, so the format is looked
    // at again.
    if (ioctl(file, VIDIOC_S_FMT, &format) != 0 || format.fmt.pix.pixelformat != V4L2_PIX_FMT_YUYV)
        return false;
    // The size is only a wish: the driver puts in what it will deliver. A row may also be longer
    // than width * 2 bytes, hence its own field.
    width = int(format.fmt.pix.width), height = int(format.fmt.pix.height);
    row = format.fmt.pix.bytesperline;

    v4l2_requestbuffers request { .count = 3, .type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP };
    if (ioctl(file, VIDIOC_REQBUFS, &request) != 0)
        return false;
    // The driver may have changed the count as well.
    for (uint32_t i = 0; i < request.count; ++i) {
        v4l2_buffer buffer { .index = i, .type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP };
        if (ioctl(file, VIDIOC_QUERYBUF, &buffer) != 0)
            return false;
        void* bytes = mmap(nullptr, buffer.length, PROT_READ, MAP_SHARED, file, buffer.m.offset);
        if (bytes == MAP_FAILED || buffer.length < row * size_t(height))
            return false;
        buffers.push_back({ bytes, buffer.length });
        // An empty buffer must be queued before the driver can fill it, so this comes before the
        // stream is turned on.
        if (ioctl(file, VIDIOC_QBUF, &buffer) != 0)
            return false;
    }
    int type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
    return ioctl(file, VIDIOC_STREAMON, &type) == 0;
}

CameraDevice::~CameraDevice()
{
    for (const Buffer& buffer : buffers)
        munmap(buffer.bytes, buffer.length);
    if (file >= 0)
        close(file);
}

// Two pixels share their colour: brightness, blue, brightness, red.
static Pixels FromYuyv(const uint8_t* bytes, size_t row, int width, int height)
{
    Pixels pixels { width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4, 255) };
    const auto byte = [](int value) { return uint8_t(std::clamp(value >> 8, 0, 255)); };
    uint8_t* to = pixels.rgba.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, to += 4) {
            // For x = 5 this is the third group, 8 bytes into the row, and the brightness is its
            // byte 2.
            const uint8_t* pair = bytes + size_t(y) * row + size_t(x / 2) * 4;
            // Brightness runs from 16 to 235 and is stretched in 256ths: 16 gives 128 >> 8 = 0,
            // and 235 gives 65390 >> 8 = 255. The 128 rounds.
            const int light = 298 * (pair[x % 2 * 2] - 16) + 128, blue = pair[1] - 128, red = pair[3] - 128;
            to[0] = byte(light + 409 * red);
            to[1] = byte(light - 100 * blue - 208 * red);
            to[2] = byte(light + 516 * blue);
        }
    return pixels;
}

std::optional<Pixels> CameraDevice::Next()
{
    std::optional<Pixels> newest;
    v4l2_buffer buffer { .type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP };
    // The file was opened with O_NONBLOCK, so this fails at once when no picture waits. Older
    // pictures are overwritten by newer ones, and with none the result stays empty.
    while (ioctl(file, VIDIOC_DQBUF, &buffer) == 0) {
        newest = FromYuyv(static_cast<const uint8_t*>(buffers[buffer.index].bytes), row, width, height);
        // Only after the copy, since the driver may write into the buffer again from here on.
        ioctl(file, VIDIOC_QBUF, &buffer);
    }
    return newest;
}
