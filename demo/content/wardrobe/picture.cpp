#include "demo/content/wardrobe/picture.h"

#include <algorithm>
#include <stdexcept>

#include <png.h>

namespace ostrel::wardrobe {

Colour Mix(Colour a, Colour b, float t) {
    auto part = [t](int x, int y) { return uint8_t(std::lround(x + (y - x) * t)); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b)};
}

void Blend(uint8_t* pixel, Colour colour, int opacity) {
    if (opacity == 0) return;
    const uint8_t parts[3] = {colour.r, colour.g, colour.b};
    int below = pixel[3] * (255 - opacity), all = opacity * 255 + below;  // weights in 255 × 255
    for (int i = 0; i < 3; ++i) pixel[i] = uint8_t((parts[i] * opacity * 255 + pixel[i] * below + all / 2) / all);
    pixel[3] = uint8_t((all + 127) / 255);
}

void Lay(Picture& ground, const Picture& top, int left, int above) {
    for (int y = std::max(0, -above); y < std::min(top.size, ground.size - above); ++y)
        for (int x = std::max(0, -left); x < std::min(top.size, ground.size - left); ++x) {
            const uint8_t* p = top.At(x, y);
            Blend(ground.At(x + left, y + above), {p[0], p[1], p[2]}, p[3]);
        }
}

std::string ToPng(const Picture& picture) {
    std::string bytes;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    std::vector<png_const_bytep> rows;
    for (int y = 0; y < picture.size; ++y) rows.push_back(picture.At(0, y));
    if (!info || setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        throw std::runtime_error("libpng cannot pack a picture");
    }
    auto append = [](png_structp png, png_bytep data, size_t length) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(data), length);
    };
    png_set_write_fn(png, &bytes, append, [](png_structp) {});
    png_set_IHDR(png, info, png_uint_32(picture.size), png_uint_32(picture.size), 8, PNG_COLOR_TYPE_RGB_ALPHA,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 6);
    png_set_filter(png, 0, PNG_FILTER_SUB | PNG_FILTER_UP | PNG_FILTER_PAETH);
    png_write_info(png, info);
    png_write_image(png, const_cast<png_bytepp>(rows.data()));
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return bytes;
}

}  // namespace ostrel::wardrobe
