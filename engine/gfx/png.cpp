#include "engine/gfx/png.h"

#include <png.h>

#include <csetjmp>

namespace engine::png {
namespace {

// libpng reports errors with a long jump: nothing with a destructor may be made between setjmp and the end of use.
struct Source {
    std::string_view bytes;
    size_t at = 0;
};

struct Failure {
    std::string* text;
};

void OnError(png_structp png, png_const_charp message) {
    if (auto* failure = static_cast<Failure*>(png_get_error_ptr(png))) *failure->text = message;
    longjmp(png_jmpbuf(png), 1);
}

void OnWarning(png_structp, png_const_charp) {}

void ReadBytes(png_structp png, png_bytep out, size_t count) {
    auto* source = static_cast<Source*>(png_get_io_ptr(png));
    if (source->bytes.size() - source->at < count) png_error(png, "it ends early");
    std::memcpy(out, source->bytes.data() + source->at, count);
    source->at += count;
}

struct Reader {
    Source source;
    Failure failure;
    png_structp png = nullptr;
    png_infop info = nullptr;

    Reader(std::string_view bytes, std::string& error) : source{bytes}, failure{&error} {
        png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &failure, OnError, OnWarning);
        if (!png) return;
        info = png_create_info_struct(png);
        png_set_read_fn(png, &source, ReadBytes);
        png_set_user_limits(png, 1'000'000, 1'000'000);
        // Text and profiles are not used; packed ones may be huge.
        png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, nullptr, 0);
        png_set_chunk_malloc_max(png, 8'000'000);
    }
    ~Reader() { png_destroy_read_struct(&png, &info, nullptr); }
    explicit operator bool() const { return png && info; }
};

bool ReadHead(Reader& reader) {
    if (setjmp(png_jmpbuf(reader.png))) return false;
    png_read_info(reader.png, reader.info);
    return true;
}

// Everything becomes four channels of 8 bits.
bool ReadRows(Reader& reader, png_bytep* rows) {
    if (setjmp(png_jmpbuf(reader.png))) return false;
    png_structp png = reader.png;
    png_set_expand(png);
    png_set_scale_16(png);
    png_set_gray_to_rgb(png);
    png_set_filler(png, 255, PNG_FILLER_AFTER);
    png_set_interlace_handling(png);
    png_read_update_info(png, reader.info);
    png_read_image(png, rows);
    return true;
}

void Append(png_structp png, png_bytep bytes, size_t count) {
    static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<const char*>(bytes), count);
}

bool WriteRows(png_structp png, png_infop info, int width, int height, bool hasAlpha, png_bytep* rows) {
    if (setjmp(png_jmpbuf(png))) return false;
    png_set_IHDR(png, info, width, height, 8, hasAlpha ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    // Fixed settings, no time and no text: the same pixels must give the same bytes.
    png_set_compression_level(png, 4);
    png_set_compression_strategy(png, 1);
    png_set_filter(png, 0, PNG_FILTER_SUB | PNG_FILTER_UP);
    png_write_info(png, info);
    if (!hasAlpha) png_set_filler(png, 0, PNG_FILLER_AFTER);
    png_write_image(png, rows);
    png_write_end(png, info);
    return true;
}

}  // namespace

std::optional<PictureInfo> ReadInfo(std::string_view bytes) {
    std::string error;
    Reader reader(bytes, error);
    if (!reader || !ReadHead(reader)) return std::nullopt;
    const int type = png_get_color_type(reader.png, reader.info);
    PictureInfo info{PictureFormat::Png, static_cast<int>(png_get_image_width(reader.png, reader.info)),
                     static_cast<int>(png_get_image_height(reader.png, reader.info)),
                     type & PNG_COLOR_MASK_COLOR ? ColourSpace::Rgb : ColourSpace::Grey};
    info.hasAlpha = type & PNG_COLOR_MASK_ALPHA || png_get_valid(reader.png, reader.info, PNG_INFO_tRNS);
    return info;
}

std::optional<Picture> Decode(std::string_view bytes, std::string& error) {
    Reader reader(bytes, error);
    if (!reader || !ReadHead(reader)) return std::nullopt;
    constexpr size_t kMostPacked = 1032;  // bytes that one byte can stand for
    const size_t unpacked = png_get_rowbytes(reader.png, reader.info) * png_get_image_height(reader.png, reader.info);
    if (unpacked / kMostPacked > bytes.size()) {
        error = "it ends early";  // found out before memory is taken for it
        return std::nullopt;
    }
    Picture picture(static_cast<int>(png_get_image_width(reader.png, reader.info)),
                    static_cast<int>(png_get_image_height(reader.png, reader.info)));
    std::vector<png_bytep> rows(picture.Height());
    for (int y = 0; y < picture.Height(); ++y)
        rows[picture.Height() - 1 - y] = reinterpret_cast<png_bytep>(picture.Row(y));
    if (!ReadRows(reader, rows.data())) return std::nullopt;
    return picture;
}

std::string Encode(const Picture& picture) {
    std::string bytes, error;
    Failure failure{&error};
    std::vector<png_bytep> rows(picture.Height());
    for (int y = 0; y < picture.Height(); ++y)
        rows[picture.Height() - 1 - y] = reinterpret_cast<png_bytep>(const_cast<Pixel*>(picture.Row(y)));
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, &failure, OnError, OnWarning);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    if (info) {
        png_set_write_fn(png, &bytes, Append, nullptr);
        if (!WriteRows(png, info, picture.Width(), picture.Height(), !picture.IsOpaque(), rows.data())) bytes.clear();
    }
    png_destroy_write_struct(&png, &info);
    return bytes;
}

}  // namespace engine::png
