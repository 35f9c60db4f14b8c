/*
 * Converts between image files and pixels whose colours are multiplied by their alpha. DecodeImage
 * first reads the size from the raw bytes and refuses images that are too large before SDL_image
 * allocates memory for them. WritePng goes the other way and divides the alpha out again, because
 * PNG stores plain colours.
 */
#include "engine/draw/ImageFile.h"

#include <SDL_image.h>
#include <memory>

namespace engine {

namespace {
constexpr int maxSide = 16384;
// At 4 bytes per pixel this is 64 MiB. An image of the full 16384 pixels in width may be 1024
// high.
constexpr std::int64_t maxPixels = 4096 * 4096;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
std::uint32_t* Row(const Surface& surface, int y) {
    // The pitch counts bytes and may include padding, so the offset is added before the cast to
    // pixels.
    return reinterpret_cast<std::uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
}

// Reads a big-endian integer. Bytes beyond the end count as 0.
std::uint32_t NumberAt(std::string_view bytes, std::size_t at, std::size_t length) {
    std::uint32_t number = 0;
    for (std::size_t index = at; index < at + length; ++index)
        number = number << 8 | static_cast<unsigned char>(index < bytes.size() ? bytes[index] : 0);
    return number;
}

struct ImageSize {
    std::uint32_t width = 0, height = 0;
    bool CanBeDrawn() const {
        return width > 0 && height > 0 && width <= maxSide && height <= maxSide &&
               std::int64_t{width} * height <= maxPixels;
    }
};

constexpr std::string_view pngBegin = "\x89PNG\r\n\x1a\n";
constexpr std::string_view jpegBegin = "\xff\xd8\xff";

// Finds the size in the first segment that starts an image, whatever its encoding.
ImageSize JpegSize(std::string_view bytes) {
    for (std::size_t at = 2; at + 1 < bytes.size();) {
        const std::uint32_t mark = NumberAt(bytes, at + 1, 1);
        if (bytes[at] != '\xff' || mark == 0xff) {  // padding
            ++at;
            continue;
        }
        const bool isAlone = mark <= 0x01 || (mark >= 0xd0 && mark <= 0xd8);
        const bool hasTables = mark == 0xc4 || mark == 0xc8 || mark == 0xcc;
        if (mark >= 0xc0 && mark <= 0xcf && !hasTables) return {NumberAt(bytes, at + 7, 2), NumberAt(bytes, at + 5, 2)};
        // A segment's length includes its own two bytes but not the mark. Even a length of 0 moves
        // on by 2, so the loop ends.
        at += 2 + (isAlone ? 0 : NumberAt(bytes, at + 2, 2));
    }
    return {};
}

// Reads only the size. A small file may contain an image that would take gigabytes.
ImageSize SizeOf(std::string_view bytes) {
    if (bytes.starts_with(pngBegin)) return {NumberAt(bytes, 16, 4), NumberAt(bytes, 20, 4)};
    return bytes.starts_with(jpegBegin) ? JpegSize(bytes) : ImageSize();
}

}  // namespace

Pixels DecodeImage(std::string_view bytes) {
    // Unknown formats have the size 0 x 0 and are refused here as well.
    if (!SizeOf(bytes).CanBeDrawn()) return {};
    // The final 1 lets SDL_image close the stream, even if decoding fails.
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1),
                         SDL_FreeSurface);
    // The decoder's size may differ from the one found in the header, so it is checked again.
    if (!loaded ||
        !ImageSize{static_cast<std::uint32_t>(loaded->w), static_cast<std::uint32_t>(loaded->h)}.CanBeDrawn())
        return {};
    const Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_ARGB8888, 0), SDL_FreeSurface);
    if (!surface) return {};
    Pixels pixels(surface->w, surface->h);
    for (int y = 0; y < pixels.height; ++y) {
        const std::uint32_t* from = Row(surface, y);
        for (int x = 0; x < pixels.width; ++x)
            pixels.Row(y)[x] = Premultiplied(from[x] >> 16 & 255, from[x] >> 8 & 255, from[x] & 255, from[x] >> 24);
    }
    return pixels;
}

bool WritePng(const Pixels& pixels, const std::filesystem::path& file) {
    const Surface surface(SDL_CreateRGBSurfaceWithFormat(0, pixels.width, pixels.height, 32, SDL_PIXELFORMAT_ARGB8888),
                          SDL_FreeSurface);
    if (!surface) return false;
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            const std::uint32_t colour = pixels.Row(y)[x], alpha = colour >> 24;
            const auto plain = [colour, alpha](int shift) {
                // Alpha 128 and a channel of 64 give 64 * 255 / 128 = 127. The limit keeps a
                // channel brighter than its alpha from spilling into its neighbour.
                return alpha == 0 ? 0 : std::min(255u, (colour >> shift & 255) * 255 / alpha) << shift;
            };
            Row(surface, y)[x] = alpha << 24 | plain(16) | plain(8) | plain(0);
        }
    }
    return IMG_SavePNG(surface.get(), file.string().c_str()) == 0;
}

}  // namespace engine
