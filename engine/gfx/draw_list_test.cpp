#include "engine/gfx/draw_list.h"

#include <gtest/gtest.h>

#include "engine/gfx/device.h"
#include "engine/gfx/draw_list_renderer.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/screen_picture.h"
#include "engine/gfx/text/text_layout.h"

namespace engine {
namespace {

constexpr Pixel kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kNone{};
constexpr Colour kRedInk{1, 0, 0, 1}, kBlueInk{0, 0, 1, 1};

class Drawing : public testing::Test {
protected:
    void SetUp() override { ASSERT_NE(m_device, nullptr); }
    Picture Draw(const DrawList& list, int width = 100, int height = 60, const DrawArea& area = {}) {
        RenderTarget target(width, height);
        Render(list, target, area);
        return target.ReadBack();
    }
    std::unique_ptr<Device> m_device = Device::CreateOffscreen();
};

TEST_F(Drawing, PixelsComeBackUnchanged) {
    Picture picture(64, 48);
    for (int y = 0; y < 48; ++y)
        for (int x = 0; x < 64; ++x) picture.At(x, y) = {uint8_t(x * 4), uint8_t(y * 5), uint8_t(x ^ y), 255};
    const auto texture = MakeShared<Texture>(picture);
    DrawList list;
    list.DrawPicture(texture, {0, 0, 64, 48});
    EXPECT_EQ(Draw(list, 64, 48), picture);
    EXPECT_EQ(texture->Pixels(), picture);
    // Transparent ones keep their own colour in memory, whatever was drawn.
    for (Pixel& pixel : picture.Pixels()) pixel.a = pixel.r;
    texture->SetPixels(picture);
    Draw(list, 64, 48);
    EXPECT_EQ(texture->Pixels(), picture);
    texture->Release();
    EXPECT_EQ(Draw(list, 64, 48), Picture(64, 48));
}

TEST_F(Drawing, BoxesAreSharpAndRound) {
    DrawList list;
    list.FillBox({10, 10, 80, 40}, BoxLook{kRedInk, 12, kBlueInk, 3});
    for (const float scale : {1.0f, 1.5f, 6.0f}) {
        const Picture page = Draw(list, int(100 * scale), int(60 * scale), {scale});
        const auto at = [&](float x, float y) { return page.At(int(x * scale), int(y * scale)); };
        EXPECT_EQ(at(50, 9.5f), kNone);
        EXPECT_EQ(at(50, 10.1f), kBlue);
        EXPECT_EQ(at(50, 14), kRed);
        EXPECT_EQ(at(50, 30), kRed);
        EXPECT_EQ(at(89.5f, 30), kBlue);
        EXPECT_EQ(at(90.1f, 30), kNone);
        EXPECT_EQ(at(10.5f, 10.5f), kNone);
        EXPECT_EQ(at(10.5f, 49.5f), kNone);
        EXPECT_EQ(at(15.2f, 14.8f), kBlue);  // on the round outline
    }
}

TEST_F(Drawing, StatesNestAndEnd) {
    DrawList list;
    list.Save();
    list.Move({20, 10});
    list.Clip({0, 0, 20, 20});
    list.Fade(0.5f);
    list.FillBox({-10, -10, 100, 15}, kRedInk);
    list.Save();
    list.Transform(Affine::Turn(90));
    list.FillBox({10, -10, 5, 5}, kBlueInk);  // lands at 5, 10
    list.Restore();
    list.Restore();
    list.Restore();
    list.FillBox({0, 50, 100, 10}, kBlueInk);
    const Picture page = Draw(list);
    EXPECT_EQ(page.At(25, 12), (Pixel{255, 0, 0, 128}));
    EXPECT_EQ(page.At(19, 12), kNone);
    EXPECT_EQ(page.At(41, 12), kNone);
    EXPECT_EQ(page.At(27, 22), (Pixel{0, 0, 255, 128}));
    EXPECT_EQ(page.At(99, 59), kBlue);
}

TEST_F(Drawing, RoundClipsCutCornersOfWhatLiesInside) {
    DrawList list;
    list.Save();
    list.Clip({10, 10, 40, 40}, 20);
    list.FillBox({0, 0, 100, 60}, kRedInk);
    list.Restore();
    const Picture page = Draw(list);
    EXPECT_EQ(page.At(30, 30), kRed);
    EXPECT_EQ(page.At(11, 30), kRed);
    EXPECT_EQ(page.At(12, 12), kNone);
    EXPECT_EQ(page.At(47, 47), kNone);
    EXPECT_EQ(page.At(60, 30), kNone);
}

// A page with everything that there is, mixed so that calls can be joined.
DrawList Page(const Shared<Texture>& texture, int chosen = 3) {
    DrawList list;
    list.FillBox({0, 0, 400, 300}, {Fill::Radial(kWhite, {0.8f, 0.85f, 0.9f, 1})});
    TextStyle style;
    style.size = 14;
    static const std::shared_ptr<const TextLayout> text[] = {LayOutText("Card", style), LayOutText("Second", style)};
    for (int i = 0; i < 12; ++i) {
        const Box card{10 + 98.0f * float(i % 4), 10 + 96.0f * float(i / 4), 86, 84};
        list.Shadow(card, 10, {1, 2, {0, 0, 0, 0.3f}});
        list.FillBox(card, {kWhite, 10, kBlueInk, i == chosen ? 2.0f : 0.0f});
        list.DrawPicture(texture, {card.x + 20, card.y + 30, 40, 40});
        list.DrawText(text[i % 2], {card.x + 8, card.y + 8});
        list.DrawIcon(0xF12C, {card.x + 70, card.y + 14}, 16, kRedInk);
        list.Arc({card.x + 70, card.y + 70}, 8, 3, 0, 200, kBlueInk, true);
    }
    list.Line({5, 5}, {395, 295}, 2, kRedInk);
    return list;
}

TEST_F(Drawing, ADirtyPartGivesTheSamePixels) {
    const auto texture = MakeShared<Texture>(Picture(8, 8, {10, 200, 30, 128}));
    const DrawList list = Page(texture);
    RenderTarget target(400, 300);
    Render(list, target);
    const Picture before = target.ReadBack();
    EXPECT_LT(m_device->Flat().DrawCalls(), 20);
    for (const Box& dirty : {Box{0, 0, 30, 300}, Box{101, 57, 133, 101}, Box{380, 280, 50, 50}}) {
        Render(DrawList(), target);
        Render(list, target, {1, {}, dirty});
        const Picture after = target.ReadBack();
        int difference = 0;
        for (size_t i = 0; i < before.Pixels().size(); ++i) {
            const Pixel a = before.Pixels()[i], b = after.Pixels()[i];
            difference = std::max({difference, std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
        }
        EXPECT_LE(difference, 1);  // rounding inside of the shaders
    }
}

TEST_F(Drawing, OnlyTheDifferenceIsDrawnAgain) {
    const auto texture = MakeShared<Texture>(Picture(8, 8, {10, 200, 30, 255}));
    DrawList before = Page(texture).Remembered();
    EXPECT_TRUE(Page(texture).DifferenceTo(before).IsEmpty());
    RenderTarget target(400, 300);
    Render(before, target);
    const auto update = [&](const DrawList& now) {
        const Box dirty = now.DifferenceTo(before);
        EXPECT_FALSE(dirty.IsEmpty());
        Render(now, target, {1, {}, dirty});
        EXPECT_EQ(target.ReadBack(), Draw(now, 400, 300));
        before = now.Remembered();
        return dirty;
    };
    EXPECT_LT(update(Page(texture, 2)).width, 200);  // from one card to its neighbour
    DrawList more = Page(texture, 2);
    more.FillBox({100, 100, 20, 20}, kBlueInk);
    EXPECT_LT(update(more).width, 30);
    EXPECT_LT(update(Page(texture, 2)).width, 30);
    texture->SetPixels(Picture(8, 8, kRed));
    EXPECT_GT(update(Page(texture, 2)).width, 300);
}

TEST_F(Drawing, AScreenIsDrawnOnlyWhereItChanges) {
    DrawList ground, front;
    ground.FillBox({0, 0, 50, 60}, kBlueInk);
    front.FillBox({10, 10, 10, 10}, kRedInk);
    ScreenPicture screen;
    const DrawList* lists[] = {&ground, &front};
    EXPECT_TRUE(screen.Update(lists, 100, 60, 1));
    EXPECT_FALSE(screen.Update(lists, 100, 60, 1));
    front.Clear();
    front.FillBox({60, 10, 10, 10}, kRedInk);
    EXPECT_TRUE(screen.Update(lists, 100, 60, 1));
    const Picture page = screen.Target()->ReadBack();
    EXPECT_EQ(page.At(15, 15), kBlue);
    EXPECT_EQ(page.At(65, 15), kRed);
    EXPECT_EQ(page.At(99, 0), (Pixel{255, 255, 255, 255}));
    const auto texture = MakeShared<Texture>(Picture(2, 2, kRed));
    front.DrawPicture(texture, {80, 0, 4, 4});
    EXPECT_TRUE(screen.Update(lists, 100, 60, 1));
    texture->SetPixels(Picture(2, 2, kBlue));  // the list stays as it is
    EXPECT_TRUE(screen.Update(lists, 100, 60, 1));
    EXPECT_EQ(screen.Target()->ReadBack().At(81, 1), kBlue);
    EXPECT_FALSE(screen.Update(lists, 100, 60, 1));
    EXPECT_TRUE(screen.Update(lists, 200, 120, 2));
    EXPECT_EQ(screen.Target()->ReadBack().At(130, 30), kRed);
}

TEST_F(Drawing, JoinedCallsKeepTheOrder) {
    DrawList list;
    const auto texture = MakeShared<Texture>(Picture(2, 2, kBlue));
    for (int i = 0; i < 5; ++i) {  // each covers the one before, the last is red
        list.DrawPicture(texture, {10, 10, 30, 30});
        list.FillBox({20, 20, 30, 30}, kRedInk, 4);
    }
    const Picture page = Draw(list);
    EXPECT_EQ(page.At(30, 30), kRed);
    EXPECT_EQ(page.At(12, 12), kBlue);
    EXPECT_EQ(m_device->Flat().DrawCalls(), 10);
}

TEST_F(Drawing, TextStandsWhereItWasMeasured) {
    TextStyle style;
    style.size = 20;
    style.colour = kRedInk;
    const auto text = LayOutText("HHHH", style);
    DrawList list;
    list.DrawText(text, {10, 10});
    const Picture page = Draw(list);
    Box seen;
    for (int y = 0; y < 60; ++y)
        for (int x = 0; x < 100; ++x)
            if (page.At(x, y).a > 100) seen = seen.Joined({float(x), float(y), 1, 1});
    EXPECT_NEAR(seen.x, 12, 1.5f);
    EXPECT_NEAR(seen.Right(), 10 + text->TextWidth(), 3);
    EXPECT_NEAR(seen.y, 10 + text->Lines()[0].baseline, 1);
    EXPECT_NEAR(seen.height, 14.5f, 1);  // capitals
}

TEST(WithoutDevice, PicturesAndListsStillWork) {
    ASSERT_EQ(Device::Current(), nullptr);
    const Picture picture(3, 3, kRed);
    const auto texture = MakeShared<Texture>(picture);
    DrawList list;
    list.DrawPicture(texture, {0, 0, 3, 3});
    RenderTarget target(5, 4);
    Render(list, target);
    EXPECT_EQ(target.ReadBack(), Picture(5, 4));
    EXPECT_EQ(texture->Pixels(), picture);
    EXPECT_EQ(texture->Handle(), 0u);
}

}  // namespace
}  // namespace engine
