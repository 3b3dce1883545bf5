#include "engine/platform/pdf_page.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/log.h"

namespace engine {
namespace {

// One page of 200 × 100 points: left half red, upper right quarter blue.
std::string Document() {
    const char* drawing = "1 0 0 rg 0 0 100 100 re f 0 0 1 rg 100 50 100 50 re f";
    return std::string("%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n") +
           "2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n" +
           "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]/Contents 4 0 R>>endobj\n" + "4 0 obj<</Length " +
           std::to_string(strlen(drawing)) + ">>stream\n" + drawing + "\nendstream endobj\ntrailer<</Root 1 0 R>>\n";
}

Picture Draw(const std::string& bytes, int width, int height) {
    PdfPage page(bytes, width, height);
    while (!page.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    return page.TakePicture();
}

TEST(PdfPage, DrawsTheFirstPageIntoABox) {
    Picture picture = Draw(Document(), 400, 400);
    ASSERT_EQ(picture.Width(), 400);
    ASSERT_EQ(picture.Height(), 200);
    EXPECT_EQ(picture.At(100, 50), (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(picture.At(300, 150), (Pixel{0, 0, 255, 255}));
    EXPECT_EQ(picture.At(300, 50), (Pixel{255, 255, 255, 255}));
    Picture small = Draw(Document(), 400, 50);
    EXPECT_EQ(small.Width(), 100);
    EXPECT_EQ(small.Height(), 50);
}

TEST(PdfPage, ReportsWhatIsNoDocument) {
    LogBook::Shared().Clear();
    EXPECT_TRUE(Draw("no PDF at all", 400, 400).IsEmpty());
    EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Error, "The PDF page cannot be drawn"));
}

}  // namespace
}  // namespace engine
