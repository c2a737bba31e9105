#include "net/Wire.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "foundation/BigNum.h"

double WireReader::f64() { return std::bit_cast<double>(number<uint64_t>()); }

void WireReader::text(std::string& value) {
    const size_t size = number<uint16_t>();
    if (left() < size) return fail();
    value.assign(at_, size);
    at_ += size;
}

void WireReader::big(BigNum& value) {
    const size_t size = number<uint16_t>();
    if (left() < size) return fail();
    value = BigNum(std::string_view(at_, size));
    at_ += size;
}

size_t WireReader::count(size_t leastElementSize) {
    const size_t count = number<uint16_t>();
    if (count * leastElementSize <= left()) return count;
    fail();
    return 0;
}

void WireWriter::drop(size_t count) {
    size_ -= count;
    std::memmove(buffer_.data(), buffer_.data() + count, size_);
}

void WireWriter::beginFrame(int id) {
    room(kSpare);
    frame_ = size_;
    tooLong_ = false;
    u16(0);
    u16(id);
}

bool WireWriter::endFrame() {
    const size_t length = size_ - frame_;
    if (tooLong_ || length > kFrameMax) {
        size_ = frame_;
        return false;
    }
    buffer_[frame_] = static_cast<char>(length >> 8);
    buffer_[frame_ + 1] = static_cast<char>(length);
    return true;
}

void WireWriter::f64(double value) { number(std::bit_cast<uint64_t>(value)); }

void WireWriter::text(std::string_view value) {
    count(value.size());
    raw(tooLong_ ? std::string_view() : value);
}

void WireWriter::raw(std::string_view bytes) {
    room(bytes.size() + kSpare);
    std::copy(bytes.begin(), bytes.end(), buffer_.begin() + static_cast<std::ptrdiff_t>(size_));
    size_ += bytes.size();
}

void WireWriter::count(size_t count) {
    if (count > kFrameMax || size_ - frame_ > kFrameMax) tooLong_ = true;
    u16(static_cast<int>(count));
}

void WireWriter::grow(size_t bytes) { buffer_.resize(std::max(buffer_.size() * 2, size_ + bytes)); }
