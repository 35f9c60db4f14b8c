#include "engine/device/WindowInput.h"

#include <SDL.h>
#include <algorithm>
#include <memory>
#include <string>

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

Key KeyOf(const SDL_Keysym& key) {
    switch (key.sym) {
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

// The one line that a field of ours can hold. Other programs may have left anything there.
std::string ReadClipboard() {
    const auto free = [](char* text) { SDL_free(text); };
    const std::unique_ptr<char, decltype(free)> copied(SDL_GetClipboardText(), free);
    if (!copied) return {};
    // Leaves out what is no letter.
    const std::unique_ptr<char, decltype(free)> valid(
        SDL_iconv_string("UTF-8", "UTF-8", copied.get(), SDL_strlen(copied.get()) + 1), free);
    std::string text = valid ? valid.get() : "";
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    std::erase_if(text, [](char letter) { return static_cast<unsigned char>(letter) < ' ' || letter == 0x7F; });
    return text;
}

void ReportKey(const SDL_Keysym& key, bool repeated) {
    const bool control = (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT);
    if ((control && key.sym == SDLK_v) || ((key.mod & KMOD_SHIFT) && key.sym == SDLK_INSERT))
        return Input::Type(ReadClipboard());
    if (control && key.sym == SDLK_a) {
        Input::PressKey(Key::SelectAll);
        return Input::ReleaseKey(Key::SelectAll);
    }
    // A held key erases letter after letter.
    if (repeated && KeyOf(key) == Key::Erase) Input::ReleaseKey(Key::Erase);
    Input::PressKey(KeyOf(key));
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
        case SDL_MOUSEWHEEL:
            Input::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
            break;
        case SDL_KEYDOWN:
            ReportKey(event.key.keysym, event.key.repeat != 0);
            break;
        case SDL_KEYUP:
            Input::ReleaseKey(KeyOf(event.key.keysym));
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        default:
            break;
    }
}

}  // namespace engine
