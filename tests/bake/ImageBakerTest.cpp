/*
 * Bakes small SVG images in a fresh folder and checks the results both as files and through the
 * engine's sprites. Each test writes sources and settings under `content`, calls `Bake`, and then
 * either examines the files under `baked` or calls `Look` to load them. Several tests bake a
 * second time after a change, because what is kept, replaced or removed then matters as much as
 * the first result.
 */
#include <fstream>
#include <gtest/gtest.h>

#include "bake/ImageBaker.h"
#include "engine/core/Content.h"
#include "engine/draw/Page.h"
#include "engine/draw/Sprite.h"
#include "tests/kit/WorldTest.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// The list of sprites is read only once per content folder. So each bake that a test looks at gets a folder of its own.
class ImageBaker : public testing::Test {
protected:
    // Two nested folders give two atlases, `things` and `things/small`, so a test can change one
    // and watch the other.
    void SetUp() override {
        fs::create_directories(place / "content/art/things/small");
        Write("things/square.svg", 50, "<rect x='10' y='20' width='20' height='10' fill='red'/>");
        Write("things/small/full.svg", 16, "<rect width='16' height='16' fill='blue'/>");
    }
    void Write(const std::string& file, int side, const std::string& shapes) {
        // The temporary stream is closed at the end of the statement, so the whole file is on disk
        // before the next bake.
        std::ofstream(place / "content/art" / file) << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 " << side
                                                    << ' ' << side << "'>" << shapes << "</svg>";
    }
    void Settings(const std::string& text) { std::ofstream(place / "content/art/things/atlas.xml") << text; }
    void Bake() { BakeImages(place / "content", place / "baked"); }
    // Loads a copy of the baked files, so later bakes do not touch what the engine has open. The
    // counter gives each copy a new name.
    void Look() {
        const fs::path seen = place / ("seen" + std::to_string(++looks));
        fs::copy(place / "baked", seen, fs::copy_options::recursive);
        Content::SetRoot(seen);
    }

    const kit::FreshData data;
    // Refers to a member of `data`, which therefore has to be declared first.
    const fs::path& place = data.folder;
    int looks = 0;
};

TEST_F(ImageBaker, KeepsSizesAndLeavesOutTransparentMargins) {
    Settings("<atlas density='2'><sprite name='square' pivot='0 1' border='1 2 3 4'/></atlas>");
    Bake();
    Look();
    const Sprite square = Sprite::Find("things/square");
    ASSERT_TRUE(square);
    EXPECT_EQ(square.Size(), (Vec2{50, 50}));
    EXPECT_EQ(square.Pivot(), (Vec2{0, 1}));
    EXPECT_EQ(square.GetBorder().top, 2);
    // Border numbers are given as left, top, right, bottom, so the second is the top and the
    // fourth the bottom.
    EXPECT_EQ(square.GetBorder().bottom, 4);
    // A margin of two transparent pixels remains.
    EXPECT_EQ(square.Part(), (Rect{{9, 19}, {22, 12}}));
    // With density 2, the rectangle of 20 by 10 units covers 40 by 20 pixels. Two pixels of margin
    // on each side make 44 by 24. In units the margin is 1, which gives the part above: it starts
    // at 9, 19 and measures 22 by 12.
    EXPECT_EQ(square.Source().size, (Vec2{44, 24}));

    const Sprite full = Sprite::Find("things/small/full");
    ASSERT_TRUE(full);
    const Rect source = full.Source();
    const Page::Level& pixels = full.GetPage()->GetLevel(0);
    const auto at = [&pixels](float x, float y) { return pixels.pixels[int(y) * pixels.width + int(x)]; };
    EXPECT_EQ(at(source.position.x, source.position.y), 0xFF0000FF);
    // Filtering at the edge of a sprite also reads pixels next to it. They must hold the sprite's
    // own colour, here opaque blue, or a seam would show.
    EXPECT_EQ(at(source.position.x - 4, source.Top() + 4), 0xFF0000FF) << "edges must be repeated outside the image";
}

TEST_F(ImageBaker, BakesOnlyChangedFoldersAgain) {
    Bake();
    const fs::path things = place / "baked/art/things.atlas", small = place / "baked/art/things/small.atlas";
    const auto before = fs::last_write_time(small);
    Write("things/second.svg", 30, "<circle cx='15' cy='15' r='10'/>");
    fs::remove(place / "content/art/things/square.svg");
    Bake();
    // Only `things` has changed, so the atlas of the folder inside it must keep its date.
    EXPECT_EQ(fs::last_write_time(small), before);
    Look();
    EXPECT_TRUE(Sprite::Find("things/second"));
    EXPECT_FALSE(Sprite::Find("things/square"));
    // When a source folder disappears, its atlas and its page must go as well, or old sprites
    // could still be found.
    fs::remove_all(place / "content/art/things");
    Bake();
    EXPECT_FALSE(fs::exists(things));
    EXPECT_FALSE(fs::exists(place / "baked/art/things.0.page"));
}

TEST_F(ImageBaker, LeavesTheImagesOfARunningGameAlone) {
    Bake();
    const Page running(place / "baked/art/things.0.page");
    const Page::Level& shown = running.GetLevel(0);
    // `pixels` is only a pointer into the open page, so a copy is needed to notice a change.
    // Baking must not write into the data that this page still shows.
    const std::vector<std::uint32_t> before(shown.pixels, shown.pixels + shown.width * shown.height);
    Write("things/square.svg", 50, "<rect width='9' height='9' fill='blue'/>");
    Bake();
    EXPECT_TRUE(std::equal(before.begin(), before.end(), shown.pixels));
}

// Files from an archive keep their old dates.
TEST_F(ImageBaker, BakesAChangedImageWithAnOlderDate) {
    fs::create_directories(place / "content/media");
    const fs::path source = place / "content/media/icon.svg", baked = place / "baked/media/icon.png";
    Write("../media/icon.svg", 20, "<rect width='9' height='9'/>");
    Bake();
    const auto size = fs::file_size(baked);
    Write("../media/icon.svg", 200, "<circle cx='90' cy='90' r='70'/>");
    // The source is now an hour older than its baked file. A check that only asks whether the
    // source is newer would miss the change.
    fs::last_write_time(source, fs::last_write_time(baked) - std::chrono::hours(1));
    Bake();
    EXPECT_NE(fs::file_size(baked), size);
}

TEST_F(ImageBaker, ReplacesMissingFilesAndThoseThatAPowerCutHasEmptied) {
    fs::create_directories(place / "content/media");
    Write("../media/icon.svg", 20, "<rect width='9' height='9'/>");
    Bake();
    for (const bool isMissing : {true, false}) {
        std::vector<fs::path> files;
        for (const auto& entry : fs::recursive_directory_iterator(place / "baked"))
            if (entry.is_regular_file() && entry.path().extension() != ".atlas") files.push_back(entry);
        // The files are collected before any is removed, so the folder doesn't change while it is
        // being walked.
        ASSERT_FALSE(files.empty());
        for (const fs::path& file : files) {
            const auto date = fs::last_write_time(file);
            fs::remove(file);
            if (isMissing) continue;
            std::ofstream{file};
            // The emptied file gets its old date back, so the date alone cannot reveal that its
            // contents are gone.
            fs::last_write_time(file, date);
        }
        Bake();
        for (const fs::path& file : files) EXPECT_TRUE(fs::exists(file) && !fs::is_empty(file)) << file;
    }
}

TEST_F(ImageBaker, BakesCopiesOfAnImage) {
    // Sixteen images with the same contents still have to be found under their own names.
    for (char name = 'a'; name <= 'p'; ++name)
        Write(std::string("things/copy-") + name + ".svg", 20, "<circle cx='10' cy='10' r='10'/>");
    Bake();
    Look();
    EXPECT_TRUE(Sprite::Find("things/copy-a"));
    EXPECT_TRUE(Sprite::Find("things/copy-p"));
}

TEST_F(ImageBaker, ErrorsNameTheInvalidFile) {
    const auto problem = [this] {
        try {
            Bake();
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        // Without an error the text is empty. A search in it finds nothing, so the expectations
        // below fail if a bake wrongly succeeds.
        return std::string();
    };
    Settings("<atlas><sprite name='nobody'/></atlas>");
    EXPECT_NE(problem().find("nobody"), std::string::npos);
    Settings("<atlas>\n<sprite name='square' density='1,5'/></atlas>");
    EXPECT_NE(problem().find("atlas.xml:2: density: \"1,5\" is not"), std::string::npos);
    Settings("<atlas densty='2'/>");
    EXPECT_NE(problem().find("atlas.xml:1: no attribute \"densty\"; did you mean density?"), std::string::npos);
    Settings("<atlas><sprite name='square' border='1 2 3'/></atlas>");
    EXPECT_NE(problem().find("border: \"1 2 3\" is not four numbers"), std::string::npos);
    // Valid settings replace the faulty ones, so that the only error left is in the image.
    Settings("<atlas/>");
    Write("things/broken.svg", 10, "<rect");
    EXPECT_NE(problem().find("broken.svg"), std::string::npos);
}

}  // namespace
}  // namespace engine
