#include <SDL.h>
#include <cstdlib>

#include "engine/draw/Display.h"
#include "engine/draw/GpuRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SoftwareRenderer.h"
#include "tests/meta_shell/HomeTest.h"

// The leak checker has these functions. Without it, they are `nullptr`.
extern "C" [[gnu::weak]] void __lsan_disable();
extern "C" [[gnu::weak]] void __lsan_enable();

namespace brisklane {
namespace {

// A window that nobody sees. It draws each frame with OpenGL, which the CPU emulates here, and compares it with the
// same frame from our own renderer.
class ComparingScreen final : public Screen {
public:
    ComparingScreen() {
        if (__lsan_disable) __lsan_disable();  // the driver never frees some of its memory
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw Exception(SDL_GetError());
        window = SDL_CreateWindow("", 0, 0, Width(), Height(), SDL_WINDOW_OPENGL);
        if (window) gpu = GpuRenderer::Open(window, /*acceptEmulation=*/true);
        if (!gpu) throw Exception(SDL_GetError());
        // Draw into a texture, because the contents of a window are undefined once they have been shown.
        SDL_Renderer* renderer = SDL_GetRenderer(window);
        SDL_SetRenderTarget(renderer, SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                                                        Width(), Height()));
    }
    ~ComparingScreen() override {
        gpu.reset();
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        if (__lsan_enable) __lsan_enable();
    }
    int Width() const override { return 720; }
    int Height() const override { return 1280; }
    SDL_Window* Window() const override { return isComparing ? window : nullptr; }

    void Show(const Frame& frame) override {
        gpu->Draw(frame);
        Pixels drawn(Width(), Height());
        SDL_RenderReadPixels(SDL_GetRenderer(window), nullptr, SDL_PIXELFORMAT_ARGB8888, drawn.data.data(),
                             Width() * 4);
        const Pixels expected = SoftwareRenderer().Draw(frame);
        // Both filter images differently, so compare the average colours of small squares.
        for (int top = 0; top < Height(); top += square)
            for (int left = 0; left < Width(); left += square)
                for (const int channel : {0, 8, 16})
                    largestDifference = std::max(largestDifference, std::abs(Average(drawn, left, top, channel) -
                                                                             Average(expected, left, top, channel)));
    }

    bool isComparing = false;
    int largestDifference = 0;  // of 255

private:
    static constexpr int square = 16;

    static int Average(const Pixels& image, int left, int top, int channel) {
        int sum = 0;
        for (int y = top; y < top + square; ++y)
            for (int x = left; x < left + square; ++x) sum += static_cast<int>(image.Row(y)[x] >> channel & 255);
        return sum / (square * square);
    }

    SDL_Window* window = nullptr;
    std::unique_ptr<GpuRenderer> gpu;
};

using GraphicsProcessor = HomeTest;

TEST_F(GraphicsProcessor, DrawsTheSameAsTheSoftwareRenderer) {
    auto opened = std::make_unique<ComparingScreen>();
    ComparingScreen& screen = *opened;
    Display::Open(std::move(opened));
    LoadHome();
    CloseAllPopups();
    const auto compare = [&](const char* what) {
        Run(3);
        screen.isComparing = true;
        screen.largestDifference = 0;
        RunFrame();
        screen.isComparing = false;
        EXPECT_LE(screen.largestDifference, 6) << what;
    };
    compare("home");
    MainUI::Instance()->RiderctToScreen(eGameScreens::MAP);
    compare("map");
    PopupManager::Open(PopupNamed("HELP_POPUP"));
    Run(1);
    Tap(Vec2{587, 832});  // opens a chapter, which makes the list longer
    Run(1);
    Drag({360, 500}, {360, 640});
    compare("a list that fades at both ends");
    Display::Close();
}

}  // namespace
}  // namespace brisklane
