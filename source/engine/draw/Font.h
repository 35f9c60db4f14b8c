#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Page;

// Provides the glyphs of the game's font: their measurements, and their images in the sizes that are shown. Characters
// that the font doesn't contain come from fonts of the device.
class Font {
public:
    struct Glyph {
        const Page* page = nullptr;  // `nullptr` for spaces
        Rect source;
        Vec2 corner;  // upper left corner from the origin on the baseline, in pixels, y pointing down
        Vec2 size;
        bool coloured = false;  // has its own colours, whatever the colour of the text
    };

    static Font& Get();

    // As fractions of the font size.
    float Advance(char32_t letter);
    float Kerning(char32_t left, char32_t right);
    float Ascent() const { return ascent; }
    float LineHeight() const { return lineHeight; }

    struct GlyphStyle {
        int outline = 0;      // by how many pixels the letter is thickened
        bool hollow = false;  // without the area of the plain letter, so that it doesn't show through when faded
        int quarters = 0;     // quarters of a pixel by which it is shifted right; not for outlines
    };
    // Returns a white glyph.
    const Glyph& Draw(char32_t letter, int pixels, const GlyphStyle& glyphStyle);
    // Deletes the images of all glyphs if there are too many. Never draw glyphs from an older edition.
    void Tidy();
    int Edition() const { return edition; }

private:
    struct Face;

    Font();
    ~Font();
    // Returns `nullptr` for characters that are never visible.
    Face* FaceOf(char32_t letter);
    Face* FindFallback(char32_t letter);
    int Width(char32_t first, char32_t second = 0);
    int Overhang(char32_t letter);
    void DrawLetter(Face& face, char32_t letter, int pixels, const GlyphStyle& glyphStyle, Glyph& glyph);
    void DrawBetweenPixels(Face& face, char32_t letter, int pixels, int quarters, Glyph& glyph);
    void PutCropped(const Pixels& image, Vec2 corner, Glyph& glyph);
    void DrawColorGlyph(Face& face, char32_t letter, int pixels, Glyph& glyph);
    void PutOnPage(const Pixels& image, Glyph& glyph);

    std::vector<std::unique_ptr<Face>> faces;  // the game's own font first
    std::unordered_map<char32_t, Face*> faceOf;
    float ascent = 0.8f;
    float lineHeight = 1.2f;
    std::unordered_map<char32_t, float> advances;
    std::unordered_map<std::uint64_t, float> kernings;
    std::unordered_map<std::uint64_t, Glyph> glyphs;
    std::vector<std::unique_ptr<Page>> pages;
    int nextX = 0, nextY = 0, rowHeight = 0;
    int edition = 0;
};

}  // namespace engine
