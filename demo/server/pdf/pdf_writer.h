#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gfx/picture.h"

namespace ostrel::server {

/// Writes small PDF documents: pages with text in two standard fonts, filled shapes and pictures. Units are points, the
/// origin is the lower left corner.
class PdfWriter {
public:
    struct Image {
        int number = 0;  // 0: none
        int width = 0, height = 0;
    };

    PdfWriter();

    /// Transparent parts become white.
    Image AddImage(const engine::Picture& picture);
    /// `content` is made of the operators below.
    void AddPage(int width, int height, const std::string& content);
    std::string Finish();

    static std::string Fill(uint32_t colour);  // for the shapes and texts that follow
    static std::string Rectangle(float x, float y, float width, float height);
    static std::string Text(float x, float y, float size, std::string_view text, bool bold = false);
    /// As large as fits into the box, in its middle.
    static std::string Place(const Image& image, float x, float y, float width, float height);

    static float TextWidth(std::string_view text, float size);
    /// Cut at blanks into lines of at most this width.
    static std::vector<std::string> Wrap(std::string_view text, float size, float width);

private:
    int AddObject(const std::string& text);

    std::vector<std::string> m_objects;
    std::vector<int> m_pages;
    std::vector<int> m_images;
};

}  // namespace ostrel::server
