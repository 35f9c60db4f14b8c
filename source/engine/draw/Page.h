#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace boost::interprocess {
class mapped_region;
}

namespace engine {

// An image that contains many sprites or glyphs, together with smaller copies of itself. Pixels.h explains the layout.
class Page {
public:
    struct Level {
        const std::uint32_t* pixels;
        int width;
        int height;
    };

    // Maps a baked page into memory. Its pixels are only read when they are drawn.
    explicit Page(const std::filesystem::path& file);
    // Takes over the pixels. Set `levels` to 1 if the page is always drawn at its own size.
    explicit Page(Pixels pixels, int levels = pageLevels);
    ~Page();

    int Width() const { return levels[0].width; }
    int Height() const { return levels[0].height; }
    const Level& GetLevel(int index) const { return levels[static_cast<std::size_t>(index)]; }

    // Returns the copy to use if an image of `length` pixels is shown on `shown` pixels.
    int LevelFor(float length, float shown) const;
    // True if this part has no transparent pixels. Ignores differences that nobody can see.
    bool IsOpaque(const Rect& part) const;

    // For pages that grow, such as those with glyphs. Write to the pixels, then call Changed so that renderers update
    // them.
    Pixels& Edit() { return owned[0]; }
    void Changed() { ++revision; }
    std::uint32_t Revision() const { return revision; }
    std::uint32_t Id() const { return id; }
    // Expires with the page, so that renderers can drop their textures.
    std::weak_ptr<const void> Life() const { return life; }

private:
    std::array<Level, pageLevels> levels{};
    int levelCount = 0;
    std::array<Pixels, pageLevels> owned;
    std::unique_ptr<boost::interprocess::mapped_region> mapped;
    std::uint32_t id;
    std::uint32_t revision = 0;
    const std::shared_ptr<const void> life = std::make_shared<char>();
};

}  // namespace engine
