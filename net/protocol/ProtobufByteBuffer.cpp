#include "net/protocol/ProtobufByteBuffer.h"
#include <algorithm>
#include <bit>
#include <mutex>
#include <stdexcept>
#include <vector>

namespace {

constexpr size_t poolMaxCount = 200;
std::mutex poolLock;
std::vector<ProtobufByteBuffer> pool;

void Flip(std::string& bytes)
{
    if constexpr (std::endian::native == std::endian::little)
        std::ranges::reverse(bytes);
}

// Twice the first of 8, 16, 32 … that holds `length`.
int Roomy(int length)
{
    if (length > INT32_MAX / 4)
        throw std::length_error("ProtobufByteBuffer: too long");
    return length < 3 ? 4 : 2 * std::max<int>(8, std::bit_ceil(static_cast<unsigned>(length)));
}

} // namespace

ProtobufByteBuffer ProtobufByteBuffer::Allocate(int capacity)
{
    ProtobufByteBuffer buffer;
    buffer.buf.assign(capacity, '\0');
    buffer.capacity = capacity;
    return buffer;
}

ProtobufByteBuffer ProtobufByteBuffer::Allocate(std::string bytes)
{
    ProtobufByteBuffer buffer;
    buffer.buf = std::move(bytes);
    buffer.writeIndex = buffer.capacity = static_cast<int>(buffer.buf.size());
    return buffer;
}

ProtobufByteBuffer ProtobufByteBuffer::GetFromPool(int capacity)
{
    const std::lock_guard guard(poolLock);
    ProtobufByteBuffer buffer;
    if (pool.empty()) {
        buffer = Allocate(capacity);
    } else {
        buffer = std::move(pool.back());
        pool.pop_back();
    }
    buffer.isPool = true;
    return buffer;
}

void ProtobufByteBuffer::Dispose()
{
    readIndex = writeIndex = markReadIndex = markWirteIndex = 0;
    if (isPool) {
        const std::lock_guard guard(poolLock);
        if (pool.size() < poolMaxCount)
            pool.push_back(std::move(*this));
    }
    // What went to the pool may be someone else's by now.
    *this = {};
}

void ProtobufByteBuffer::Clear()
{
    std::ranges::fill(buf, '\0');
    readIndex = writeIndex = markReadIndex = markWirteIndex = 0;
}

ProtobufByteBuffer ProtobufByteBuffer::Copy(int startIndex) const
{
    if (buf.empty())
        return Allocate(16);
    return Allocate(buf.substr(startIndex));
}

void ProtobufByteBuffer::WriteBytes(std::string_view bytes, int startIndex, int endIndex)
{
    if (endIndex - startIndex < 1)
        return;
    if (startIndex < 0 || static_cast<size_t>(endIndex) > bytes.size())
        throw std::out_of_range("ProtobufByteBuffer: more bytes asked for than given");
    if (endIndex - startIndex > INT32_MAX - writeIndex)
        throw std::length_error("ProtobufByteBuffer: too long");
    const int end = writeIndex + endIndex - startIndex;
    Grow(end);
    std::copy(bytes.begin() + startIndex, bytes.begin() + endIndex, buf.begin() + writeIndex);
    writeIndex = end;
}

void ProtobufByteBuffer::Write(const ProtobufByteBuffer& buffer)
{
    if (buffer.ReadableBytes() > 0)
        WriteBytes(buffer.ToArray());
}

void ProtobufByteBuffer::WriteValue(int value, LengthType type)
{
    switch (type) {
    case LengthType::BYTE:
        return WriteByte(value);
    case LengthType::SHORT:
        return WriteShort(static_cast<int16_t>(value));
    case LengthType::INT:
        return WriteInt(value);
    }
}

void ProtobufByteBuffer::WriteUTF8String(std::string_view text, LengthType type)
{
    const int length = static_cast<int>(text.size());
    WriteValue(length, type);
    constexpr int most[] = { 255, 32767, INT32_MAX };
    WriteBytes(text, std::min(length, most[static_cast<int>(type)]));
}

std::string ProtobufByteBuffer::Read(int length)
{
    std::string bytes = Get(readIndex, length);
    readIndex += length;
    return bytes;
}

void ProtobufByteBuffer::ReadBytes(std::string& into, int startIndex, int length)
{
    const std::string_view bytes = Slice(readIndex, length);
    if (startIndex < 0 || startIndex + bytes.size() > into.size())
        throw std::out_of_range("ProtobufByteBuffer: no room for the bytes read");
    std::ranges::copy(bytes, into.begin() + startIndex);
    readIndex += length;
}

int ProtobufByteBuffer::ReadValue(LengthType type)
{
    switch (type) {
    case LengthType::BYTE:
        return ReadByte();
    case LengthType::SHORT:
        return ReadShort();
    case LengthType::INT:
        break;
    }
    return ReadInt();
}

std::string ProtobufByteBuffer::ReadUTF8String(int length)
{
    std::string text(Slice(readIndex, length));
    readIndex += length;
    return text;
}

std::string ProtobufByteBuffer::Get(int index, int length) const
{
    std::string bytes(Slice(index, length));
    Flip(bytes);
    return bytes;
}

void ProtobufByteBuffer::SetReaderIndex(int index)
{
    if (index >= 0)
        readIndex = index;
}

void ProtobufByteBuffer::SetWriterIndex(int index)
{
    if (index >= 0)
        writeIndex = index;
}

void ProtobufByteBuffer::DiscardReadBytes()
{
    if (readIndex <= 0)
        return;
    if (readIndex > writeIndex)
        throw std::out_of_range("ProtobufByteBuffer: more was read than written");
    const int discarded = readIndex;
    buf.erase(0, discarded);
    capacity = static_cast<int>(buf.size());
    writeIndex -= discarded;
    markReadIndex -= discarded;
    if (markReadIndex < 0)
        markReadIndex = discarded;
    markWirteIndex -= discarded;
    if (markWirteIndex < 0 || markWirteIndex < markReadIndex || markWirteIndex < discarded)
        markWirteIndex = writeIndex;
    readIndex = 0;
}

void ProtobufByteBuffer::WriteFlipped(std::string bytes)
{
    Flip(bytes);
    WriteBytes(bytes);
}

std::string_view ProtobufByteBuffer::Slice(int index, int length) const
{
    if (index < 0 || length < 0 || static_cast<size_t>(index) + length > buf.size())
        throw std::out_of_range("ProtobufByteBuffer: read past the end");
    return std::string_view(buf).substr(index, length);
}

void ProtobufByteBuffer::Grow(int futureLength)
{
    const int length = static_cast<int>(buf.size());
    if (length >= futureLength)
        return;
    const int roomy = Roomy(length);
    capacity = roomy < futureLength ? Roomy(futureLength) : roomy;
    buf.resize(capacity);
}
