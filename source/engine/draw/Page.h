#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>

#include "engine/draw/Pixels.h"

namespace boost::interprocess {
class mapped_region;
}

namespace engine {

// Pixels that quads are drawn from, with their smaller copies. See Pixels.h for how pictures stand on it.
class Page {
public:
    struct Level {
        const std::uint32_t* pixels;
        int width;
        int height;
    };

    // Maps a baked page: nothing is read before it is drawn.
    explicit Page(const std::filesystem::path& file);
    // Takes pixels over; `levels` may be 1 for what is always drawn at its own size.
    explicit Page(Pixels pixels, int levels = pageLevels);
    ~Page();

    int Width() const { return levels[0].width; }
    int Height() const { return levels[0].height; }
    const Level& GetLevel(int index) const { return levels[std::size_t(index)]; }

    // The copy to take for a picture of `length` pixels that is shown on `shown`.
    int LevelFor(float length, float shown) const;

    // For pages that grow, glyphs for instance: the pixels may be written, then `Changed` says so to renderers.
    Pixels& Edit() { return owned[0]; }
    void Changed() { ++revision; }
    std::uint32_t Revision() const { return revision; }
    std::uint32_t Id() const { return id; }
    // Expires with the page, for whoever keeps something of it.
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
