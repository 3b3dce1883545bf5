#include "engine/platform/pdf_page.h"

#include "engine/core/log.h"
#include "engine/gfx/codecs.h"

namespace engine {
namespace {

constexpr ProcessLimits limits{.seconds = 20, .memoryBytes = 1ull << 30, .outputBytes = 64u << 20};

}  // namespace

PdfPage::PdfPage(std::string pdf, int greatestWidth, int greatestHeight)
    : m_greatestWidth(std::max(greatestWidth, 1)),
      m_greatestHeight(std::max(greatestHeight, 1)),
      m_process({"pdftocairo", "-png", "-singlefile", "-f", "1", "-l", "1", "-scale-to",
                 std::to_string(std::max(m_greatestWidth, m_greatestHeight)), "-", "-"},
                limits) {
    m_process.Write(std::move(pdf));
    m_process.CloseInput();
}

Picture PdfPage::TakePicture() {
    const ProcessResult& result = m_process.Result();
    auto picture = result ? DecodePicture(result.output) : std::nullopt;
    if (!picture) {
        LogError("The PDF page cannot be drawn: " + result.problem);
        return {};
    }
    if (picture->Width() <= m_greatestWidth && picture->Height() <= m_greatestHeight) return std::move(*picture);
    int width = picture->Width(), height = picture->Height();
    FitInto(width, height, m_greatestWidth, m_greatestHeight);
    return Resized(*picture, width, height);
}

}  // namespace engine
