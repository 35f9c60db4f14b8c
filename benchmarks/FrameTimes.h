#pragma once

#include <SDL.h>
#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <string>
#include <vector>

#include "engine/draw/Screen.h"
#include "engine/draw/SoftwareRenderer.h"

namespace brisklane {

using namespace engine;

// Measures real time, because that is how long the player waits, however many cores are drawing. So run these
// benchmarks on a machine that does nothing else.
using SteadyClock = std::chrono::steady_clock;
inline double Since(SteadyClock::time_point begun) {
    return std::chrono::duration<double, std::milli>(SteadyClock::now() - begun).count();
}

// A window that is never shown. It measures how long the renderer takes.
class HiddenWindow final : public Screen {
public:
    explicit HiddenWindow(double& rendering) : rendering(rendering) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("benchmark", 0, 0, Width(), Height(), SDL_WINDOW_HIDDEN);
    }
    ~HiddenWindow() override { SDL_DestroyWindow(window); }
    int Width() const override { return 720; }
    int Height() const override { return 1280; }
    SDL_Window* Window() const override { return window; }
    void Show(const Frame& frame) override {
        const auto begun = SteadyClock::now();
        benchmark::DoNotOptimize(renderer.Draw(frame).data.data());
        rendering = Since(begun);
    }

private:
    double& rendering;
    SDL_Window* window = nullptr;
    SoftwareRenderer renderer;
};

struct Times {
    std::vector<double> all;
    double Percentile(double part) {
        const auto place = all.begin() + static_cast<std::ptrdiff_t>(part * static_cast<double>(all.size() - 1));
        std::nth_element(all.begin(), place, all.end());
        return *place;
    }
    void Report(benchmark::State& state, const std::string& name) {
        state.counters[name + " ms"] = Percentile(0.5);
        state.counters[name + " 99%"] = Percentile(0.99);
        state.counters[name + " most"] = Percentile(1);
    }
};

}  // namespace brisklane
