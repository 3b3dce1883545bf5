#pragma once
#include <string>

#include "engine/gfx/picture.h"
#include "engine/platform/process.h"

namespace engine {

// Draws the first page of a PDF into a box, in a process of its own: the document comes from other people.
//
//     PdfPage page(bytes, 400, 400);
//     … each frame: if (page.IsDone()) use page.TakePicture();
class PdfPage {
public:
    PdfPage(std::string pdf, int greatestWidth, int greatestHeight);
    bool IsDone() const { return m_process.IsDone(); }
    // Once it is done. Empty, with a line in the log, when the document cannot be drawn.
    Picture TakePicture();

private:
    int m_greatestWidth, m_greatestHeight;
    Process m_process;
};

}  // namespace engine
