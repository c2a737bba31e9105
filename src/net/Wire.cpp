#include "net/Wire.h"

#include <algorithm>
#include <cmath>

#include "foundation/BigNum.h"

double WireReader::f64() {
    // Within these ends it can be added to others and then cast to a whole number. No sound value is near
    // them.
    constexpr double kMost = 1e18;
    const auto value = std::bit_cast<double>(number<uint64_t>());
    return std::isnan(value) ? 0 : std::clamp(value, -kMost, kMost);
}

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
    std::memmove(buffer_.get(), buffer_.get() + count, size() - count);
    at_ -= count;
}

void WireWriter::beginRecord() {
    room();
    frame_ = size();
    tooLong_ = false;
}

void WireWriter::beginFrame(int id) {
    beginRecord();
    u16(0);
    u16(id);
}

bool WireWriter::endFrame() {
    const size_t length = size() - frame_;
    char* frame = buffer_.get() + frame_;
    if (tooLong_ || length > kFrameMax) {
        at_ = frame;
        return false;
    }
    frame[0] = static_cast<char>(length >> 8);
    frame[1] = static_cast<char>(length);
    return true;
}

void WireWriter::grow(size_t bytes) {
    const size_t size = this->size(),
                 capacity = std::max(2 * static_cast<size_t>(end_ - buffer_.get()), size + bytes);
    auto larger = std::make_unique_for_overwrite<char[]>(capacity);
    if (size) std::memcpy(larger.get(), buffer_.get(), size);
    buffer_ = std::move(larger);
    at_ = buffer_.get() + size;
    end_ = buffer_.get() + capacity;
}
