#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Page;

// The game's letters: their measures, and their pictures at the sizes in which they are shown. What its own font lacks
// comes from the fonts of the machine.
class Font {
public:
    struct Glyph {
        const Page* page = nullptr;  // none for blanks
        Rect source;
        Vec2 corner;  // the upper left one, from the origin on the base line; in pixels, y downwards
        Vec2 size;
        bool coloured = false;  // by itself, whatever the text's colour
    };

    static Font& Get();

    // In parts of the font's size.
    float Advance(char32_t letter);
    float Kerning(char32_t left, char32_t right);
    float Ascent() const { return ascent; }
    float LineHeight() const { return lineHeight; }

    struct Cut {
        int outline = 0;      // the width by which it is thickened, in pixels
        bool hollow = false;  // without what the plain letter covers, so that nothing shines through a faded one
        int quarters = 0;     // of a pixel, by which it is drawn further right; not for outlines
    };
    // White.
    const Glyph& Draw(char32_t letter, int pixels, const Cut& cut);
    // Forgets the pictures when they have become too many. Glyphs of another edition must not be drawn.
    void Tidy();
    int Edition() const { return edition; }

private:
    struct Face;

    Font();
    ~Font();
    // None for what has no picture anywhere.
    Face* FaceOf(char32_t letter);
    Face* Borrow(char32_t letter);
    int Width(char32_t first, char32_t second = 0);
    int Overhang(char32_t letter);
    void DrawLetter(Face& face, char32_t letter, int pixels, const Cut& cut, Glyph& glyph);
    void DrawBetweenPixels(Face& face, char32_t letter, int pixels, int quarters, Glyph& glyph);
    void PutCropped(const Pixels& picture, Vec2 corner, Glyph& glyph);
    void DrawPicture(Face& face, char32_t letter, int pixels, Glyph& glyph);
    void PutOnPage(const Pixels& picture, Glyph& glyph);

    std::vector<std::unique_ptr<Face>> faces;  // the game's own first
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
