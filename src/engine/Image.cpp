#include "engine/Image.h"

#include <jpeglib.h>
#include <png.h>

#include <csetjmp>

namespace {

// Larger ones are broken files, or no machine could draw them.
constexpr unsigned kLargestSide = 16384;

Image failed(std::string why) {
    Image image;
    image.error = std::move(why);
    return image;
}

Image decodePng(const std::string& bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return failed(png.message);
    Image image;
    if (png.width > kLargestSide || png.height > kLargestSide) {
        png_image_free(&png);
        return failed("too large");
    }
    png.format = PNG_FORMAT_RGBA;
    image.pixels.resize(size_t(png.width) * png.height);
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return failed(png.message);
    image.w = int(png.width);
    image.h = int(png.height);
    return image;
}

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf leave;
    char message[JMSG_LENGTH_MAX];
};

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
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    image.w = int(jpeg.output_width);
    image.h = int(jpeg.output_height);
    image.pixels.resize(size_t(image.w) * image.h);
    while (jpeg.output_scanline < jpeg.output_height) {
        auto* row = reinterpret_cast<JSAMPROW>(image.pixels.data() + size_t(jpeg.output_scanline) * image.w);
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return true;
}

}  // namespace

Image Image::decode(const std::string& bytes) {
    if (bytes.empty()) return failed("no such file, or empty");
    if (bytes.starts_with("\x89PNG")) return decodePng(bytes);
    if (!bytes.starts_with("\xff\xd8")) return failed("neither png nor jpg");
    Image image;
    JpegErrors errors{};
    return readJpeg(bytes, image, errors) ? image : failed(errors.message);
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
