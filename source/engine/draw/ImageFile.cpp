#include "engine/draw/ImageFile.h"

#include <SDL_image.h>
#include <memory>

namespace engine {

namespace {
constexpr int longestSide = 16384;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
std::uint32_t* Row(const Surface& surface, int y) {
    return reinterpret_cast<std::uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
}
}  // namespace

Pixels DecodeImage(std::string_view bytes) {
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!loaded || loaded->w > longestSide || loaded->h > longestSide) return {};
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
                return alpha == 0 ? 0 : std::min(255u, (colour >> shift & 255) * 255 / alpha) << shift;
            };
            Row(surface, y)[x] = alpha << 24 | plain(16) | plain(8) | plain(0);
        }
    }
    return IMG_SavePNG(surface.get(), file.string().c_str()) == 0;
}

}  // namespace engine
