// Numbers, texts and lists as bytes, big end first. Reading never leaves the body; a record that can't be
// written (a text, list or frame beyond its 16-bit length) leaves no byte behind.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class BigNum;

constexpr size_t kFrameHeader = 4;  // u16 length of the whole frame, u16 message id
constexpr size_t kFrameMax = 65535;

class WireReader {
public:
    explicit WireReader(std::string_view body) : at_(body.data()), end_(body.data() + body.size()) {}

    bool ok() const { return ok_; }
    size_t left() const { return static_cast<size_t>(end_ - at_); }

    int u8() { return static_cast<int>(number<uint8_t>()); }
    int u16() { return static_cast<int16_t>(number<uint16_t>()); }  // 65535 reads as -1
    int i32() { return static_cast<int32_t>(number<uint32_t>()); }
    double f64();
    void text(std::string& value);
    void big(BigNum& value);
    /// Number of elements, or 0 when they can't all be in what is left.
    size_t count(size_t leastElementSize);

private:
    template <class U>
    U number() {
        if (left() < sizeof(U)) return fail(), U{};
        U value = 0;
        for (size_t i = 0; i < sizeof(U); ++i) value = static_cast<U>(value << 8 | static_cast<uint8_t>(at_[i]));
        at_ += sizeof(U);
        return value;
    }
    void fail() { ok_ = false, at_ = end_; }

    const char* at_;
    const char* end_;
    bool ok_ = true;
};

/// Collects whole frames. The buffer is kept when it is cleared.
class WireWriter {
public:
    std::string_view bytes() const { return {buffer_.data(), size_}; }
    void clear() { size_ = 0; }
    void drop(size_t count);  // from the front

    void beginFrame(int id);
    bool endFrame();  // false: too long for its length field, and taken back

    // Numbers are written without a look at the room: room() comes first.
    void u8(int value) { number(static_cast<uint8_t>(value)); }
    void u16(int value) { number(static_cast<uint16_t>(value)); }
    void i32(int value) { number(static_cast<uint32_t>(value)); }
    void f64(double value);
    void text(std::string_view value);
    void raw(std::string_view bytes);
    void count(size_t count);
    bool tooLong() const { return tooLong_; }
    void room(size_t bytes) {
        if (buffer_.size() - size_ < bytes) grow(bytes);
    }
    static constexpr size_t kSpare = 512;  // always free behind a text, for the numbers that follow it

private:
    template <class U>
    void number(U value) {
        char* at = buffer_.data() + size_;
        for (size_t i = 0; i < sizeof(U); ++i) at[i] = static_cast<char>(value >> 8 * (sizeof(U) - 1 - i));
        size_ += sizeof(U);
    }
    void grow(size_t bytes);

    std::vector<char> buffer_;
    size_t size_ = 0, frame_ = 0;
    bool tooLong_ = false;
};
