/*
 * Draws the quads of a frame with SDL's renderer, in as few draw calls as their order allows. Draw
 * turns each quad into a convex shape, cuts it where its clip fades, and lets AddShape append it
 * to the shared vertices and indices. Flush sends these with the current texture and blend mode,
 * so it has to run before the texture, the blend mode or the clip rectangle changes. TextureOf
 * uploads the levels of pages when they are first needed or have changed, and DropUnused deletes
 * old ones after the frame is presented.
 */
#include "engine/draw/GpuRenderer.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/Page.h"
#include "engine/draw/Painter.h"

#ifdef __SANITIZE_ADDRESS__
// The leak checker of g++ 12 and 13 misreads the thread-local memory of OpenGL drivers, and crashes in one of 256 runs.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace engine {

namespace {

// Counted in calls of Draw, not in time: about ten seconds at 60 frames per second.
constexpr long framesToKeep = 600;

// Returns the name of the graphics processor, such as "Mali-G72", or an empty string if it is unknown.
std::string ProcessorName() {
    using GetString = const unsigned char* (*)(unsigned);
    constexpr unsigned rendererName = 0x1F01;
    // Needs a current OpenGL context, which exists once SDL has created an OpenGL renderer, so
    // Open asks only after that.
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const auto* text = getString ? getString(rendererName) : nullptr;
    return text ? reinterpret_cast<const char*>(text) : "";
}

// True if the CPU emulates OpenGL.
bool IsEmulated(const std::string& processor) {
    for (const char* slow : {"llvmpipe", "softpipe", "Software", "swrast", "SwiftShader"})
        if (processor.find(slow) != processor.npos) return true;
    return false;
}

// The corners of a convex shape.
using Shape = std::vector<SDL_Vertex>;

// Unpacks alpha from the highest byte, then red, green and blue: 0x80402010 becomes red 0x40,
// green 0x20, blue 0x10 and alpha 0x80.
SDL_Color ToSdlColor(Paint paint) {
    const auto channel = [paint](int shift) { return static_cast<std::uint8_t>(paint >> shift & 255); };
    return {channel(16), channel(8), channel(0), channel(24)};
}

// Cuts a shape at a height. Returns the part below it if `side` is 1, and the part above it if `side` is -1.
Shape Cut(const Shape& shape, int row, float side) {
    const auto height = static_cast<float>(row);
    Shape kept;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const SDL_Vertex &from = shape[i], &to = shape[(i + 1) % shape.size()];
        // Signed distances from the cut, not negative on the side that is kept.
        const float inside = side * (from.position.y - height), next = side * (to.position.y - height);
        if (inside >= 0) kept.push_back(from);
        if ((inside >= 0) == (next >= 0)) continue;
        // The signs differ here, so the divisor can't be 0. From y = 10 to y = 30 with a cut at
        // 15, the distances are -5 and 15, and the new corner lies at -5 / -20 = 0.25 of the edge.
        const auto between = [part = inside / (inside - next)](float a, float b) { return a + (b - a) * part; };
        kept.push_back({{between(from.position.x, to.position.x), height},
                        from.color,
                        {between(from.tex_coord.x, to.tex_coord.x), between(from.tex_coord.y, to.tex_coord.y)}});
    }
    return kept;
}

}  // namespace

std::unique_ptr<GpuRenderer> GpuRenderer::Open(SDL_Window* window, bool acceptEmulation) {
    // SDL reads this hint when a texture is created, so it has to be set before the first one.
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    // From here on the object owns the renderer, so the early returns below destroy it too.
    std::unique_ptr<GpuRenderer> gpu(new GpuRenderer(renderer));
    if (gpu->name == "software") return nullptr;  // SDL_RENDER_DRIVER can force this one, which can't blend as we do
    // Other drivers have no OpenGL context to ask. Their empty name matches no emulator, so they
    // are accepted.
    const std::string processor = gpu->name.starts_with("opengl") ? ProcessorName() : "";
    if (!acceptEmulation && IsEmulated(processor)) return nullptr;
    DeviceFacts& facts = Device::Facts();
    facts.Gpu = processor.empty() ? gpu->name : processor;
    facts.GpuApi = gpu->name;
    facts.GpuMaxTextureSize = gpu->maxTextureSize;
    return gpu;
}

GpuRenderer::GpuRenderer(SDL_Renderer* renderer) : renderer(renderer) {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    name = info.name ? info.name : "";
    maxTextureSize = info.max_texture_width;
    waits = (info.flags & SDL_RENDERER_PRESENTVSYNC) != 0;
    // Colours are already multiplied by their alpha, so the source counts fully. A channel of 128
    // with alpha 128 over 100 gives 128 + 100 * 127 / 255, about 178; additive gives 228.
    constexpr auto one = SDL_BLENDFACTOR_ONE, rest = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    constexpr auto add = SDL_BLENDOPERATION_ADD;
    normal = SDL_ComposeCustomBlendMode(one, rest, add, one, rest, add);
    additive = SDL_ComposeCustomBlendMode(one, one, add, one, one, add);
}

// This also frees the renderer's textures, so the map needs no cleanup of its own.
GpuRenderer::~GpuRenderer() { SDL_DestroyRenderer(renderer); }

SDL_Texture* GpuRenderer::TextureOf(const Page& page, int index) {
    Texture& entry = textures[{page.Id(), index}];
    entry.lastUse = frames;
    if (entry.texture && entry.revision == page.Revision()) return entry.texture;
    const Page::Level& level = page.GetLevel(index);
    if (!entry.texture) {
        // A weak reference, which tells DropUnused when the page is gone without keeping it alive.
        entry.page = page.Life();
        entry.texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, level.width, level.height);
        if (!entry.texture) {
            LogError("Can't create a texture of {} x {} pixels: {}", level.width, level.height, SDL_GetError());
            return nullptr;
        }
    }
    // Later revisions reuse the texture at its first size, so the levels of a page must keep their
    // dimensions.
    SDL_UpdateTexture(entry.texture, nullptr, level.pixels, level.width * 4);
    entry.revision = page.Revision();
    return entry.texture;
}

void GpuRenderer::Flush() {
    // With nothing collected, `texture` may still point to one that DropUnused destroyed after the
    // last frame, so it must not be touched.
    if (indices.empty()) return;
    const SDL_BlendMode mode = blend == Blend::Additive ? additive : normal;
    if (texture)
        SDL_SetTextureBlendMode(texture, mode);
    else
        SDL_SetRenderDrawBlendMode(renderer, mode);
    SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                       static_cast<int>(indices.size()));
    vertices.clear();
    indices.clear();
}

void GpuRenderer::AddShape(const std::vector<SDL_Vertex>& corners) {
    const int first = static_cast<int>(vertices.size()), count = static_cast<int>(corners.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // A fan around the first corner, which is right only for convex shapes: four corners give the
    // triangles 0 1 2 and 0 2 3. Fewer than three give none.
    for (int corner = 2; corner < count; ++corner)
        indices.insert(indices.end(), {first, first + corner - 1, first + corner});
}

void GpuRenderer::Draw(const Frame& frame) {
    ++frames;
    const SDL_Color back = ToSdlColor(frame.background);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, back.r, back.g, back.b, 255);
    SDL_RenderClear(renderer);

    // Matches no index, so the first visible quad sets its own clip rectangle.
    int clip = -1;
    Shape shape;
    for (const Quad& quad : frame.quads) {
        // Only a paint of 0 adds nothing in both blend modes. With alpha 0 but some colour left, a
        // quad still brightens what is behind it.
        if (quad.paint == 0) continue;
        SDL_Texture* wanted = nullptr;
        float unitX = 0, unitY = 0;
        if (quad.page) {
            const float length = std::sqrt(quad.source.size.x * quad.source.size.y);
            wanted = TextureOf(*quad.page, quad.page->LevelFor(length, quad.place.Zoom()));
            if (!wanted) continue;
            // Texture coordinates are fractions of the full page, so they fit whichever level was
            // chosen.
            unitX = 1.0f / static_cast<float>(quad.page->Width());
            unitY = 1.0f / static_cast<float>(quad.page->Height());
        }
        if (wanted != texture || quad.blend != blend || quad.clip != clip) {
            Flush();
            texture = wanted;
            blend = quad.blend;
            if (quad.clip != clip) {
                const Clip& area = frame.clips[static_cast<std::size_t>(clip = quad.clip)];
                const SDL_Rect rect{area.left, area.top, area.right - area.left, area.bottom - area.top};
                SDL_RenderSetClipRect(renderer, &rect);
            }
        }
        shape.clear();
        // In order around the outline, as Cut and AddShape need it.
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
            const Vec2 point = quad.place * corner;
            const Vec2 from = quad.source.position + corner * quad.source.size;
            shape.push_back({{point.x, point.y}, ToSdlColor(quad.paint), {from.x * unitX, from.y * unitY}});
        }
        const Fade& fade = frame.clips[quad.clip].fade;
        const auto isFull = [&fade](const SDL_Vertex& corner) { return fade.At(corner.position.y) == 1; };
        if (std::ranges::all_of(shape, isFull)) {
            AddShape(shape);
            continue;
        }
        // The opacity changes evenly within each of these parts, so it only has to be right at their corners.
        for (const auto& [top, bottom] :
             {std::pair(fade.top, fade.fullFrom), {fade.fullFrom, fade.fullTo}, {fade.fullTo, fade.bottom}}) {
            // With a fade of 100, 120, 300 and 320, a quad from 90 to 200 yields the parts 100 to
            // 120 and 120 to 200. The third part is empty, and what lies above 100 is dropped.
            Shape part = Cut(Cut(shape, top, 1), bottom, -1);
            for (SDL_Vertex& corner : part) corner.color = ToSdlColor(Faded(quad.paint, fade.At(corner.position.y)));
            AddShape(part);
        }
    }
    Flush();
    SDL_RenderPresent(renderer);
    DropUnused();
}

// Videos create a new page for each of their images, so old textures must not pile up.
void GpuRenderer::DropUnused() {
    std::erase_if(textures, [this](const auto& entry) {
        // A texture last used in frame 100 is deleted at the end of frame 700, or earlier if its
        // page is gone.
        if (!entry.second.page.expired() && entry.second.lastUse + framesToKeep > frames) return false;
        SDL_DestroyTexture(entry.second.texture);
        return true;
    });
}

}  // namespace engine
