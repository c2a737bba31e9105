// Numbers, texts and lists as bytes, big end first. Reading never leaves the body; a record that can't be
// written (a text, list or frame beyond its 16-bit length) leaves no byte behind.
#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>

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
        for (size_t i = 0; i < sizeof(U); ++i)
            value = static_cast<U>(value << 8 | static_cast<uint8_t>(at_[i]));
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
    std::string_view bytes() const { return {buffer_.get(), size()}; }
    void clear() { at_ = buffer_.get(); }
    void drop(size_t count);  // from the front

    void beginRecord();
    void beginFrame(int id);
    bool endFrame();  // false: too long for its length field, and taken back

    // Numbers are written without a look at the room: room() comes first.
    void u8(int value) { *at_++ = static_cast<char>(value); }
    void u16(int value) { number(__builtin_bswap16(static_cast<uint16_t>(value))); }
    void i32(int value) { number(__builtin_bswap32(static_cast<uint32_t>(value))); }
    void f64(double value) { number(__builtin_bswap64(std::bit_cast<uint64_t>(value))); }
    void text(std::string_view value) {
        count(value.size());
        if (!tooLong_) raw(value);
        else room();
    }
    void raw(std::string_view bytes) {
        room(bytes.size());
        std::memcpy(at_, bytes.data(), bytes.size());
        at_ += bytes.size();
    }
    void count(size_t count) {
        if (count > kFrameMax) tooLong_ = true;
        u16(static_cast<int>(count));
    }
    bool tooLong() const { return tooLong_; }

    static constexpr size_t kSpare = 512;  // room for the numbers of any record
    void room(size_t bytes = 0) {
        if (static_cast<size_t>(end_ - at_) < bytes + kSpare) grow(bytes + kSpare);
    }

 private:
    // Stores of this type can't change our pointers, so that the compiler keeps them in registers.
    template <class U>
    struct [[gnu::packed]] Unaligned {
        U value;
    };
    template <class U>
    void number(U value) {
        static_assert(std::endian::native == std::endian::little);
        reinterpret_cast<Unaligned<U>*>(at_)->value = value;
        at_ += sizeof(U);
    }
    size_t size() const { return static_cast<size_t>(at_ - buffer_.get()); }
    void grow(size_t bytes);

    std::unique_ptr<char[]> buffer_;
    char *at_ = nullptr, *end_ = nullptr;
    size_t frame_ = 0;  // where the frame in work begins
    bool tooLong_ = false;
};
