#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

// Grows as it is written; numbers stand in it with the highest byte first. Reading past the storage throws.
class ProtobufByteBuffer {
public:
    enum class LengthType { BYTE, SHORT, INT }; // The width of a length: 1, 2 or 4 bytes.

    static ProtobufByteBuffer Allocate(int capacity);
    static ProtobufByteBuffer Allocate(std::string bytes);
    static ProtobufByteBuffer GetFromPool(int capacity); // Any thread may take from the pool and give back.
    void Dispose();
    void Clear();
    ProtobufByteBuffer Copy(int startIndex = 0) const;

    void WriteBytes(std::string_view bytes, int startIndex, int endIndex);
    void WriteBytes(std::string_view bytes, int length) { WriteBytes(bytes, 0, length); }
    void WriteBytes(std::string_view bytes) { WriteBytes(bytes, 0, static_cast<int>(bytes.size())); }
    void Write(const ProtobufByteBuffer& buffer);
    void WriteByte(int value) { Put<uint8_t>(static_cast<uint8_t>(value)); }
    void WriteShort(int16_t value) { Put(value); }
    void WriteUshort(uint16_t value) { Put(value); }
    void WriteChar(char16_t value) { Put(value); }
    void WriteInt(int32_t value) { Put(value); }
    void WriteUint(uint32_t value) { Put(value); }
    void WriteFloat(float value) { Put(value); }
    void WriteLong(int64_t value) { Put(value); }
    void WriteUlong(uint64_t value) { Put(value); }
    void WriteDouble(double value) { Put(value); }
    void WriteBoolean(bool value) { Put<uint8_t>(value); }
    void WriteValue(int value, LengthType type);
    void WriteUTF8String(std::string_view text, LengthType type);

    uint8_t ReadByte() { return Take<uint8_t>(); }
    int ReadByteToInt() { return Take<uint8_t>(); }
    int16_t ReadShort() { return Take<int16_t>(); }
    uint16_t ReadUshort() { return Take<uint16_t>(); }
    char16_t ReadChar() { return Take<char16_t>(); }
    int32_t ReadInt() { return Take<int32_t>(); }
    uint32_t ReadUint() { return Take<uint32_t>(); }
    float ReadFloat() { return Take<float>(); }
    int64_t ReadLong() { return Take<int64_t>(); }
    uint64_t ReadUlong() { return Take<uint64_t>(); }
    double ReadDouble() { return Take<double>(); }
    bool ReadBoolean() { return Take<uint8_t>() != 0; }
    std::string Read(int length);                                  // The last byte comes first.
    void ReadBytes(std::string& into, int startIndex, int length); // In their order.
    int ReadValue(LengthType type);
    std::string ReadUTF8String(int length);
    std::string ReadUTF8String(LengthType type) { return ReadUTF8String(ReadValue(type)); }

    uint8_t GetByte(int index) const { return At<uint8_t>(index); }
    int16_t GetShort(int index) const { return At<int16_t>(index); }
    int32_t GetInt(int index) const { return At<int32_t>(index); }
    int64_t GetLong(int index) const { return At<int64_t>(index); }
    float GetFloat(int index) const { return At<float>(index); }
    double GetDouble(int index) const { return At<double>(index); }
    std::string Get(int index, int length) const;                     // The last byte comes first.
    const std::string& GetBytes() const { return buf; }               // The whole storage.
    std::string ToArray() const { return buf.substr(0, writeIndex); } // The content.
    int ReadableBytes() const { return writeIndex - readIndex; }
    int GetCapacity() const { return capacity; }

    int ReaderIndex() const { return readIndex; }
    int WriterIndex() const { return writeIndex; }
    void SetReaderIndex(int index);
    void SetWriterIndex(int index);
    void MarkReaderIndex() { markReadIndex = readIndex; }
    void MarkWriterIndex() { markWirteIndex = writeIndex; }
    void ResetReaderIndex() { readIndex = markReadIndex; }
    void ResetWriterIndex() { writeIndex = markWirteIndex; }
    void DiscardReadBytes();

private:
    template <class T> void Put(T value) { WriteFlipped({ reinterpret_cast<const char*>(&value), sizeof value }); }
    template <class T> T At(int index) const
    {
        T value;
        std::memcpy(&value, Get(index, sizeof value).data(), sizeof value);
        return value;
    }
    template <class T> T Take()
    {
        const T value = At<T>(readIndex);
        readIndex += sizeof value;
        return value;
    }
    void WriteFlipped(std::string bytes);
    std::string_view Slice(int index, int length) const;
    void Grow(int futureLength);

    std::string buf;
    int readIndex = 0, writeIndex = 0;
    int markReadIndex = 0, markWirteIndex = 0;
    int capacity = 0;
    bool isPool = false;
};
