/*
 * Turns PNG and JPEG data into rows of 8-bit RGBA, and writes such rows as PNG. `load` reads a
 * file and passes its bytes to `decode`, which picks the decoder by the first bytes and not by the
 * file's name. A PNG is tried the short way first and goes to libpng if that gives nothing; a JPEG
 * goes through libjpeg, whose errors leave by a long jump. Data that can't be decoded ends as an
 * empty bitmap.
 */
#include <cstdio>  // jpeglib.h needs it
//
#include <jpeglib.h>
//
#include <jerror.h>
#include <libdeflate.h>
#include <png.h>

#include <csetjmp>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

// Limits the pixels of one picture to 8192 * 8192 * 4 bytes, 256 MiB.
constexpr unsigned kMaxSide = 8192;

// Takes at most four bytes and makes do with fewer, so the caller has to check that they are
// there.
std::size_t bigEndian(std::string_view bytes) {
    std::size_t number = 0;
    for (const unsigned char byte : bytes.substr(0, 4)) number = number << 8 | byte;
    return number;
}

/// The short way for the package's pictures, whose rows are a `Bitmap`'s as soon as they are unpacked: 8-bit RGBA
/// without filters. It takes a fifth of libpng's time. Empty for any other PNG, and for a broken one.
Bitmap decodePlainPng(std::string_view file) {
    std::string_view header;
    std::string packed;
    for (file.remove_prefix(8);;) {  // chunks of length, kind, content and check sum
        const std::size_t length = bigEndian(file);
        // A chunk has 12 bytes besides its content. The size is tested first, as the subtraction
        // would wrap around with less than that left.
        if (file.size() < 12 || length > file.size() - 12) return {};
        const std::string_view kind = file.substr(4, 4), content = file.substr(8, length);
        // The sum covers kind and content, which lie side by side, hence one run of 4 + length
        // bytes.
        if (libdeflate_crc32(0, kind.data(), 4 + length) != bigEndian(file.substr(8 + length))) return {};
        if (kind == "IEND") break;
        if (kind == "IHDR") {
            header = content;
        } else if (kind == "IDAT") {
            packed += content;
        } else {
            // Another kind of chunk may change what the pixels mean, so libpng gets the file.
            return {};
        }
        file.remove_prefix(12 + length);
    }
    // The literal's length is given because it holds zeros, at the first of which it would
    // otherwise end.
    if (header.size() != 13 || header.substr(8) != std::string_view("\x08\x06\0\0\0", 5)) return {};
    const std::size_t width = bigEndian(header), height = bigEndian(header.substr(4)), row = width * 4;
    if (width == 0 || height == 0 || width > kMaxSide || height > kMaxSide) return {};

    std::vector<std::uint8_t> rows((1 + row) * height);  // each behind the number of its filter
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // Without a place for the real length, libdeflate reports success only if the output fills
    // `rows` exactly, so too little data fails as well.
    if (!unpacker || libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), rows.data(), rows.size(),
                                                nullptr) != LIBDEFLATE_SUCCESS) {
        return {};
    }
    for (std::size_t y = 0; y < height; ++y) {
        if (rows[y * (1 + row)] != PNG_FILTER_VALUE_NONE) return {};
        // Closes the gaps in place. With rows of 8 bytes, row 1 moves from 10 to 8: source and
        // target overlap, hence memmove, and going downwards no row is overwritten before it has
        // moved.
        std::memmove(&rows[y * row], &rows[y * (1 + row) + 1], row);
    }
    rows.resize(row * height);
    return {static_cast<int>(width), static_cast<int>(height), std::move(rows)};
}

Bitmap decodePng(const void* data, std::size_t size) {
    if (Bitmap plain = decodePlainPng({static_cast<const char*>(data), size}); !plain.empty()) return plain;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    Bitmap bitmap;
    if (!png_image_begin_read_from_memory(&image, data, size)) return bitmap;
    // Set before the size is worked out, since PNG_IMAGE_SIZE counts the bytes of this format.
    image.format = PNG_FORMAT_RGBA;
    if (image.width <= kMaxSide && image.height <= kMaxSide) {
        bitmap.rgba.resize(PNG_IMAGE_SIZE(image));
        if (png_image_finish_read(&image, nullptr, bitmap.rgba.data(), 0, nullptr)) {
            bitmap.width = static_cast<int>(image.width);
            bitmap.height = static_cast<int>(image.height);
            return bitmap;
        }
    }
    // Needed when a side is too long and the read was never finished; after a failed read nothing
    // is left to free.
    png_image_free(&image);
    return {};
}

struct JpegErrors {
    // Has to stay the first member: libjpeg gives back a pointer to it, which `leaveJpeg` casts to
    // the whole struct.
    jpeg_error_mgr manager;
    std::jmp_buf out;
};

[[noreturn]] void leaveJpeg(j_common_ptr info) { std::longjmp(reinterpret_cast<JpegErrors*>(info->err)->out, 1); }

// Levels below 0 are warnings. libjpeg would fill up a picture whose data ends early and carry on;
// these two codes make that a failure. Other messages pass without a word.
void judgeJpegWarning(j_common_ptr info, int level) {
    if (level < 0 && (info->err->msg_code == JWRN_JPEG_EOF || info->err->msg_code == JWRN_HIT_MARKER)) leaveJpeg(info);
}

// Everything with a destructor lives in the caller: errors jump.
bool readJpeg(const void* data, std::size_t size, Bitmap& bitmap) {
    jpeg_decompress_struct info{};
    JpegErrors errors;
    info.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = leaveJpeg;
    errors.manager.emit_message = judgeJpegWarning;
    // Gives 0 at first, and 1 when `leaveJpeg` jumps back here. `info` starts zeroed, so it can be
    // destroyed even if creating it failed.
    if (setjmp(errors.out)) {
        jpeg_destroy_decompress(&info);
        return false;
    }
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, static_cast<const unsigned char*>(data), size);
    jpeg_read_header(&info, TRUE);
    if (info.image_width > kMaxSide || info.image_height > kMaxSide) leaveJpeg(reinterpret_cast<j_common_ptr>(&info));
    // Between header and start: reading the header sets the default, and starting fixes the
    // output. This libjpeg-turbo format has four bytes a pixel, the last one opaque alpha.
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    bitmap.width = static_cast<int>(info.output_width);
    bitmap.height = static_cast<int>(info.output_height);
    bitmap.rgba.resize(std::size_t{info.output_width} * info.output_height * 4);
    while (info.output_scanline < info.output_height) {
        JSAMPROW row = bitmap.rgba.data() + std::size_t{info.output_scanline} * info.output_width * 4;
        jpeg_read_scanlines(&info, &row, 1);
    }
    jpeg_finish_decompress(&info);
    jpeg_destroy_decompress(&info);
    return true;
}

}  // namespace

Bitmap Bitmap::decode(const void* data, std::size_t size) {
    if (size > 8 && std::memcmp(data, "\x89PNG\r\n\x1A\n", 8) == 0) return decodePng(data, size);
    Bitmap bitmap;
    if (size > 3 && std::memcmp(data, "\xFF\xD8\xFF", 3) == 0 && readJpeg(data, size, bitmap)) return bitmap;
    // Not `bitmap`, which may be partly filled after a failed JPEG.
    return {};
}

Bitmap Bitmap::load(std::string_view file) {
    std::vector<std::uint8_t> data;
    // Pictures are read by their full path: that is the name the read hook sees.
    const Files& files = Files::instance();
    const std::string path = files.fullPath(file);
    if (file.empty() || !files.exists(path) || !files.read(path, data)) return {};
    Bitmap bitmap = decode(data.data(), data.size());
    // Files that are missing or can't be read have returned silently above; this is for contents
    // that can't be decoded.
    if (bitmap.empty()) log("%.*s: not a whole PNG or JPEG picture", static_cast<int>(file.size()), file.data());
    return bitmap;
}

bool Bitmap::save(const std::string& path) const {
    if (empty()) return false;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<unsigned>(width);
    image.height = static_cast<unsigned>(height);
    image.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&image, path.c_str(), 0, rgba.data(), 0, nullptr);
}

}  // namespace engine
