/*
 * Measures letters and draws them onto texture pages for the painter. FaceOf chooses a font file
 * for each letter: the game's own font, or a font of the device that contains it. Advance and
 * Kerning measure at one large size and return fractions of the font size. Draw renders a letter
 * once per size and style through one of three functions, which all end in PutOnPage, and caches
 * the glyph. Tidy drops pages and glyphs together, so it must not run while a frame that uses them
 * is being collected.
 */
#include "engine/draw/Font.h"

#include <SDL_ttf.h>
#include <boost/interprocess/file_mapping.hpp>
#include <boost/interprocess/mapped_region.hpp>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/draw/Page.h"
#include "engine/draw/SystemFonts.h"

namespace engine {

namespace {
constexpr const char* fontFile = "fonts/Quicksand-Bold.ttf";
// Measurements come in whole pixels, so a large size keeps the rounding error small.
constexpr int measuredPixels = 256;
constexpr int pageSide = 1024;
constexpr int pageHeight = 256;  // unless a letter is higher; creating a large page would delay the frame
constexpr int gap = 1;
constexpr std::size_t maxPages = 32;

// Splits the letter into groups of six bits, from the last byte to the first. U+00E9, for example,
// becomes C3 A9: 0xE9 >> 6 is 3, and 0xE9 & 63 is 0x29.
std::string ToUtf8(char32_t letter) {
    std::string text;
    if (letter < 0x80) {
        text = {static_cast<char>(letter)};
    } else if (letter < 0x800) {
        text = {static_cast<char>(0xC0 | letter >> 6), static_cast<char>(0x80 | (letter & 63))};
    } else if (letter < 0x10000) {
        text = {static_cast<char>(0xE0 | letter >> 12), static_cast<char>(0x80 | (letter >> 6 & 63)),
                static_cast<char>(0x80 | (letter & 63))};
    } else {
        text = {static_cast<char>(0xF0 | letter >> 18), static_cast<char>(0x80 | (letter >> 12 & 63)),
                static_cast<char>(0x80 | (letter >> 6 & 63)), static_cast<char>(0x80 | (letter & 63))};
    }
    return text;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

const std::uint32_t* RowOf(const SDL_Surface& surface, int y) {
    // The pitch is in bytes and may include padding, so the row is found before the cast to
    // pixels.
    return reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
}

// Positions outside the surface count as transparent, so callers may read beyond its edges.
std::uint32_t AlphaAt(const SDL_Surface& surface, int x, int y) {
    return x < 0 || y < 0 || x >= surface.w || y >= surface.h ? 0 : RowOf(surface, y)[x] >> 24;
}

// Draws in white, because plain letters use only the alpha. The result may be null.
Surface Render(TTF_Font* font, char32_t letter) {
    return {TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}), SDL_FreeSurface};
}

// True for control characters, such as joiners, which have no glyph.
bool IsInvisible(char32_t letter) {
    return letter == 0xAD || (letter >= 0x200B && letter <= 0x200F) || (letter >= 0x2028 && letter <= 0x202E) ||
           (letter >= 0x2060 && letter <= 0x206F) || (letter >= 0xFE00 && letter <= 0xFE0F) || letter == 0xFEFF;
}
}  // namespace

Font& Font::Get() {
    static Font font;
    return font;
}

// One font file, opened twice. `measure` keeps its size, while `drawing` changes size with each
// request, so measuring never has to switch sizes.
struct Font::Face {
    explicit Face(const FontFile& font);
    void DrawAt(int pixels, int across);  // `across`: how many times as wide

    using Handle = std::unique_ptr<TTF_Font, void (*)(TTF_Font*)>;
    Handle Open() const;
    std::string path;
    int index;
    boost::interprocess::mapped_region file;  // in memory, because the library reads it again for each glyph
    // Both handles read from `file`, so they must be declared after it: members are destroyed in
    // reverse order, and the fonts are closed while their memory is still mapped.
    Handle measure{nullptr, TTF_CloseFont};
    Handle drawing{nullptr, TTF_CloseFont};
    int drawnPixels = 0, drawnAcross = 1;
    bool coloured;       // contains images of a single size
    float measuredSize;  // font size of `measure`, in pixels
};

// A colour font has only one size.
Font::Face::Face(const FontFile& font)
    : path(font.path), index(font.index), coloured(font.coloured), measuredSize(measuredPixels) {
    namespace ipc = boost::interprocess;
    try {
        // The region stays mapped after the temporary file_mapping is gone.
        file = ipc::mapped_region(ipc::file_mapping(path.c_str(), ipc::read_only), ipc::read_only);
    } catch (const ipc::interprocess_exception& error) {
        LogError("{}: {}", path, error.what());
        // After an error, `measure` may stay null. The functions of Font check this before they
        // use a face.
        return;
    }
    measure = Open();
    drawing = Open();
    if (!measure || !drawing) {
        LogError("{}: {}", path, TTF_GetError());
        return;
    }
    TTF_SetFontHinting(measure.get(), TTF_HINTING_NONE);
    TTF_SetFontHinting(drawing.get(), TTF_HINTING_LIGHT);
    // The images have a fixed size whatever was requested, so their real height is the basis for
    // scaling.
    if (coloured) measuredSize = static_cast<float>(TTF_FontHeight(measure.get()));
}

Font::Face::Handle Font::Face::Open() const {
    SDL_RWops* reader = SDL_RWFromConstMem(file.get_address(), static_cast<int>(file.get_size()));
    // The 1 makes SDL_ttf close the reader together with the font. The mapped memory still belongs
    // to the face.
    return {TTF_OpenFontIndexRW(reader, 1, measuredPixels, index), TTF_CloseFont};
}

Font::Font() {
    const auto file = Content::Locate(fontFile);
    if (!file || TTF_Init() != 0) {
        LogError("Can't load the font {}, so texts are invisible", fontFile);
        // `faces` stays empty, so FaceOf returns null for each letter, and nothing is measured or
        // drawn.
        return;
    }
    faces.push_back(std::make_unique<Face>(FontFile{file->string()}));
    TTF_Font* own = faces.front()->measure.get();
    if (!own) return;
    // Stored as a fraction of the font size, to be multiplied by the size of a text.
    ascent = static_cast<float>(TTF_FontAscent(own)) / measuredPixels;
    lineHeight = static_cast<float>(TTF_FontLineSkip(own)) / measuredPixels;
}

Font::~Font() = default;

Font::Face* Font::FaceOf(char32_t letter) {
    if (faces.empty() || !faces.front()->measure || IsInvisible(letter)) return nullptr;
    // Starts with the game's own font and replaces it only if a fallback is found. Otherwise the
    // own font stays entered, so the search and its warning happen once per letter.
    const auto [known, isNew] = faceOf.try_emplace(letter, faces.front().get());
    if (isNew && !TTF_GlyphIsProvided32(known->second->measure.get(), letter))
        if (Face* other = FindFallback(letter)) known->second = other;
    return known->second;
}

Font::Face* Font::FindFallback(char32_t letter) {
    const std::optional<FontFile> file = FindFontWith(letter);
    if (!file) {
        LogWarning("No font on this device contains the character {} (U+{:04X})", ToUtf8(letter),
                   static_cast<std::uint32_t>(letter));
        return nullptr;
    }
    // Several letters may share a fallback file. One that failed to load stays in the list as
    // well, so it isn't opened again for each letter.
    for (const auto& face : faces)
        if (face->path == file->path && face->index == file->index) return face->measure ? face.get() : nullptr;
    LogInfo("Drawing characters such as {} with {}", ToUtf8(letter), file->path);
    // Each face has its own allocation, because `faceOf` keeps plain pointers that must survive
    // when the vector grows.
    faces.push_back(std::make_unique<Face>(*file));
    return faces.back()->measure ? faces.back().get() : nullptr;
}

float Font::Advance(char32_t letter) {
    // A letter without a face keeps the advance 0, which is cached like any other.
    const auto [known, isNew] = advances.try_emplace(letter);
    if (!isNew) return known->second;
    if (const Face* face = FaceOf(letter)) {
        int advance = 0;
        TTF_GlyphMetrics32(face->measure.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
        // An advance of 128 pixels at a measured size of 256 gives 0.5, half the font size.
        known->second = static_cast<float>(advance) / face->measuredSize;
    }
    return known->second;
}

// The library applies kerning, but doesn't report it. So measure how much narrower a pair is than its two letters.
float Font::Kerning(char32_t left, char32_t right) {
    if (left <= U' ' || right <= U' ') return 0;
    const Face* face = FaceOf(left);
    // Only pairs within the game's own font are kerned. Width and Overhang rely on this, as they
    // always measure with the first face.
    if (!face || face != faces.front().get() || face != FaceOf(right)) return 0;
    // The left letter is in the upper half of the key, so "AV" and "VA" have separate entries.
    const auto [known, isNew] = kernings.try_emplace(static_cast<std::uint64_t>(left) << 32 | right);
    if (isNew) {
        const float pair = static_cast<float>(Width(left, right) - Overhang(left)) / measuredPixels;
        const float last = static_cast<float>(Width(right) - Overhang(right)) / measuredPixels;
        // If a pair is 300 pixels wide, the left letter advances by 160 and the right one is 150
        // wide, the result is (300 - 160 - 150) / 256, about -0.04. The right letter counts with
        // its width instead of its advance, because the pair also ends at its edge.
        known->second = pair - Advance(left) - last;
    }
    return known->second;
}

int Font::Width(char32_t first, char32_t second) {
    int width = 0;
    TTF_SizeUTF8(faces.front()->measure.get(), (ToUtf8(first) + (second ? ToUtf8(second) : "")).c_str(), &width,
                 nullptr);
    return width;
}

// How far a letter extends to the left of its origin. The library adds this to the width of a text for its first
// letter.
int Font::Overhang(char32_t letter) {
    int left = 0;
    TTF_GlyphMetrics32(faces.front()->measure.get(), letter, &left, nullptr, nullptr, nullptr, nullptr);
    // A left edge at -3 gives 3. A letter that starts at or after its origin gives 0.
    return std::max(0, -left);
}

void Font::Tidy() {
    if (pages.size() <= maxPages) return;
    // Glyphs point to pages, so neither may outlive the other. The position for the next glyph
    // needs no reset, since PutOnPage starts a new page when there is none. The new edition tells
    // glyphs from before and after apart.
    glyphs.clear();
    pages.clear();
    ++edition;
}

const Font::Glyph& Font::Draw(char32_t letter, int pixels, const GlyphStyle& glyphStyle) {
    // Hollow takes the lowest bit, the quarters (0 to 3) the next two, and the outline the rest: a
    // hollow letter with an outline of 2 gives 2 << 3 | 1 = 17. In the key below, this has to stay
    // under 16 bits, as the size starts at bit 16 and the letter at bit 32.
    const int styleBits = glyphStyle.outline << 3 | glyphStyle.quarters << 1 | static_cast<int>(glyphStyle.hollow);
    const auto [known, isNew] =
        glyphs.try_emplace(static_cast<std::uint64_t>(letter) << 32 | static_cast<std::uint64_t>(pixels) << 16 |
                           static_cast<std::uint64_t>(styleBits));
    Glyph& glyph = known->second;
    // Spaces, invisible characters and glyphs that are already known need no drawing. A letter
    // that couldn't be drawn stays cached as an empty glyph and isn't tried again.
    Face* face = isNew && letter > U' ' ? FaceOf(letter) : nullptr;
    if (!face) return glyph;
    // Images of a colour font have their own look, so outline, hollow and quarters are ignored for
    // them.
    if (face->coloured)
        DrawColorGlyph(*face, letter, pixels, glyph);
    else if (glyphStyle.quarters > 0)
        DrawBetweenPixels(*face, letter, pixels, glyphStyle.quarters, glyph);
    else
        DrawLetter(*face, letter, pixels, glyphStyle, glyph);
    return glyph;
}

void Font::Face::DrawAt(int pixels, int across) {
    if (drawnPixels == pixels && drawnAcross == across) return;
    constexpr unsigned plainDensity = 72;
    // At 72 dots per inch, a point is one pixel. With `across` = 4, only the horizontal density
    // rises, to 288, so letters get four times as wide but no higher.
    TTF_SetFontSizeDPI(drawing.get(), drawnPixels = pixels, plainDensity * static_cast<unsigned>(drawnAcross = across),
                       plainDensity);
}

void Font::DrawLetter(Face& face, char32_t letter, int pixels, const GlyphStyle& glyphStyle, Glyph& glyph) {
    TTF_Font* font = face.drawing.get();
    face.DrawAt(pixels, 1);
    // The outline is a lasting setting of the font, perhaps left over from the last glyph. It must
    // be 0 for the metrics and the plain letter, and is set only afterwards.
    TTF_SetFontOutline(font, 0);
    const int baseLine = TTF_FontAscent(font);
    int left = 0;
    TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    const Surface plain = glyphStyle.hollow ? Render(font, letter) : Surface(nullptr, SDL_FreeSurface);
    TTF_SetFontOutline(font, glyphStyle.outline);
    const Surface surface = Render(font, letter);
    if (!surface) return;

    Pixels image(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y)
        for (int x = 0; x < surface->w; ++x) {
            // Blend softly at the edge, where the letter and its outline each cover a part of the pixel.
            const std::uint32_t covered = plain ? AlphaAt(*plain, x - glyphStyle.outline, y - glyphStyle.outline) : 0;
            // Removes the inside of a hollow letter. Where the plain letter covers 255, nothing
            // remains; at 128, 255 - 64 = 191 remains of a full outline. The multiplication copies
            // the value into all four bytes, which is white with premultiplied alpha. The outlined
            // image is larger on each side, hence the offset above.
            image.Row(y)[x] = AlphaAt(*surface, x, y) * (255 - covered * covered / 255) / 255 * 0x01010101u;
        }
    // The corner is relative to the origin of the letter on the baseline, with y pointing down, so
    // the top of the image is negative.
    PutCropped(image,
               {static_cast<float>(std::min(0, left) - glyphStyle.outline),
                static_cast<float>(-baseLine - glyphStyle.outline)},
               glyph);
}

// Small letters look uneven on whole pixels. So draw them four times as wide, and shrink them with the right offset.
void Font::DrawBetweenPixels(Face& face, char32_t letter, int pixels, int quarters, Glyph& glyph) {
    constexpr int parts = 4;
    TTF_Font* font = face.drawing.get();
    face.DrawAt(pixels, parts);
    TTF_SetFontOutline(font, 0);
    int left = 0;
    TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    const Surface wide = Render(font, letter);
    if (!wide) return;
    const int first = std::min(0, left) + quarters;
    // Rounds down also below zero, where an integer division would round up. With left = -3 and
    // quarters = 2, `first` is -1, the column is -1 and `blank` is 3: the image starts one pixel
    // to the left, with three empty quarters.
    const int column = static_cast<int>(std::floor(static_cast<float>(first) / parts));
    const int blank = first - column * parts;
    // Rounds up, so the last quarters aren't cut off: a width of 10 with 3 blank ones needs (10 +
    // 3 + 3) / 4 = 4 pixels.
    Pixels image((wide->w + blank + parts - 1) / parts, wide->h);
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            std::uint32_t sum = 0;
            // Averages four neighbouring columns. The first and last pixel may reach beyond the
            // wide image, where AlphaAt returns 0.
            for (int part = 0; part < parts; ++part) sum += AlphaAt(*wide, x * parts + part - blank, y);
            image.Row(y)[x] = sum / parts * 0x01010101u;
        }
    PutCropped(image, {static_cast<float>(column), static_cast<float>(-TTF_FontAscent(font))}, glyph);
}

void Font::PutCropped(const Pixels& image, Vec2 corner, Glyph& glyph) {
    const auto isEmpty = [&image](int y) {
        return std::all_of(image.Row(y), image.Row(y) + image.width, [](std::uint32_t pixel) { return !pixel; });
    };
    int top = 0, bottom = image.height;
    while (top < bottom && isEmpty(top)) ++top;
    while (top < bottom && isEmpty(bottom - 1)) --bottom;
    // An image without any visible pixel takes no space on a page.
    if (bottom <= top) return;
    Pixels cropped(image.width, bottom - top);
    for (int y = top; y < bottom; ++y) std::copy_n(image.Row(y), image.width, cropped.Row(y - top));
    PutOnPage(cropped, glyph);
    glyph.size = glyph.source.size;
    // The source includes the transparent border, so the corner moves by one pixel to the left and
    // up. Cropped rows move it down again: with three empty rows, by 3 - 1 = 2.
    glyph.corner = corner + Vec2{-1, static_cast<float>(top - 1)};
}

// Draws a letter of a colour font. It stands on the baseline like a capital letter, but is slightly larger.
void Font::DrawColorGlyph(Face& face, char32_t letter, int pixels, Glyph& glyph) {
    const Surface surface = Render(face.drawing.get(), letter);
    if (!surface) return;
    // Rounds both sides up to even numbers, so that the image can be halved at least once.
    Pixels image(surface->w + surface->w % 2, surface->h + surface->h % 2);
    for (int y = 0; y < surface->h; ++y) {
        for (int x = 0; x < surface->w; ++x) {
            const std::uint32_t pixel = RowOf(*surface, y)[x];
            image.Row(y)[x] = Premultiplied(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255, pixel >> 24);
        }
    }
    float scale = static_cast<float>(pixels) / face.measuredSize;
    // Halves the image until the rest of the scaling is less than a factor of two, since a texture
    // filter would skip pixels beyond that. From 128 to 24 pixels, the scale goes from 0.1875 over
    // 0.375 to 0.75. An odd side ends this early, and `scale` covers the remainder.
    for (; scale <= 0.5f && image.width % 2 == 0 && image.height % 2 == 0; scale *= 2) image = Halved(image);
    PutOnPage(image, glyph);
    glyph.size = glyph.source.size * scale;
    glyph.corner = {0, -0.85f * static_cast<float>(pixels)};
    glyph.coloured = true;
}

// Leaves one transparent pixel around the glyph for the texture filter, and one more as a gap to its neighbours.
void Font::PutOnPage(const Pixels& image, Glyph& glyph) {
    const int width = image.width + 2, height = image.height + 2;
    // A glyph that is too large for a page stays without one.
    if (width + gap > pageSide || height + gap > pageSide) return;
    // Glyphs fill a page in rows from left to right. A full row is followed by one that starts
    // below its highest glyph.
    if (nextX + width + gap > pageSide) nextX = gap, nextY += rowHeight, rowHeight = 0;
    // Only the last page is filled further. A glyph of height 300 gets a page of max(256, 302) =
    // 302, just enough for it and the gaps.
    if (pages.empty() || nextY + height + gap > pages.back()->Height()) {
        pages.push_back(std::make_unique<Page>(Pixels(pageSide, std::max(pageHeight, height + 2 * gap)), 1));
        nextX = nextY = gap, rowHeight = 0;
    }
    Page& page = *pages.back();
    // The offset of 1 in both directions leaves the transparent border free.
    for (int y = 0; y < image.height; ++y)
        std::copy_n(image.Row(y), image.width, page.Edit().Row(nextY + 1 + y) + nextX + 1);
    page.Changed();
    glyph.page = &page;
    glyph.source = {{static_cast<float>(nextX), static_cast<float>(nextY)},
                    {static_cast<float>(width), static_cast<float>(height)}};
    nextX += width + gap;
    rowHeight = std::max(rowHeight, height + gap);
}

}  // namespace engine
