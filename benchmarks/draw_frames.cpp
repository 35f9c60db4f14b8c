// Measures how long it takes to draw a frame. Goals: at most 10 ms on one core for a background and 100 pieces at 720 x
// 1280. At most 2 ms without the renderer for 500 moving sprites and 50 labels.
#include <SDL.h>
#include <benchmark/benchmark.h>
#include <cmath>

#include "engine/draw/Canvas.h"
#include "engine/draw/Label.h"
#include "engine/draw/Page.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int width = 720, height = 1280;
constexpr float cell = 88;
// Turns y around, because the scene counts upwards and image rows count downwards: y 80 becomes
// 1280 - 80 = 1200.
const Affine view{1, 0, 0, -1, 0, height};

// Leaves a margin of two pixels. With side 180 the middle is 90, so only pixels less than 88 away
// from it get the colour, and the edge is hard.
Sprite Disc(int side, std::uint32_t colour) {
    Pixels pixels(side, side);
    const float middle = float(side) / 2;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x)
            if (std::hypot(float(x) - middle, float(y) - middle) < middle - 2) pixels.Row(y)[x] = colour;
    return Sprite::FromPixels(pixels);
}

Sprite Background() {
    Pixels pixels(1080, 1920);
    // The additions stay within their colour bytes. x / 9 reaches 119, which makes the lowest byte
    // at most 128 + 119 = 247. y / 15 reaches 127, which makes the next byte at most 96 + 127 =
    // 223. So alpha stays 0xFF.
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) pixels.Row(y)[x] = 0xFF406080 + std::uint32_t(x / 9 + (y / 15 << 8));
    return Sprite::FromPixels(pixels);
}

struct Board {
    Sprite background = Background();
    Sprite piece = Disc(180, 0xFFF04050);
    Painter painter;

    const Frame& Compose(int step, int moving) {
        painter.Begin(width, height, 0xFF000000);
        painter.BeginView(view);
        painter.Add(background, Rect{{0, 0}, {width, height}}, {}, plainPaint);
        for (int i = 0; i < 100; ++i) {
            // The last pieces are the ones that move: with moving = 50, pieces 0 to 49 stay in
            // place.
            const bool moves = i >= 100 - moving;
            // A moving piece climbs 1.7 per step and jumps back after 40 steps. It gets at most 39
            // * 1.7 = 66.3 away, less than one cell.
            const Vec2 at{float(i % 8) * cell + 52, float(i / 8) * cell + 80 + (moves ? float(step % 40) * 1.7f : 0)};
            const float size = cell / 1.8f;
            // Among the moving pieces, those with an index divisible by 3 also turn, by 5 degrees
            // per step.
            painter.Add(piece, Affine::Place(at, moves && i % 3 == 0 ? float(step * 5) : 0, {size, size}), plainPaint);
        }
        return painter.Finish();
    }
};

// Keeps one renderer for all frames, unlike FirstFrame. With the argument 0 each frame has the
// same content, although the step goes on.
void BackgroundAndPieces(benchmark::State& state) {
    Board board;
    SoftwareRenderer renderer;
    int step = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(renderer.Draw(board.Compose(++step, int(state.range(0)))).data.data());
}
BENCHMARK(BackgroundAndPieces)->ArgName("moving")->Arg(0)->Arg(50)->Arg(100)->Unit(benchmark::kMillisecond);

// Draws everything again, as after a change of scene.
void FirstFrame(benchmark::State& state) {
    Board board;
    // The temporary renderer lives until the end of the statement, so its pixels still exist when
    // their address is taken. Creating and destroying it is part of the measured time.
    for (auto _ : state) benchmark::DoNotOptimize(SoftwareRenderer().Draw(board.Compose(0, 100)).data.data());
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond);

// Draws the same image with SDL's own software renderer, to check that ours is still worth having.
void SameWithSdl(benchmark::State& state) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    const auto texture = [renderer](const Sprite& sprite) {
        const Page::Level& level = sprite.GetPage()->GetLevel(0);
        SDL_Texture* made =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, level.width, level.height);
        // The last argument is the length of a row in bytes, with four bytes per pixel.
        SDL_UpdateTexture(made, nullptr, level.pixels, level.width * 4);
        SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
        return made;
    };
    const Board board;
    SDL_Texture *background = texture(board.background), *piece = texture(board.piece);
    int step = 0;
    for (auto _ : state) {
        ++step;
        // Without rectangles the whole image fills the whole surface. It covers the previous
        // frame, so nothing has to be cleared.
        SDL_RenderCopyF(renderer, background, nullptr, nullptr);
        for (int i = 0; i < 100; ++i) {
            // All pieces move here, as with the argument 100 above. SDL counts y downwards, so
            // this needs no view.
            const SDL_FRect place{float(i % 8) * cell + 2, float(i / 8) * cell + float(step % 40) * 1.7f, cell, cell};
            SDL_RenderCopyExF(renderer, piece, nullptr, &place, i % 3 == 0 ? step * 5 : 0, nullptr, SDL_FLIP_NONE);
        }
        // SDL may only have queued the copies so far. This makes it carry them out within the
        // measured time.
        SDL_RenderPresent(renderer);
    }
    // Also frees the textures that belong to the renderer. The surface goes last, because the
    // renderer draws into it.
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
}
BENCHMARK(SameWithSdl)->Unit(benchmark::kMillisecond);

void SpritesAndLabelsWithoutRenderer(benchmark::State& state) {
    World::Clear();
    const Sprite piece = Disc(180, 0xFFF04050);
    std::vector<WeakRef<SceneObject>> pieces;
    std::vector<WeakRef<Label>> labels;
    // These plain pointers stay valid because no object is removed before the World::Clear at the
    // end. The labels are not in the list themselves, only the canvas that is their parent.
    std::vector<Drawable*> drawables;
    for (int i = 0; i < 500; ++i) {
        SceneObject& object = SceneObject::Create("piece");
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.sprite = piece;
        pieces.push_back(&object);
        drawables.push_back(&renderer);
    }
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.SetRect({{}, {}, {0.5f, 0.5f}, {}, {1080, 1920}});
    drawables.push_back(&canvas.Add<Canvas>());
    for (int i = 0; i < 50; ++i) {
        SceneObject& object = SceneObject::Create("label", &canvas);
        object.SetRect({{}, {}, {0.5f, 0.5f}, {float(i % 5) * 200, float(i / 5) * 90}, {200, 80}});
        auto& label = object.Add<Label>();
        label.text = "Score 1200";
        label.outline = 4;
        labels.push_back(&label);
    }
    Painter painter;
    int step = 0;
    for (auto _ : state) {
        ++step;
        // Every sprite moves by 3 in each frame and starts again from 0 at 1280, so no frame
        // repeats the positions of the one before.
        for (std::size_t i = 0; i < pieces.size(); ++i)
            pieces[i]->SetPosition({float(i % 25) * 30, float((int(i) * 40 + step * 3) % height)});
        // Changes one label in every sixth frame, in turn: step 6 changes label 1, and step 300
        // comes to label 0. In the other frames all texts stay as they were.
        if (step % 6 == 0) labels[std::size_t(step / 6 % 50)]->text = "Score " + std::to_string(step);
        painter.Begin(width, height, 0xFF000000);
        painter.BeginView(view);
        for (Drawable* drawable : drawables) {
            drawable->BeginGroup(painter);
            drawable->Draw(painter);
        }
        // Finish ends the frame, so it is needed even without a renderer. The counter keeps the
        // value of the last frame.
        state.counters["quads"] = double(painter.Finish().quads.size());
    }
    World::Clear();
}
BENCHMARK(SpritesAndLabelsWithoutRenderer)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
