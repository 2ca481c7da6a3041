/*
 * Converts pictures between PNG or JPEG bytes and RGBA pixels in memory, and samples, writes and
 * rescales those pixels. Decode picks the library by the first bytes of the data. The files store
 * the top row first but Image the bottom row, so both decoders and both encoders flip the rows.
 * libpng reports failure by its return value, while libjpeg jumps back into ReadJpeg, which
 * returns false so that Decode can throw the stored message as a DataError.
 */
#include "engine/render/Image.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <memory>

#include <jerror.h>
#include <jpeglib.h>

#include "engine/data/DataError.h"

namespace engine {

namespace {

// The limit also keeps the int products for buffer sizes in range: 8192 * 8192 * 4 is 268435456
// bytes.
constexpr unsigned LONGEST_SIDE = 8192;  // a file of a few bytes can claim a size that fills the memory

void CheckSize(unsigned p_width, unsigned p_height) {
    if (p_width == 0 || p_height == 0) throw DataError("the picture is empty");
    if (p_width > LONGEST_SIDE || p_height > LONGEST_SIDE) throw DataError("the picture is too large");
}

Image DecodePng(std::string_view p_bytes) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    // Releases libpng's read state on every way out, including the throws below.
    const std::unique_ptr<png_image, decltype(&png_image_free)> cleanUp(&image, &png_image_free);
    if (!png_image_begin_read_from_memory(&image, p_bytes.data(), p_bytes.size())) throw DataError(image.message);
    // The header has been read but no pixels yet, so an oversized claim is refused before the
    // buffer is allocated.
    CheckSize(image.width, image.height);
    image.format = PNG_FORMAT_RGBA;
    Image picture(static_cast<int>(image.width), static_cast<int>(image.height));
    // A negative stride makes libpng write the rows from the bottom up: a width of 100 gives -400
    // bytes per row.
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), -picture.width * 4, nullptr)) throw DataError(image.message);
    return picture;
}

// libjpeg ends the program on an error unless the handler leaves with longjmp.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf exit;
    char message[JMSG_LENGTH_MAX] = "";

    JpegErrors() {
        // Fills in the whole default handler first, so the two callbacks below must be replaced
        // after it.
        jpeg_std_error(this);
        error_exit = [](j_common_ptr p_info) {
            auto* errors = static_cast<JpegErrors*>(p_info->err);
            // The text has to be copied now, because it is formatted from the state of the
            // decoder, which is destroyed after the jump.
            errors->format_message(p_info, errors->message);
            std::longjmp(errors->exit, 1);
        };
        emit_message = [](j_common_ptr p_info, int) {  // cameras write many files that cause warnings; only missing data is an error
            if (p_info->err->msg_code == JWRN_JPEG_EOF) p_info->err->error_exit(p_info);
        };
    }
};

// No local here may have a destructor, since longjmp would skip it.
bool ReadJpeg(std::string_view p_bytes, Image& p_picture, JpegErrors& p_errors) {
    jpeg_decompress_struct info;
    info.err = &p_errors;
    jpeg_create_decompress(&info);
    // Returns 0 at first. An error in a later libjpeg call comes back here with 1, and the decoder
    // is released.
    if (setjmp(p_errors.exit)) {
        jpeg_destroy_decompress(&info);
        return false;
    }
    jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(p_bytes.data()), p_bytes.size());
    jpeg_read_header(&info, TRUE);
    // CheckSize would throw past jpeg_destroy_decompress, so the limit is tested by hand and
    // reported like libjpeg's own errors.
    if (info.image_width > LONGEST_SIDE || info.image_height > LONGEST_SIDE) {
        std::strcpy(p_errors.message, "the picture is too large");
        jpeg_destroy_decompress(&info);
        return false;
    }
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    p_picture.width = static_cast<int>(info.output_width);
    p_picture.height = static_cast<int>(info.output_height);
    p_picture.pixels.resize(static_cast<std::size_t>(p_picture.width * p_picture.height * 4));
    while (info.output_scanline < info.output_height) {
        // Scanlines arrive from the top: with a height of 3, scanline 0 goes to row 2 and scanline
        // 2 to row 0.
        unsigned char* row = &p_picture.pixels[(info.output_height - 1 - info.output_scanline) * info.output_width * 4];
        jpeg_read_scanlines(&info, &row, 1);
    }
    jpeg_finish_decompress(&info);
    jpeg_destroy_decompress(&info);
    return true;
}

}  // namespace

Color Image::At(int p_x, int p_y) const {
    // Without pixels the upper bounds below would be -1, which std::clamp does not allow.
    if (pixels.empty()) return {0, 0, 0, 0};
    const int x = std::clamp(p_x, 0, width - 1), y = std::clamp(p_y, 0, height - 1);
    const std::uint8_t* pixel = &pixels[static_cast<std::size_t>((y * width + x) * 4)];
    return {pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f, pixel[3] / 255.f};
}

// Channels are clamped to 0..1, but coordinates are not clamped as in At: the caller must keep
// them inside the image.
void Image::Set(int p_x, int p_y, const Color& p_color) {
    const float channels[] = {p_color.r, p_color.g, p_color.b, p_color.a};
    for (std::size_t i = 0; i < 4; ++i)
        pixels[static_cast<std::size_t>((p_y * width + p_x) * 4) + i] = static_cast<std::uint8_t>(Round(std::clamp(channels[i], 0.f, 1.f) * 255));
}

// Scales the image: each new pixel is the mean of the pixels that it covers, or is interpolated between neighbours.
Image Image::Resized(int p_width, int p_height) const {
    Image result(p_width, p_height);
    const float across = static_cast<float>(width) / static_cast<float>(p_width), along = static_cast<float>(height) / static_cast<float>(p_height);
    // Samples per new pixel on each axis. Shrinking 4 pixels to 2 takes 2 samples; enlarging still
    // takes 1.
    const int columns = std::max(1, static_cast<int>(across)), rows = std::max(1, static_cast<int>(along));
    for (int y = 0; y < p_height; ++y)
        for (int x = 0; x < p_width; ++x) {
            Color sum{0, 0, 0, 0};
            for (int row = 0; row < rows; ++row)
                for (int column = 0; column < columns; ++column) {
                    // Samples sit at the centres of equal parts of the new pixel, and the -0.5
                    // turns a position into an index of pixel centres. From 4 pixels to 2, x = 0
                    // samples 0 and 1; from 2 to 4 it samples -0.25.
                    const float fromX = (static_cast<float>(x) + (static_cast<float>(column) + 0.5f) / static_cast<float>(columns)) * across - 0.5f;
                    const float fromY = (static_cast<float>(y) + (static_cast<float>(row) + 0.5f) / static_cast<float>(rows)) * along - 0.5f;
                    // floor rather than a plain cast, which would turn -0.25 into 0 instead of -1.
                    // At clamps neighbours beyond the edge.
                    const int left = static_cast<int>(std::floor(fromX)), low = static_cast<int>(std::floor(fromY));
                    const float partX = fromX - std::floor(fromX), partY = fromY - std::floor(fromY);
                    const Color mean =
                        Lerp(Lerp(At(left, low), At(left + 1, low), partX), Lerp(At(left, low + 1), At(left + 1, low + 1), partX), partY);
                    sum = {sum.r + mean.r, sum.g + mean.g, sum.b + mean.b, sum.a + mean.a};
                }
            const float count = static_cast<float>(rows * columns);
            result.Set(x, y, {sum.r / count, sum.g / count, sum.b / count, sum.a / count});
        }
    return result;
}

Image Image::Decode(std::string_view p_bytes) {
    if (p_bytes.starts_with("\x89PNG")) return DecodePng(p_bytes);
    if (!p_bytes.starts_with("\xFF\xD8")) throw DataError("this is neither a PNG nor a JPEG picture");
    Image picture;
    // Lives here and not in ReadJpeg, so that the jump stays within the lifetime of the handler
    // and its message.
    JpegErrors errors;
    if (!ReadJpeg(p_bytes, picture, errors)) throw DataError(errors.message);
    return picture;
}

std::string Image::EncodePng() const {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<unsigned>(width);
    image.height = static_cast<unsigned>(height);
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = 0;
    std::string bytes;
    // With a null buffer libpng only reports the size needed. If that fails, bytes stays empty and
    // the next line throws.
    if (png_image_write_to_memory(&image, nullptr, &size, 0, pixels.data(), -width * 4, nullptr)) bytes.resize(size);
    if (bytes.empty() || !png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), -width * 4, nullptr))
        throw DataError(image.message);
    // The second call has set size to the bytes really written.
    bytes.resize(size);
    return bytes;
}

std::string Image::EncodeJpeg(int p_quality) const {
    // The standard error handler used here ends the program on an error such as an empty image, so
    // bad sizes must throw first. A negative side becomes a huge unsigned number and counts as too
    // large.
    CheckSize(static_cast<unsigned>(width), static_cast<unsigned>(height));
    jpeg_compress_struct info;
    jpeg_error_mgr errors;
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = static_cast<unsigned>(width);
    info.image_height = static_cast<unsigned>(height);
    info.input_components = 4;
    // Must be set before jpeg_set_defaults, which derives the file's color space from it. JPEG has
    // no alpha, so that channel is lost.
    info.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&info);
    jpeg_set_quality(&info, p_quality, TRUE);
    jpeg_start_compress(&info, TRUE);
    while (info.next_scanline < info.image_height) {
        auto* row = const_cast<unsigned char*>(&pixels[(info.image_height - 1 - info.next_scanline) * info.image_width * 4]);
        jpeg_write_scanlines(&info, &row, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    std::string result(reinterpret_cast<char*>(bytes), size);
    // jpeg_mem_dest allocated this buffer with malloc and leaves it to the caller, hence free
    // after the copy.
    std::free(bytes);
    return result;
}

}  // namespace engine
