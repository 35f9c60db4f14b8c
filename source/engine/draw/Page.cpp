/*
 * Holds an image and its successively halved copies, either mapped from a baked file or built from
 * given pixels, and tells which copy suits a size and whether a part is opaque. Both constructors
 * fill the same table of levels, so the queries need not know where the pixels live. The levels
 * merely point into the mapping or the owned vectors, so these must stay in place as long as the
 * page.
 */
#include "engine/draw/Page.h"

#include <algorithm>
#include <atomic>
#include <boost/interprocess/file_mapping.hpp>
#include <boost/interprocess/mapped_region.hpp>
#include <cmath>

#include "engine/core/Exception.h"

namespace engine {

namespace {
std::uint32_t NextId() {
    static std::atomic<std::uint32_t> last = 0;  // large images are decoded on worker threads
    return ++last;
}
}  // namespace

Page::Page(const std::filesystem::path& file) : levelCount(pageLevels), id(NextId()) {
    namespace ipc = boost::interprocess;
    // The mapping stays valid after the temporary `file_mapping` is gone.
    mapped =
        std::make_unique<ipc::mapped_region>(ipc::file_mapping(file.string().c_str(), ipc::read_only), ipc::read_only);
    const auto* header = static_cast<const PageFileHeader*>(mapped->get_address());
    const auto* pixels = reinterpret_cast<const std::uint32_t*>(header + 1);
    std::size_t size = sizeof(PageFileHeader);
    // The size is tested first, so that the header is not read from a file too short to hold it.
    if (mapped->get_size() < size || !header->IsValid() || header->width <= 0 || header->height <= 0)
        throw FormatException("not a baked page: " + file.string());
    // This computes addresses without reading pixels, so the size can be checked afterwards. A
    // page of 64 x 32 needs 2048 + 512 + 128 + 32 pixels, or 10896 bytes with the header.
    for (int i = 0; i < levelCount; ++i) {
        Level& level = levels[static_cast<std::size_t>(i)] = {pixels, header->width >> i, header->height >> i};
        const std::size_t count = static_cast<std::size_t>(level.width) * static_cast<std::size_t>(level.height);
        pixels += count;
        size += count * sizeof(std::uint32_t);
    }
    if (mapped->get_size() < size) throw FormatException("the baked page is incomplete: " + file.string());
}

Page::Page(Pixels pixels, int levelCount) : levelCount(levelCount), id(NextId()) {
    owned[0] = std::move(pixels);
    for (std::size_t i = 0; i < static_cast<std::size_t>(levelCount); ++i) {
        if (i > 0) owned[i] = Halved(owned[i - 1]);
        levels[i] = {owned[i].data.data(), owned[i].width, owned[i].height};
    }
}

// Defined here because the header only declares `mapped_region`, and destroying it needs the full
// type.
Page::~Page() = default;

// Images look best if they are shrunk from a copy that is at most 1.5 times too large.
int Page::LevelFor(float length, float shown) const {
    const float shrink = std::max(length / std::max(shown, 1e-3f), 1.0f);
    // A shrink of 1.5 gives 0.58 + 0.4, so level 0. A shrink of 1.6 gives 0.68 + 0.4, so level 1.
    return std::min(static_cast<int>(std::log2(shrink) + 0.4f), levelCount - 1);
}

// Looks at the smallest copy, and one pixel further than the part, because filters read neighbouring pixels.
bool Page::IsOpaque(const Rect& part) const {
    const Level& level = levels[static_cast<std::size_t>(levelCount - 1)];
    const float scale = 1.0f / static_cast<float>(1 << (levelCount - 1));
    // At an eighth of the size, a part from 16 to 32 becomes 2 to 4, and columns 1 to 5 are
    // tested.
    const int left = std::max(static_cast<int>(part.position.x * scale) - 1, 0);
    const int top = std::max(static_cast<int>(part.position.y * scale) - 1, 0);
    const int right = std::min(static_cast<int>(part.Right() * scale) + 2, level.width);
    const int bottom = std::min(static_cast<int>(part.Top() * scale) + 2, level.height);
    for (int y = top; y < bottom; ++y) {
        const std::uint32_t* row = level.pixels + std::ptrdiff_t(y) * level.width;
        if (!std::all_of(row + left, row + right, [](std::uint32_t pixel) { return pixel >> 24 == 255; })) return false;
    }
    return true;
}

}  // namespace engine
