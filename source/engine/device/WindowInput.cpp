#include "engine/device/WindowInput.h"

#include <SDL.h>

#include "engine/device/Input.h"
#include "engine/draw/Display.h"

namespace engine {
namespace {

// Windows count from the upper left corner, and not always in pixels.
Vec2 PointOfScreen(Uint32 windowId, int x, int y) {
    const Vec2 screen = Display::Size();
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    if (width <= 0 || height <= 0) return {static_cast<float>(x), screen.y - static_cast<float>(y)};
    return {static_cast<float>(x) * screen.x / static_cast<float>(width),
            screen.y - static_cast<float>(y) * screen.y / static_cast<float>(height)};
}

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_LCTRL:
            return Key::Control;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_BACKSPACE:
            return Key::Erase;
        default:
            return Key::Other;
    }
}

}  // namespace

void ReportInput(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION:
            Input::Move(PointOfScreen(event.motion.windowID, event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::Press(PointOfScreen(event.button.windowID, event.button.x, event.button.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::Release(PointOfScreen(event.button.windowID, event.button.x, event.button.y));
            break;
        case SDL_KEYDOWN:
            // A held key erases letter after letter.
            if (event.key.repeat && KeyOf(event.key.keysym.sym) == Key::Erase) Input::ReleaseKey(Key::Erase);
            Input::PressKey(KeyOf(event.key.keysym.sym));
            break;
        case SDL_KEYUP:
            Input::ReleaseKey(KeyOf(event.key.keysym.sym));
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        default:
            break;
    }
}

}  // namespace engine
