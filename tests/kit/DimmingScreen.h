#pragma once

#include <SDL.h>

namespace kit {

// A device's screen, which goes dark after a while unless the game keeps it on.
class DimmingScreen {
public:
    DimmingScreen() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
    }
    ~DimmingScreen() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
    DimmingScreen(const DimmingScreen&) = delete;
    DimmingScreen& operator=(const DimmingScreen&) = delete;

    bool IsKeptOn() const { return !SDL_IsScreenSaverEnabled(); }
};

}  // namespace kit
