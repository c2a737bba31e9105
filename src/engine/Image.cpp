#include "engine/Image.h"

#include <jpeglib.h>
#include <libdeflate.h>
#include <png.h>
#include <zlib.h>

#include <csetjmp>
#include <cstring>
#include <memory>

namespace {

// Larger ones are broken files, or no machine could draw them.
constexpr unsigned kLargestSide = 16384;
constexpr const char* kTooLarge = "too large";

Image failed(std::string why) {
    Image image;
    image.error = std::move(why);
    return image;
}

/// Two pixels a unit are a density without a measure, which others write only where pixels aren't square.
int sharpnessOf(const std::string& bytes) {
    using namespace std::literals;
    const auto says = [&](size_t at, std::string_view what) {
        return bytes.compare(at, what.size(), what) == 0;
    };
    return bytes.size() >= Image::kHeader &&
                   (says(37, "pHYs\0\0\0\2\0\0\0\2\0"sv) || (says(6, "JFIF"sv) && says(13, "\0\0\2\0\2"sv)))
               ? 2
               : 1;
}

/// Why not, or nothing.
std::string beginPng(png_image& png, const std::string& bytes) {
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return png.message;
    if (png.width <= kLargestSide && png.height <= kLargestSide) return {};
    png_image_free(&png);
    return kTooLarge;
}

uint32_t numberAt(const std::string& bytes, size_t at) {
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data()) + at;
    return uint32_t(data[0]) << 24 | data[1] << 16 | data[2] << 8 | data[3];
}

/// Our own pictures are plain: 8 bits a colour, no filters, a single chunk. That can be read ten times
/// faster.
bool readPlainPng(const std::string& bytes, Image& image) {
    constexpr size_t kForm = 24, kData = 62;
    if (bytes.size() < kData || bytes.compare(kForm, 5, "\x08\x06\0\0\0", 5) != 0 ||
        bytes.compare(kData - 4, 4, "IDAT") != 0 || numberAt(bytes, kData - 8) > bytes.size() - kData)
        return false;
    const size_t row = size_t(image.w) * 4,
                 packed = (row + 1) * image.h;  // each row has its filter before it
    image.pixels.resize((packed + 3) / 4);
    auto* data = reinterpret_cast<uint8_t*>(image.pixels.data());
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> reader(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (libdeflate_zlib_decompress(reader.get(), &bytes[kData], numberAt(bytes, kData - 8), data, packed,
                                   nullptr) != LIBDEFLATE_SUCCESS)
        return false;
    for (size_t y = 0; y < size_t(image.h); ++y) {
        if (data[y * (row + 1)] != 0) return false;
        std::memmove(data + y * row, data + y * (row + 1) + 1, row);
    }
    image.pixels.resize(size_t(image.w) * image.h);
    return true;
}

Image decodePng(const std::string& bytes) {
    png_image png{};
    if (std::string why = beginPng(png, bytes); !why.empty()) return failed(std::move(why));
    Image image{.w = int(png.width), .h = int(png.height)};
    if (readPlainPng(bytes, image)) {
        png_image_free(&png);
        return image;
    }
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // libpng would take such files for linear light
    image.pixels.resize(size_t(png.width) * png.height);
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return failed(png.message);
    return image;
}

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf leave;
    char message[JMSG_LENGTH_MAX];
};

/// An ordered dither makes up for the lost bits, or sky and sea would show bands.
void writeIn16Bit(const uint8_t* rgba, unsigned w, unsigned y, char* to) {
    static constexpr uint8_t kThreshold[4][4] = {
        {8, 136, 40, 168}, {200, 72, 232, 104}, {56, 184, 24, 152}, {248, 120, 216, 88}};
    for (unsigned x = 0; x < w; ++x, rgba += 4, to += 2) {
        const auto level = [&](int part, unsigned most) {
            return (rgba[part] * most + kThreshold[y % 4][x % 4]) / 255;
        };
        const auto pixel = uint16_t(level(0, 31) << 11 | level(1, 63) << 5 | level(2, 31));
        std::memcpy(to, &pixel, 2);
    }
}

// No object with a destructor may live in the frame that longjmp leaves.
bool readJpeg(const std::string& bytes, Image& image, JpegErrors& errors) {
    jpeg_decompress_struct jpeg{};
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr info) {
        auto* self = static_cast<JpegErrors*>(info->err);
        self->format_message(info, self->message);
        std::longjmp(self->leave, 1);
    };
    errors.output_message = [](j_common_ptr) {};
    if (setjmp(errors.leave)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (jpeg.image_width > kLargestSide || jpeg.image_height > kLargestSide) {
        std::strcpy(errors.message, kTooLarge);
        std::longjmp(errors.leave, 1);
    }
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    image.w = int(jpeg.output_width);
    image.h = int(jpeg.output_height);
    const size_t rowBytes = size_t(image.w) * (image.is16Bit ? 2 : 4);
    image.pixels.resize((rowBytes * image.h + 3) / 4);
    const JSAMPARRAY row =
        jpeg.mem->alloc_sarray(reinterpret_cast<j_common_ptr>(&jpeg), JPOOL_IMAGE, jpeg.output_width * 4, 1);
    for (unsigned y = 0; y < jpeg.output_height; ++y) {
        char* to = reinterpret_cast<char*>(image.pixels.data()) + y * rowBytes;
        jpeg_read_scanlines(&jpeg, row, 1);
        if (image.is16Bit) writeIn16Bit(*row, jpeg.output_width, y, to);
        else std::memcpy(to, *row, rowBytes);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return true;
}

Image decodeAny(const std::string& bytes, bool jpegIn16Bit) {
    if (bytes.empty()) return failed("no such file, or empty");
    if (bytes.starts_with("\x89PNG")) return decodePng(bytes);
    if (!bytes.starts_with("\xff\xd8")) return failed("neither png nor jpg");
    Image image;
    image.is16Bit = jpegIn16Bit;
    JpegErrors errors{};
    if (!readJpeg(bytes, image, errors)) return failed(errors.message);
    return image;
}

/// Each four pixels become one.
void halve(Image& image) {
    const int w = image.w / 2, h = image.h / 2;
    uint32_t* to = image.pixels.data();
    for (int y = 0; y < h; ++y) {
        const uint32_t *upper = &image.pixels[size_t(y) * 2 * image.w], *lower = upper + image.w;
        for (int x = 0; x < w; ++x, upper += 2, lower += 2) {
            constexpr uint32_t kEverySecond = 0xff00ff;
            const auto mean = [&](int shift) {
                const auto part = [=](uint32_t pixel) { return pixel >> shift & kEverySecond; };
                return (part(upper[0]) + part(upper[1]) + part(lower[0]) + part(lower[1]) + 0x20002) >> 2 &
                       kEverySecond;
            };
            *to++ = mean(0) | mean(8) << 8;
        }
    }
    image.pixels.resize(size_t(w) * h);
    image.w = w;
    image.h = h;
    image.sharpness = 1;
}

}  // namespace

Image Image::decode(const std::string& bytes) { return decodeAny(bytes, false); }

bool Image::isWhole(const std::string& bytes) {
    // A jpg ends after its last scan; a thumbnail before that has an end of its own.
    if (bytes.starts_with("\xff\xd8")) return bytes.find("\xff\xd9", bytes.rfind("\xff\xda")) != bytes.npos;
    if (!bytes.starts_with("\x89PNG")) return false;
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    for (size_t at = 8, length; at + 12 <= bytes.size(); at += length + 12) {
        length = numberAt(bytes, at);
        const bool isNeeded = !(data[at + 4] & 0x20);
        if (length > bytes.size() - at - 12) return false;
        if (isNeeded && crc32(0, data + at + 4, length + 4) != numberAt(bytes, at + 8 + length)) return false;
        if (bytes.compare(at + 4, 4, "IEND") == 0) return true;
    }
    return false;
}

Image Image::headerOfPng(const std::string& header) {
    if (header.size() < kHeader || !header.starts_with("\x89PNG")) return {};
    const uint32_t w = numberAt(header, 16), h = numberAt(header, 20);
    if (std::max(w, h) > kLargestSide) return {};
    return {.w = int(w), .h = int(h), .sharpness = sharpnessOf(header)};
}

Image Image::decodeForDrawing(const std::string& bytes, int sharpest) {
    Image image = decodeAny(bytes, true);
    image.sharpness = sharpnessOf(bytes);
    if (image.is16Bit) return image;
    image.premultiply();
    if (image.sharpness > sharpest) halve(image);
    return image;
}

void Image::premultiply() {
    for (uint32_t& pixel : pixels) {
        const uint32_t alpha = pixel >> 24;
        const auto scaled = [=](uint32_t two) {  // colours at once, each rounded after a division by 255
            two = two * alpha + 0x800080;
            return (two + (two >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
        };
        pixel = scaled(pixel & 0xff00ff) | scaled(pixel >> 8 & 0xff) << 8 | alpha << 24;
    }
}

std::string Image::encode(int w, int h, const void* rgba) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = unsigned(w);
    png.height = unsigned(h);
    png.format = PNG_FORMAT_RGBA;
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(png), '\0');
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, rgba, 0, nullptr)) size = 0;
    bytes.resize(size);
    return bytes;
}
