#pragma once

#include <SDL_render.h>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Quad.h"

namespace engine {

class GpuRenderer {
public:
    // Returns `nullptr` if there is no graphics processor. If the CPU only emulates one, which is much slower than our
    // own software renderer, only tests accept it.
    static std::unique_ptr<GpuRenderer> Open(SDL_Window* window, bool acceptEmulation = false);
    ~GpuRenderer();

    const std::string& Name() const { return name; }
    bool WaitsForDisplay() const { return waits; }
    void Draw(const Frame& frame);

private:
    struct Texture {
        SDL_Texture* texture = nullptr;
        std::uint32_t revision = 0;
        long lastUse = 0;
        std::weak_ptr<const void> page;
    };
    explicit GpuRenderer(SDL_Renderer* renderer);
    SDL_Texture* TextureOf(const Page& page, int level);
    void AddShape(const std::vector<SDL_Vertex>& corners);
    void Flush();
    void DropUnused();

    SDL_Renderer* renderer;
    std::string name;
    int maxTextureSize = 0;
    bool waits = false;
    SDL_BlendMode normal;
    SDL_BlendMode additive;
    // By page id and level.
    std::map<std::pair<std::uint32_t, int>, Texture> textures;
    long frames = 0;

    // Collected for the next draw call.
    SDL_Texture* texture = nullptr;
    Blend blend = Blend::Normal;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};

}  // namespace engine
