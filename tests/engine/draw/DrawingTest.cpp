/*
 * Checks drawing from scene objects down to single pixels. The upper tests build a small scene on
 * a headless screen, take a screenshot and look at chosen points. The lower ones hand lists of
 * quads to SoftwareRenderer, which draws in tiles, skips hidden parts and keeps results between
 * frames. Their common measure is a plain reference, either DrawQuad on a whole image or a new
 * renderer without history, whose pixels must be matched.
 */
#include <SDL_image.h>
#include <cmath>
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/data/Files.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/draw/FadingMask.h"
#include "engine/draw/Image.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Rasteriser.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "tests/kit/WorldTest.h"

namespace engine {
namespace {

// Alpha is in the highest byte, followed by red, green and blue.
constexpr std::uint32_t red = 0xFFFF0000, green = 0xFF00FF00, blue = 0xFF0000FF, black = 0xFF000000;

Sprite Plain(std::uint32_t colour, int width = 100, int height = 100) {
    Pixels pixels(width, height);
    std::ranges::fill(pixels.data, colour);
    return Sprite::FromPixels(pixels);
}

// A screen of 100 x 200 pixels, with ten pixels per world unit
class Drawing : public kit::WorldTest {
protected:
    void SetUp() override {
        Display::Open(Screen::Headless(100, 200));
        camera = &SceneObject::Create("camera").Add<Camera>();
        // Half the height is 10 units, so 200 pixels show 20 units. The width of 100 pixels shows
        // x from -5 to 5.
        camera->halfHeight = 10;
    }
    SpriteRenderer& Add(const Sprite& sprite, Vec2 at = {}) {
        SceneObject& object = SceneObject::Create("picture");
        object.SetPosition(at);
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.sprite = sprite;
        return renderer;
    }
    // Takes a new screenshot on each call, so a change to the scene shows up in the next check.
    // The point must be on the screen, as the indices are not checked.
    std::uint32_t At(Vec2 world) {
        const Pixels shot = Display::Screenshot();
        const Vec2 point = camera->WorldToPixels() * world;
        return shot.Row(int(point.y))[int(point.x)];
    }
    // A canvas of 100 x 100 pixels in the middle of the screen
    static SceneObject& AddCanvas() {
        SceneObject& canvas = SceneObject::Create("canvas");
        // The canvas is put together while inactive, so that it doesn't start with fitsScreen on
        // and lose its size of 10 x 10 units.
        canvas.SetActive(false);
        canvas.SetRect({{}, {}, {0.5f, 0.5f}, {}, {10, 10}});
        canvas.Add<Canvas>().fitsScreen = false;
        canvas.SetActive(true);
        return canvas;
    }
    static SceneObject& AddImage(SceneObject& parent, Color color, Vec2 size) {
        SceneObject& object = SceneObject::Create("image", &parent);
        // Anchors and pivot are at one half, which centres the image in its parent at a fixed
        // size.
        object.SetRect({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, size});
        object.Add<Image>().color = color;
        return object;
    }
    Camera* camera = nullptr;
};

// Each step lifts the covered sprite by a stronger rule than the step before: the younger one wins
// first, then the smaller depth, then the higher order, then the layer. Both sprites lie at the
// origin, so the colour there tells which is in front.
TEST_F(Drawing, SpritesAreSortedByLayerOrderDepthAndAge) {
    SpriteRenderer& first = Add(Plain(red));
    SpriteRenderer& second = Add(Plain(green));
    EXPECT_EQ(At({}), green);
    first.Object().SetDepth(-0.5f);
    EXPECT_EQ(At({}), red);
    second.order = 1;
    EXPECT_EQ(At({}), green);
    first.layer = "IngameItems";
    EXPECT_EQ(At({}), red);
    first.SetEnabled(false);
    EXPECT_EQ(At({}), green);
    second.Object().Destroy();
    EXPECT_EQ(At({}), black);
}

TEST_F(Drawing, SpritesFollowPivotScaleRotationAndFlip) {
    Pixels halves(200, 100);
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 200; ++x) halves.Row(y)[x] = x < 100 ? red : green;
    // A hundred pixels make one unit, so the image is 2 x 1 units and covers x from 1 to 3 and y
    // from 2.5 to 3.5.
    SpriteRenderer& image = Add(Sprite::FromPixels(halves), {2, 3});
    EXPECT_EQ(At({1.5f, 3}), red);
    EXPECT_EQ(At({2.5f, 3}), green);
    EXPECT_EQ(At({2.5f, 3.7f}), black);
    image.flipX = true;
    EXPECT_EQ(At({1.5f, 3}), green);
    // The negative scale mirrors the flipped image once more, so red is on the left again. It is
    // now 4 units wide, from 0 to 4.
    image.Object().SetScale(Vec2{-2, 1});
    EXPECT_EQ(At({0.5f, 3}), red);
    EXPECT_EQ(At({3.5f, 3}), green);
    // A quarter turn counter-clockwise moves the left end to the bottom.
    image.Object().SetRotation(90);
    EXPECT_EQ(At({2, 1.5f}), red);
}

TEST_F(Drawing, CamerasConvertPositionsBothWaysAndCanBeSwitched) {
    // The camera now shows x from 0 to 10 and y from -5 to 15. Screen positions count from the
    // lower left corner, so (0, -5) becomes (0, 0).
    camera->Object().SetPosition({5, 5});
    EXPECT_EQ(camera->WorldToScreen({5, 5}), (Vec2{50, 100}));
    EXPECT_EQ(camera->WorldToScreen({0, -5}), (Vec2{0, 0}));
    const Vec2 back = camera->ScreenToWorld(camera->WorldToScreen({7, 1}));
    EXPECT_NEAR(back.x, 7, 1e-4);
    EXPECT_NEAR(back.y, 1, 1e-4);

    auto& overlay = SceneObject::Create("overlay").Add<Camera>();
    overlay.order = 1;
    overlay.layers = {"UI"};
    // The higher order of the overlay doesn't make it the main camera while the first one is
    // enabled.
    EXPECT_EQ(Camera::Main(), camera);
    camera->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), &overlay);
    Add(Plain(red));
    const Pixels shot = Display::Screenshot();
    // The red sprite lies in the centre of the overlay camera but not in its layer, so nothing
    // draws it.
    EXPECT_EQ(shot.Row(100)[50], black);
}

TEST_F(Drawing, StretchedSpritesKeepTheirBorders) {
    const Sprite sprite("ui/counter");
    const int width = int(sprite.Size().x), height = int(sprite.Size().y), left = int(sprite.GetBorder().left),
              right = int(sprite.GetBorder().right), wide = width + 100;
    Painter painter;
    SoftwareRenderer renderer;
    const auto draw = [&](int drawnWidth, float fill = 1, FillFrom from = FillFrom::Left) {
        painter.Begin(wide, height, black);
        // Turns the y axis around, so that positions count upwards from the lower edge while rows
        // count downwards.
        painter.BeginView({1, 0, 0, -1, 0, float(height)});
        painter.Add(sprite, {{0, 0}, {float(drawnWidth), float(height)}}, {}, plainPaint, 1, fill, from);
        const Pixels image = renderer.Draw(painter.Finish());
        const std::uint32_t* middle = image.Row(height / 2);
        return std::vector(middle, middle + wide);
    };
    // A partial fill shortens the sprite instead of cutting it. Filled by half from the right, it
    // takes up the right half of the row with both borders complete.
    const auto own = draw(width), stretched = draw(wide), half = draw(wide, 0.5f, FillFrom::Right);
    EXPECT_NE(own[3], own[width / 2]) << "the border must differ from the middle for this test";
    // Compares the left border at the given start and the right border at the end of the row with
    // the sprite in its own size.
    const auto keepsEnds = [&](const std::vector<std::uint32_t>& drawn, int from) {
        return std::equal(own.begin(), own.begin() + left, drawn.begin() + from) &&
               std::equal(own.begin() + width - right, own.begin() + width, drawn.end() - right);
    };
    EXPECT_TRUE(keepsEnds(stretched, 0));
    EXPECT_TRUE(keepsEnds(half, wide / 2));
    EXPECT_EQ(half[wide / 2 - 1], black);

    // Both are ten pixels wide, one by its size and one by its fill, so pixel 5 is covered and
    // pixel 11 is not.
    for (const auto& narrow : {draw(10), draw(wide, 10.0f / float(wide))}) {
        EXPECT_NE(narrow[5], black);
        EXPECT_EQ(narrow[11], black);
    }
}

TEST_F(Drawing, CanvasDrawsItsTreeInOrderWithFadingAndClipping) {
    SceneObject& canvas = AddCanvas();
    SceneObject& panel = AddImage(canvas, {1, 0, 0, 1}, {4, 4});
    SceneObject& inside = AddImage(panel, {0, 1, 0, 1}, {8, 2});
    SceneObject& last = AddImage(canvas, {0, 0, 1, 1}, {1, 1});
    // A white sprite of the world lies behind the canvas and must not show through at the origin.
    Add(Plain(0xFFFFFFFF));
    EXPECT_EQ(At({}), blue);
    // The child is wider than its red panel: it reaches from -4 to 4, the panel from -2 to 2.
    // Until the panel gets a mask, the child is visible at x = 3.
    EXPECT_EQ(At({0.8f, 0}), green);
    EXPECT_EQ(At({0, 1.8f}), red);
    EXPECT_EQ(At({3, 0}), green);
    panel.Add<Mask>();
    EXPECT_EQ(At({3, 0}), black);
    panel.Add<CanvasGroup>().alpha = 0.5f;
    // Takes the green byte. Full green at an alpha of one half gives about 128.
    EXPECT_NEAR(At({1.5f, 0}) >> 8 & 255, 0x80, 2);
    inside.SetActive(false);
    // As the first child, the blue image is drawn before the panel. The half-transparent red then
    // covers it and leaves about 128 of its 255.
    last.SetSiblingIndex(0);
    EXPECT_NEAR(At({}) & 255, 0x80, 2);
}

// Each row of pixels is a little fainter than the one before, also where a nested mask clips the contents.
TEST_F(Drawing, ListsFadeOutWithoutStripes) {
    // The list itself is transparent but still masks its contents. It is 10 units high, which are
    // rows 50 to 149 of the screen.
    SceneObject& list = AddImage(AddCanvas(), {0, 0, 0, 0}, {8, 10});
    auto& mask = list.Add<FadingMask>();
    mask.above = 4;
    mask.below = 2;
    // The contents are twice as high as the list, so their own ends don't influence the fading.
    // They bring a mask of their own.
    AddImage(list, {1, 1, 1, 1}, {6, 20}).Add<Mask>();
    const Pixels shot = Display::Screenshot();
    const auto brightness = [&](int row) { return static_cast<int>(shot.Row(50 + row)[30] & 255); };
    EXPECT_EQ(brightness(-1), 0);
    EXPECT_EQ(brightness(100), 0);
    // Fades over 4 units, or 40 pixels, at the top and over 20 pixels at the bottom, measured at
    // the centre of a row. Row 0 has 255 * 0.5 / 40, about 3, and row 99 has 255 * 0.5 / 20, about
    // 6.
    for (int row = 0; row < 100; ++row)
        EXPECT_NEAR(brightness(row), 255 * std::min({1.0, (row + 0.5) / 40, (99.5 - row) / 20}), 2) << row;
}

TEST_F(Drawing, MissingImageIsLoggedOnceAndShowsAPlaceholder) {
    const Sprite missing("pieces/nobody");
    // The second sprite of the same name must not log the message again.
    Add(Sprite("pieces/nobody"));
    EXPECT_EQ(log.Count("pieces/nobody"), 1);
    EXPECT_EQ(missing.Name(), "pieces/nobody");
    EXPECT_NE(At({0.1f, 0.1f}), black);
    EXPECT_FALSE(Sprite::Find("pieces/nobody"));
    EXPECT_FALSE(Sprite::Find("../../secret"));
    EXPECT_FALSE(Sprite::FromImage("no picture"));
}

TEST(ImageFile, ImagesThatClaimAHugeSizeAreRejected) {
    // Builds one part of a PNG file: the length of the data, the kind, the data and a checksum.
    const auto chunk = [](std::string kind, const std::string& data) {
        const auto number = [](std::size_t value) {
            std::string bytes;
            for (const int shift : {24, 16, 8, 0}) bytes += static_cast<char>(value >> shift & 255);
            return bytes;
        };
        // The checksum covers kind and data together, while the length counts the data alone.
        kind += data;
        return number(data.size()) + kind +
               number(crc32_z(0, reinterpret_cast<const Bytef*>(kind.data()), kind.size()));
    };
    // Black and white, with one bit per pixel
    const auto png = [&chunk](int side) {
        const std::string length{static_cast<char>(side >> 24), static_cast<char>(side >> 16 & 255),
                                 static_cast<char>(side >> 8 & 255), static_cast<char>(side & 255)};
        // A row takes one byte for its filter and one bit per pixel, rounded up to bytes. With a
        // side of 300 that is 38 + 1 bytes per row, or 11700 in all.
        const std::string rows((side + 7) / 8 * side + side, '\0');
        uLongf size = compressBound(rows.size());
        std::string packed(size, '\0');
        compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
                 rows.size());
        // compress has replaced the upper bound in size by the real length.
        packed.resize(size);
        // The header ends with a bit depth of 1 and four zeros. The length 5 is given because a
        // zero would otherwise end the string.
        return "\x89PNG\r\n\x1a\n" + chunk("IHDR", length + length + std::string("\1\0\0\0\0", 5)) +
               chunk("IDAT", packed) + chunk("IEND", "");
    };
    EXPECT_EQ(DecodeImage(png(300)).width, 300);
    // The file is small, as its zeros compress well, but its pixels would take 5000 * 5000 * 4
    // bytes, or 100 MB.
    EXPECT_EQ(DecodeImage(png(5000)).width, 0);

    const kit::FreshData data;
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormat(0, 30, 20, 24, SDL_PIXELFORMAT_RGB24), SDL_FreeSurface);
    ASSERT_EQ(IMG_SaveJPG(surface.get(), (data.folder / "a.jpg").c_str(), 90), 0);
    std::string jpeg = ReadFile(data.folder / "a.jpg").value();
    EXPECT_EQ(DecodeImage(jpeg).height, 20);
    // A JPEG header stores the height and then the width, with two bytes each: 20 is 0x0014 and 30
    // is 0x001E.
    const std::size_t size = jpeg.find(std::string("\0\x14\0\x1e", 4));
    ASSERT_NE(size, jpeg.npos);
    // Claims 0x3030, or 12336, for both sides, while the compressed data stays that of a small
    // picture.
    jpeg.replace(size, 4, "\x30\x30\x30\x30");
    EXPECT_EQ(DecodeImage(jpeg).height, 0);
}

// Draws tiles in parallel, and leaves out what is hidden there. This must never be visible.
TEST_F(Drawing, TilesShowTheSameAsTheWholeImage) {
    Pixels window(300, 200);
    std::ranges::fill(window.data, green);
    // A see-through patch in the middle of an otherwise opaque image. What lies behind the patch
    // must still be drawn.
    for (int y = 90; y < 110; ++y) std::fill_n(window.Row(y) + 140, 20, 0x80004000);
    const Sprite image = Plain(0x80402010, 300, 200), opaque = Sprite::FromPixels(window);
    Frame frame{.width = 500, .height = 700, .background = blue, .clips = {{0, 0, 500, 700}, {40, 50, 300, 333}}};
    for (int i = 0; i < 200; ++i) {
        // The remainders mix sizes, turns, pages, paints, blending and clips in a fixed pattern.
        // Quad 6, for example, is 370 pixels wide, not turned, uses the image with the patch at
        // half strength, and starts at (222, 546).
        const float size = float(10 + i % 7 * 60), turn = i % 6 ? float(i) * 0.7f : 0;
        frame.quads.push_back({.page = i % 5 ? (i % 2 ? image : opaque).GetPage() : nullptr,
                               .source = image.Source(),
                               .place = {size * std::cos(turn), size * std::sin(turn), -size * std::sin(turn),
                                         size * std::cos(turn), float(i * 37 % 500), float(i * 91 % 700)},
                               .paint = i % 3 ? plainPaint : 0x80808080,
                               .blend = i % 4 ? Blend::Normal : Blend::Additive,
                               .clip = std::uint16_t(i % 2)});
    }
    Pixels whole(frame.width, frame.height);
    std::ranges::fill(whole.data, frame.background);
    // The reference draws the quads one after the other over the whole image, without leaving
    // anything out.
    for (const Quad& quad : frame.quads) DrawQuad(whole, quad, frame.clips[quad.clip]);
    EXPECT_TRUE(SoftwareRenderer().Draw(frame).data == whole.data);
}

// Rows of a single colour are filled instead of sampled.
TEST_F(Drawing, PlainRowsLookTheSameAsSampledOnes) {
    Pixels gradient(40, 40);
    // The factor is at most 5 * 39 = 195, so no byte overflows into the next one.
    for (int y = 0; y < 40; ++y) std::fill_n(gradient.Row(y), 40, 0x01000101u * static_cast<std::uint32_t>(5 * y));
    for (int y = 0; y < 40; ++y) gradient.Row(y)[39] = 0;  // so that whole rows are sampled
    const Sprite image = Sprite::FromPixels(gradient);
    for (const Paint paint : {plainPaint, Paint{0x90604020}})
        for (const float width : {170.0f, -170.0f}) {
            // A negative width mirrors the image. It then runs from 180 back to 10 and covers the
            // same pixels.
            const Quad quad{.page = image.GetPage(),
                            .source = image.Source(),
                            .place = {width, 0, 0, 93, width > 0 ? 10.0f : 180.0f, 3.3f},
                            .paint = paint};
            Pixels sampled(200, 100), filled(200, 100);
            DrawQuad(sampled, quad, {0, 0, 200, 100});
            // The empty column ends up in one of the halves, at the right or, if mirrored, at the
            // left. The other half has rows of a single colour and can be filled, while the whole
            // image above had to be sampled.
            for (const Clip& half : {Clip{0, 0, 90, 100}, Clip{90, 0, 200, 100}}) DrawQuad(filled, quad, half);
            EXPECT_EQ(filled.data, sampled.data);
        }
}

// The renderer keeps parts of the image between frames. This must never be visible.
TEST_F(Drawing, StoredBackgroundFollowsEveryChange) {
    Painter painter;
    SoftwareRenderer keeping;
    const Sprite a = Plain(red, 40, 40), b = Plain(0x80008000, 30, 30), cover = Plain(blue);
    // Lets different things change at different times: the back moves at step 8, a cover hides
    // much of it from 10 to 19, the middle sprite is missing at 5, 14 and 23, and the front one
    // moves at each step and is fainter at 12.
    const auto frame = [&](int step) -> const Frame& {
        painter.Begin(100, 100, black);
        painter.BeginView({1, 0, 0, -1, 0, 100});
        const float moved = step < 8 ? 0.0f : 5.0f;
        painter.Add(a, Rect{{moved, 0}, {40, 40}}, {}, plainPaint);
        if (step / 10 == 1) painter.Add(cover, Rect{{0, 0}, {100, 70}}, {}, plainPaint);
        if (step % 9 != 5) painter.Add(b, Rect{{20, 20}, {30, 30}}, {}, plainPaint);
        painter.Add(b, Rect{{float(step), 50}, {30, 30}}, {}, step == 12 ? 0x80808080 : plainPaint);
        return painter.Finish();
    };
    for (int step = 0; step < 25; ++step) {
        const Frame& next = frame(step);
        // The second renderer is new and has nothing stored, so it shows what the frame must look
        // like.
        EXPECT_EQ(keeping.Draw(next).data, SoftwareRenderer().Draw(next).data) << "frame " << step;
    }
}

TEST_F(Drawing, OnlyChangedAreasAreDrawnAgain) {
    SoftwareRenderer keeping;
    const Sprite image = Plain(0x80402010, 300, 200), other = Plain(green, 90, 70);
    const auto quad = [](const Sprite& sprite, float x, float y, float turn) {
        const Affine place = Affine::Place({x, y}, turn, {190, 120});
        return Quad{.page = sprite.GetPage(), .source = sprite.Source(), .place = place};
    };
    Frame frame{.width = 700, .height = 500, .background = blue, .clips = {{0, 0, 700, 500}, {10, 10, 650, 444}}};
    for (int i = 0; i < 40; ++i)
        frame.quads.push_back(quad(i % 3 ? image : other, float(i * 37 % 600), float(i * 91 % 400), float(i * 13)));
    // Adds up the areas of the last Draw, so it has to be called after expectRight.
    const auto area = [&] {
        int pixels = 0;
        for (const Clip& part : keeping.Changed()) pixels += (part.right - part.left) * (part.bottom - part.top);
        return pixels;
    };
    const auto expectRight = [&](const char* what) {
        EXPECT_TRUE(keeping.Draw(frame).data == SoftwareRenderer().Draw(frame).data) << what;
    };
    expectRight("the first frame");
    EXPECT_EQ(area(), 700 * 500);
    expectRight("nothing changes");
    EXPECT_EQ(area(), 0);

    frame.quads.push_back(quad(other, 20, 30, 0));
    for (int step = 0; step < 8; ++step) {
        frame.quads.back().place.tx += 7.3f;
        expectRight("something moves in front");
        EXPECT_LT(area(), 700 * 500 / 3);
    }
    frame.quads.erase(frame.quads.begin() + 5);
    expectRight("something disappears from the back");
    // Shifts the index of the other quads without changing a pixel. Comparing quads by index alone
    // would draw everything again.
    frame.quads.insert(frame.quads.begin(), {.paint = 0});
    expectRight("something invisible is added at the back");
    EXPECT_EQ(area(), 0);
    // A quad without an image over the full 700 x 500 pixels, so that changes behind it are hidden
    // and cost nothing.
    frame.quads.push_back({.place = {700, 0, 0, 500, 0, 0}});
    expectRight("something covers everything");
    frame.quads[10].place.tx += 20;
    expectRight("something moves behind it");
    EXPECT_EQ(area(), 0);
    frame.quads.pop_back();
    // Swapping quads changes what is in front, although the set of quads stays the same.
    std::swap(frame.quads[10], frame.quads[30]);
    expectRight("two quads swap their order");
    frame.quads[12].clip = 1;
    expectRight("one quad is clipped");
    frame.background = red;
    expectRight("another background");
    frame.width = 400;
    frame.clips = {{0, 0, 400, 500}, {10, 10, 350, 444}};
    expectRight("another size");
}

// For example drifting clouds. If an image has several parts, such as a panel with borders, they must never come apart.
TEST_F(Drawing, SlowlyMovingSpritesAreDrawnLessOften) {
    constexpr int border = 4, width = 90;
    Pixels whole(2 * width, 70);
    // Leaves four empty columns at both ends, so the outer edges lie inside the image.
    for (int y = 0; y < whole.height; ++y) std::fill_n(whole.Row(y) + border, whole.width - 2 * border, green);
    const Sprite image = Sprite::FromPixels(whole);
    Frame frame{.width = 300, .height = 200, .background = blue, .clips = {{0, 0, 300, 200}}};
    // Two quads show the left and right half of one image side by side. They meet at x = 110 and
    // move at the same speed.
    for (const float part : {0.0f, 1.0f}) {
        Rect source = image.Source();
        source.position.x += part * width;
        source.size.x = width;
        frame.quads.push_back(
            {.page = image.GetPage(), .source = source, .place = {width, 0, 0, 70, 20 + part * width, 50}});
    }
    SoftwareRenderer keeping;
    const auto framesDrawn = [&](int frames, float speed) {
        int drawn = 0;
        for (int step = 0; step < frames; ++step) {
            for (Quad& quad : frame.quads) quad.place.tx += speed;
            const std::uint32_t* seen = keeping.Draw(frame).Row(80);
            // Counts the frames in which something was drawn again.
            drawn += !keeping.Changed().empty();
            // The edges are one pixel wide, so their shade shows how far the image is off.
            const Pixels exact = SoftwareRenderer().Draw(frame);
            // Blue is 255 in the background and 0 in the image. Half a pixel of delay therefore
            // changes an edge by up to 255 / 2, and 2 more are allowed for rounding.
            for (int x = 0; x < frame.width; ++x)
                EXPECT_NEAR(int(seen[x] & 255), int(exact.Row(80)[x] & 255), 255 / 2 + 2) << x;
        }
        return drawn;
    };
    // The first frame is drawn in full and must not be counted below.
    framesDrawn(1, 0);
    // At 0.05 pixels per frame, one drawing in three frames is enough. At 0.7 pixels, each frame
    // has to be drawn.
    EXPECT_EQ(framesDrawn(30, 0.05f), 10);
    EXPECT_EQ(framesDrawn(30, 0.7f), 30);
    EXPECT_EQ(framesDrawn(3, 0.05f), 1);
    // Once the movement stops, the renderer must catch up with the exact position.
    framesDrawn(3, 0);
    EXPECT_TRUE(keeping.Draw(frame).data == SoftwareRenderer().Draw(frame).data) << "the final position must be exact";
}

}  // namespace
}  // namespace engine
