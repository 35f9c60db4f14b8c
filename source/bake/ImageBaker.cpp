/*
 * Draws SVG files with rsvg-convert and packs those of each art folder into pages of pixels with
 * an index of sprites. BakeFolder compares a hash of its sources with the one in the old index,
 * and stops early if nothing changed. Otherwise it draws what the cache lacks, loads and trims the
 * images in parallel, and lets WriteAtlas arrange and save them. The set of kept files passes
 * through all of this, and BakeImages finally deletes everything that isn't in it, so a new kind
 * of output must be added to the set as well.
 */
#include "bake/ImageBaker.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <functional>
#include <pugixml.hpp>
#include <set>
#include <spawn.h>
#include <sstream>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

#include "bake/Output.h"
#include "engine/core/Digest.h"
#include "engine/core/SourceFiles.h"
#include "engine/core/WorkerPool.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Pixels.h"
#include "engine/scene/Markup.h"

namespace fs = std::filesystem;

namespace {

using engine::LengthOnPage;
using engine::pageGrid;
using engine::Pixels;

// Increase this when the same sources give different results, so that everything is drawn again.
constexpr int bakerVersion = 1;
// Pixels per unit of the SVG file, unless atlas.xml says otherwise. An image 100 units wide
// becomes 150 pixels wide.
constexpr float usualDensity = 1.5f;
constexpr int pageWidth = 2048;
constexpr int pageHeight = 2048;

// Filled in stages: BakeFolder sets the source and the settings, ReadSize the size, Load the
// pixels and the used part, and Arrange the place on a page. A later stage relies on the earlier
// ones.
struct Image {
    std::string name;
    fs::path source;
    std::string text;
    float width = 0;  // in units of the file
    float height = 0;
    float density = usualDensity;
    // The pivot and the border stay texts, since they are only checked and copied to the index. If
    // empty, the index leaves them out.
    std::string pivot;
    std::string border;
    fs::path drawn;

    Pixels pixels;
    int left = 0, top = 0, usedWidth = 0, usedHeight = 0;  // the part without transparent margins
    int page = 0, x = 0, y = 0;

    // At least one pixel, because a very small image would otherwise round to nothing: 0.2 units
    // at density 1.5 are 0.3 pixels.
    int PixelWidth() const { return std::max(1, static_cast<int>(std::lround(width * density))); }
    int PixelHeight() const { return std::max(1, static_cast<int>(std::lround(height * density))); }
};

// The viewBox wins over the width and height attributes, which only count if it doesn't start with
// four numbers separated by spaces. A viewBox of "0 0 24 32" gives 24 by 32 units.
void ReadSize(Image& image) {
    pugi::xml_document document;
    document.load_string(image.text.c_str());
    const pugi::xml_node svg = document.child("svg");
    if (!svg) throw std::runtime_error(fmt::format("{}: the outermost element must be <svg>", image.source.string()));
    image.width = svg.attribute("width").as_float();
    image.height = svg.attribute("height").as_float();
    std::istringstream box(svg.attribute("viewBox").value());
    float x, y, width, height;
    if (box >> x >> y >> width >> height) image.width = width, image.height = height;
    if (image.width <= 0 || image.height <= 0)
        throw std::runtime_error(fmt::format("{}: needs a viewBox", image.source.string()));
}

// Checks for exactly this many numbers and nothing after them. Reading must stop at the end of the
// text, so "1.5 wide" isn't accepted as one number.
bool HasNumbers(const std::string& text, int count) {
    std::istringstream in(text);
    for (float number; in >> number;) --count;
    return count == 0 && in.eof();
}

// Reads the attributes of an <atlas>, which apply to all images of the folder, or those of a <sprite>.
void ReadSettings(const engine::Markup& element, Image& image) {
    for (const auto& attribute : element.attributes) {
        const std::string &name = attribute.first, &text = attribute.second;
        const auto require = [&](bool isValid, const char* wanted) {
            if (!isValid) throw engine::MarkupError(element, fmt::format("{}: \"{}\" is not {}", name, text, wanted));
        };
        if (name == "density") {
            // HasNumbers comes first, so that std::stof never sees a text without a number and the
            // error names the element.
            require(HasNumbers(text, 1) && std::stof(text) > 0, "a positive number");
            image.density = std::stof(text);
        } else if (name == "border") {
            require(HasNumbers(text, 4), "four numbers");
            image.border = text;
        } else if (name == "pivot") {
            require(HasNumbers(text, 2), "two numbers");
            image.pivot = text;
        } else if (name != "name") {
            throw engine::MarkupError(element, fmt::format("no attribute \"{}\"; {}", name,
                                                           engine::Suggest(name, {"density", "border", "pivot"})));
        }
    }
}

// Reads atlas.xml of a folder: <atlas density="1"><sprite name="panel" border="40 40 40 40" pivot="0.5 0"/></atlas>
void ReadAtlasSettings(const fs::path& folder, std::vector<Image>& images) {
    const fs::path file = folder / "atlas.xml";
    if (!fs::exists(file)) return;
    const engine::Markup atlas = engine::ParseMarkup(ReadWholeFile(file), file.string());
    std::vector<std::string_view> names;
    // The settings of the folder go to every image before any sprite is read, so a sprite
    // overrides them: with density 1 on the atlas and 2 on a sprite, only that image gets 2.
    for (Image& image : images) {
        names.push_back(image.name);
        ReadSettings(atlas, image);
    }
    for (const engine::Markup& sprite : atlas.children) {
        const std::string* name = sprite.Find("name");
        if (!name) throw engine::MarkupError(sprite, "the name is missing");
        const auto found = std::ranges::find(images, *name, &Image::name);
        if (found == images.end())
            throw engine::MarkupError(
                sprite, fmt::format("there is no image \"{}\"; {}", *name, engine::Suggest(*name, names)));
        ReadSettings(sprite, *found);
    }
}

// Draws to a temporary file and renames it when the converter has succeeded. An interrupted run
// therefore leaves no partial image under the final name, where IsMissing would take it for a
// finished one.
void DrawSvg(const Image& image) {
    // Another thread may be drawing a copy of this image, with another name but to the same file.
    const std::string unfinished = fmt::format("{}.{}.part", image.drawn.string(), image.name);
    std::vector<std::string> words{"rsvg-convert",
                                   "--format",
                                   "png",
                                   "--width",
                                   std::to_string(image.PixelWidth()),
                                   "--height",
                                   std::to_string(image.PixelHeight()),
                                   "--output",
                                   unfinished,
                                   image.source.string()};
    // These pointers refer to the texts in words, which must stay unchanged until the process has
    // started. The list has to end with a null pointer. No shell is involved, so paths need no
    // quoting.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0)
        throw std::runtime_error("can't start rsvg-convert (package librsvg2-bin)");
    int status = 0;
    // The status is only zero after a normal exit with code 0, so this also catches a converter
    // that was killed by a signal.
    if (waitpid(process, &status, 0) != process || status != 0)
        throw std::runtime_error(fmt::format("can't draw {}", image.source.string()));
    fs::rename(unfinished, image.drawn);
}

void Load(Image& image) {
    image.pixels = engine::DecodeImage(ReadWholeFile(image.drawn));
    const Pixels& pixels = image.pixels;
    if (pixels.width == 0) throw std::runtime_error(fmt::format("can't read {}", image.drawn.string()));
    // The bounds start inside out, so the first visible pixel sets all four. Right and bottom lie
    // one past the last pixel: columns 10 to 19 give 10 and 20, and the rim widens that to 8 and
    // 22, a used width of 14.
    int left = pixels.width, top = pixels.height, right = 0, bottom = 0;
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            if (pixels.Row(y)[x] == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    // A fully transparent image keeps its first pixel, so that its size on the page isn't zero.
    if (right == 0) left = top = 0, right = bottom = 1;
    // Keep a transparent margin, so that the outline stays smooth when the image is rotated or lies between pixels.
    constexpr int rim = 2;
    left = std::max(left - rim, 0), top = std::max(top - rim, 0);
    right = std::min(right + rim, pixels.width), bottom = std::min(bottom + rim, pixels.height);
    image.left = left, image.top = top;
    image.usedWidth = right - left, image.usedHeight = bottom - top;
}

// The space that is really used on a page, which lets the last page be smaller than the others.
struct PageSize {
    int width = 0;
    int height = 0;
};

// Fills the pages in rows, the highest images first.
std::vector<PageSize> Arrange(std::vector<Image>& images) {
    // Sorts pointers, so the images themselves stay in the order of their names for the index. The
    // vector must not grow while these are in use.
    std::vector<Image*> byHeight;
    for (Image& image : images) byHeight.push_back(&image);
    // A stable sort keeps images of equal height in their given order, so the same input is
    // arranged the same way each time.
    std::ranges::stable_sort(byHeight, std::greater{}, &Image::usedHeight);
    std::vector<PageSize> pages;
    int x = 0, y = 0, rowHeight = 0;
    for (Image* image : byHeight) {
        const int width = LengthOnPage(image->usedWidth), height = LengthOnPage(image->usedHeight);
        // Starts a new row when the current one is full. After widths of 900 and 900, a third of
        // 400 would end at 2200, beyond 2048, so it goes to x 0 below the highest image of the
        // row.
        if (x + width > pageWidth) x = 0, y += rowHeight, rowHeight = 0;
        // At the top of a page, an image that is too high stays there and makes the page larger
        // than usual. Moving it to another page wouldn't help and would leave an empty one.
        if (pages.empty() || (y > 0 && y + height > pageHeight)) pages.emplace_back(), x = y = rowHeight = 0;
        image->page = static_cast<int>(pages.size()) - 1;
        image->x = x + pageGrid;
        image->y = y + pageGrid;
        x += width;
        rowHeight = std::max(rowHeight, height);
        pages.back().width = std::max(pages.back().width, x);
        pages.back().height = std::max(pages.back().height, y + rowHeight);
    }
    return pages;
}

// Saves the header, then the pixels of each level, from the full size down. The page is a copy
// because each level is made from the previous one and replaces it. The header only holds the size
// of the first level.
void WritePage(const fs::path& file, Pixels page) {
    engine::PageFileHeader header;
    header.width = page.width;
    header.height = page.height;
    std::string bytes(reinterpret_cast<const char*>(&header), sizeof(header));
    for (int level = 0; level < engine::pageLevels; ++level) {
        if (level > 0) page = engine::Halved(page);
        bytes.append(reinterpret_cast<const char*>(page.data.data()), page.data.size() * sizeof(std::uint32_t));
    }
    WriteIfChanged(file, bytes);
}

// Arranges the images on pages, and writes the pages and the list of sprites.
void WriteAtlas(std::vector<Image>& images, const std::string& name, const std::string& state, const fs::path& index,
                std::set<fs::path>& kept) {
    fs::create_directories(index.parent_path());
    fs::remove(index);  // written last, so that an interrupted run is repeated
    const std::vector<PageSize> sizes = Arrange(images);
    pugi::xml_document document;
    pugi::xml_node atlas = document.append_child("atlas");
    atlas.append_attribute("state") = state.c_str();
    for (std::size_t i = 0; i < sizes.size(); ++i) {
        Pixels page(sizes[i].width, sizes[i].height);
        for (const Image& image : images)
            if (image.page == static_cast<int>(i))
                PutOnPage(page, image.x, image.y, image.pixels, image.left, image.top, image.usedWidth,
                          image.usedHeight);
        // Works on a copy of the path, as replace_extension changes it: ui.atlas gives ui.0.page.
        const fs::path file = fs::path(index).replace_extension(fmt::format("{}.page", i));
        WritePage(file, std::move(page));
        kept.insert(file);
        // Only the file name is saved. BakeFolder looks for it next to the index.
        atlas.append_child("page").append_attribute("file") = file.filename().c_str();
    }
    for (const Image& image : images) {
        pugi::xml_node sprite = atlas.append_child("sprite");
        const auto set = [&sprite](const char* key, const std::string& value) {
            if (!value.empty()) sprite.append_attribute(key) = value.c_str();
        };
        set("name", name + '/' + image.name);
        set("page", fmt::format("{}", image.page));
        set("at", fmt::format("{} {} {} {}", image.x, image.y, image.usedWidth, image.usedHeight));
        // The part without transparent margins, in units of the SVG file.
        const float unitX = image.width / static_cast<float>(image.PixelWidth());
        // Uses the rounded size in pixels instead of the density, so that the whole image covers
        // exactly its size in units. A height of 33 at density 1.5 gives 50 pixels, so one pixel
        // is 0.66 units and not 0.667.
        const float unitY = image.height / static_cast<float>(image.PixelHeight());
        set("part",
            fmt::format("{} {} {} {}", static_cast<float>(image.left) * unitX, static_cast<float>(image.top) * unitY,
                        static_cast<float>(image.usedWidth) * unitX, static_cast<float>(image.usedHeight) * unitY));
        set("size", fmt::format("{} {}", image.width, image.height));
        set("pivot", image.pivot);
        set("border", image.border);
    }
    if (!document.save_file(index.c_str(), " "))
        throw std::runtime_error(fmt::format("can't write {}", index.string()));
    kept.insert(index);
    fmt::print("art/{}: {} images on {} pages\n", name, images.size(), sizes.size());
}

// Creates an atlas. NAME.atlas lists the sprites, and NAME.0.page, NAME.1.page and so on contain the pixels.
void BakeFolder(const fs::path& folder, const std::string& name, const fs::path& output, const fs::path& cache,
                std::set<fs::path>& kept) {
    std::vector<Image> images;
    for (const auto& entry : engine::SourceFiles(folder)) {
        if (entry.path().extension() != ".svg") continue;
        images.push_back({.name = entry.path().stem().string(), .source = entry.path(), .text = ReadValidFile(entry)});
    }
    // Nothing is added to the kept files here, so the old atlas of a folder that lost its images
    // is deleted at the end.
    if (images.empty()) return;
    // The state below depends on the order of the images, so it must not follow that of the file
    // listing.
    std::ranges::sort(images, {}, &Image::name);
    ReadAtlasSettings(folder, images);

    std::string everything = fmt::format("{}", bakerVersion);
    for (Image& image : images) {
        ReadSize(image);
        // Covers only what affects the drawing. Images with the same text and density share one
        // file in the cache, and a new name, pivot or border changes the state of the atlas
        // without drawing the image again.
        const std::string hash = engine::Sha1(fmt::format("{} {} {}", bakerVersion, image.density, image.text));
        image.drawn = cache / (hash + ".png");
        // Kept even if the atlas turns out to be unchanged, so that a later change to one image
        // doesn't redraw the others.
        kept.insert(image.drawn);
        everything += fmt::format("|{} {} {} {}", image.name, hash, image.pivot, image.border);
    }
    const std::string state = engine::Sha1(everything);
    const fs::path index = output / (name + ".atlas");
    pugi::xml_document old;
    if (old.load_file(index.c_str()) && old.child("atlas").attribute("state").value() == state) {
        std::set<fs::path> files{index};
        for (const pugi::xml_node page : old.child("atlas").children("page"))
            files.insert(index.parent_path() / page.attribute("file").value());
        // An equal state isn't enough, because a page may have been deleted since. If all files
        // exist, they join the kept ones, or the cleanup would remove them.
        if (std::ranges::none_of(files, IsMissing)) return kept.merge(files);
    }

    // Each call only changes the image with its own index, so the calls need no lock.
    engine::WorkerPool::ParallelFor(images.size(), [&](std::size_t i) {
        if (IsMissing(images[i].drawn)) DrawSvg(images[i]);
        Load(images[i]);
    });

    WriteAtlas(images, name, state, index, kept);
}

// For images that are not in an atlas.
void BakeAlone(const fs::path& folder, const fs::path& output, std::set<fs::path>& kept) {
    if (!fs::exists(folder)) return;
    fs::create_directories(output);
    for (const auto& entry : engine::SourceFiles(folder)) {
        if (entry.path().extension() != ".svg") continue;
        const fs::path drawn = output / entry.path().filename().replace_extension(".png");
        kept.insert(drawn);
        DrawImage(entry, drawn);
    }
}

}  // namespace

void DrawImage(const fs::path& svg, const fs::path& png) {
    const auto date = fs::last_write_time(svg);  // a changed file from an archive may be older
    // The image carries the date of its source, and any difference, older or newer, means that it
    // has to be drawn again.
    if (!IsMissing(png) && fs::last_write_time(png) == date) return;
    // With density 1, one unit of the file becomes one pixel.
    Image image{.source = svg, .text = ReadValidFile(svg), .density = 1, .drawn = png};
    ReadSize(image);
    DrawSvg(image);
    // Set after drawing, so an image that failed doesn't pass for a current one in the next run.
    fs::last_write_time(png, date);
}

void BakeImages(const fs::path& content, const fs::path& output) {
    const fs::path art = content / "art";
    const fs::path baked = output / "art";
    const fs::path media = output / "media";
    const fs::path cache = output / "cache" / "art";
    fs::create_directories(baked);
    fs::create_directories(cache);
    std::set<fs::path> kept;
    if (fs::exists(art)) {
        // The path below art/ becomes the name of the atlas: art/ui/icons gives ui/icons.atlas.
        for (const auto& entry : engine::SourceFiles(art, engine::Subfolders::Include))
            if (entry.is_directory())
                BakeFolder(entry, entry.path().lexically_relative(art).generic_string(), baked, cache, kept);
    }
    BakeAlone(content / "media", media, kept);
    // Runs only after everything was baked, since an exception before this point leaves the old
    // files alone. The paths are compared as written, so those in the set must start with the same
    // folders as the ones listed here.
    for (const fs::path& folder : {baked, media, cache}) {
        if (!fs::exists(folder)) continue;
        std::vector<fs::path> stale;
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && !kept.contains(entry.path())) stale.push_back(entry);
        // Removed after the iteration, because changing a folder during it may or may not affect
        // what is listed.
        for (const fs::path& file : stale) fs::remove(file);
    }
}
