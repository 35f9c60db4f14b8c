#include "engine/draw/Font.h"

#include <SDL_ttf.h>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/draw/Page.h"

namespace engine {

namespace {
constexpr const char* fontFile = "fonts/Quicksand-Bold.ttf";
constexpr int measuredPixels = 256;
constexpr int pageSide = 1024;
constexpr int gap = 1;
constexpr std::size_t mostPages = 8;

std::string ToUtf8(char32_t letter) {
    std::string text;
    if (letter < 0x80) {
        text = {char(letter)};
    } else if (letter < 0x800) {
        text = {char(0xC0 | letter >> 6), char(0x80 | (letter & 63))};
    } else if (letter < 0x10000) {
        text = {char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 63)), char(0x80 | (letter & 63))};
    } else {
        text = {char(0xF0 | letter >> 18), char(0x80 | (letter >> 12 & 63)), char(0x80 | (letter >> 6 & 63)),
                char(0x80 | (letter & 63))};
    }
    return text;
}
}  // namespace

Font& Font::Get() {
    static Font font;
    return font;
}

Font::Font() : measure(nullptr, TTF_CloseFont), drawing(nullptr, TTF_CloseFont) {
    const auto file = Content::Locate(fontFile);
    if (!file || TTF_Init() != 0) {
        LogError("The font {} is missing: texts stay invisible.", fontFile);
        return;
    }
    measure.reset(TTF_OpenFont(file->string().c_str(), measuredPixels));
    drawing.reset(TTF_OpenFont(file->string().c_str(), measuredPixels));
    if (!measure || !drawing) {
        LogError("{}: {}", fontFile, TTF_GetError());
        return;
    }
    TTF_SetFontHinting(measure.get(), TTF_HINTING_NONE);
    TTF_SetFontHinting(drawing.get(), TTF_HINTING_LIGHT);
    ascent = float(TTF_FontAscent(measure.get())) / measuredPixels;
    lineHeight = float(TTF_FontLineSkip(measure.get())) / measuredPixels;
}

float Font::Advance(char32_t letter) {
    const auto [known, isNew] = advances.try_emplace(letter);
    if (isNew && measure) {
        int advance = 0;
        TTF_GlyphMetrics32(measure.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
        known->second = float(advance) / measuredPixels;
    }
    return known->second;
}

// The shaper knows kerning that the library doesn't tell: it is what a pair is narrower than its letters.
float Font::Kerning(char32_t left, char32_t right) {
    if (!measure || left <= U' ' || right <= U' ') return 0;
    const auto [known, isNew] = kernings.try_emplace(std::uint64_t(left) << 32 | right);
    if (isNew) {
        const float pair = float(Width(left, right) - Overhang(left)) / measuredPixels;
        const float last = float(Width(right) - Overhang(right)) / measuredPixels;
        known->second = pair - Advance(left) - last;
    }
    return known->second;
}

int Font::Width(char32_t first, char32_t second) {
    int width = 0;
    TTF_SizeUTF8(measure.get(), (ToUtf8(first) + (second ? ToUtf8(second) : "")).c_str(), &width, nullptr);
    return width;
}

// How far a letter begins to the left of its origin: a text's width counts it for the first one.
int Font::Overhang(char32_t letter) {
    int left = 0;
    TTF_GlyphMetrics32(measure.get(), letter, &left, nullptr, nullptr, nullptr, nullptr);
    return std::max(0, -left);
}

void Font::Tidy() {
    if (pages.size() <= mostPages) return;
    glyphs.clear();
    pages.clear();
    ++edition;
}

const Font::Glyph& Font::Draw(char32_t letter, int pixels, int outline) {
    const auto [known, isNew] =
        glyphs.try_emplace(std::uint64_t(letter) << 32 | std::uint64_t(pixels) << 16 | std::uint64_t(outline));
    Glyph& glyph = known->second;
    if (!isNew || !drawing || letter <= U' ') return glyph;

    TTF_Font* font = drawing.get();
    if (drawnPixels != pixels) TTF_SetFontSize(font, drawnPixels = pixels);
    TTF_SetFontOutline(font, 0);
    const int baseLine = TTF_FontAscent(font);
    int left = 0;
    TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    TTF_SetFontOutline(font, outline);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255});
    if (!surface) return glyph;

    const auto alpha = [surface](int x, int y) {
        return reinterpret_cast<std::uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch)[x] >> 24;
    };
    int top = surface->h, bottom = 0;
    for (int y = 0; y < surface->h; ++y) {
        for (int x = 0; x < surface->w; ++x) {
            if (alpha(x, y) == 0) continue;
            top = std::min(top, y);
            bottom = y + 1;
            break;
        }
    }
    // One transparent pixel around it for the filter, and one more as a gap to the neighbours.
    const int width = surface->w + 2, height = std::max(0, bottom - top) + 2;
    if (height > 2 && width + gap <= pageSide && height + gap <= pageSide) {
        if (nextX + width + gap > pageSide) nextX = gap, nextY += rowHeight, rowHeight = 0;
        if (pages.empty() || nextY + height + gap > pageSide) {
            pages.push_back(std::make_unique<Page>(Pixels(pageSide, pageSide), 1));
            nextX = nextY = gap, rowHeight = 0;
        }
        Page& page = *pages.back();
        for (int y = top; y < bottom; ++y)
            for (int x = 0; x < surface->w; ++x)
                page.Edit().Row(nextY + 1 + y - top)[nextX + 1 + x] = alpha(x, y) * 0x01010101u;
        page.Changed();
        glyph.page = &page;
        glyph.source = {{float(nextX), float(nextY)}, {float(width), float(height)}};
        glyph.corner = {float(std::min(0, left) - outline - 1), float(top - baseLine - outline - 1)};
        nextX += width + gap;
        rowHeight = std::max(rowHeight, height + gap);
    }
    SDL_FreeSurface(surface);
    return glyph;
}

}  // namespace engine
