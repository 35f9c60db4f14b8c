/*
 * Translates SDL events into calls of Input, and reports the active text field back to SDL.
 * ReportInput sends pointer positions through PointOfScreen, and pressed keys through ReportKey,
 * which handles the clipboard and selection shortcuts before it maps the key with KeyOf.
 * UpdateTextInput works in the opposite direction: it asks Input for the text field and converts
 * its rectangle to window coordinates. Window coordinates count downwards from the top, those of
 * Input upwards from the bottom, so both directions flip y.
 */
#include "engine/device/WindowInput.h"

#include <SDL.h>
#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "engine/device/Input.h"
#include "engine/draw/Display.h"

namespace engine {
namespace {

// Converts window coordinates, which start in the upper left corner and may have another scale.
Vec2 PointOfScreen(Uint32 windowId, int x, int y) {
    const Vec2 screen = Display::Size();
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    // Without a window or with an empty one, scaling would divide by zero, so only y is flipped.
    if (width <= 0 || height <= 0) return {static_cast<float>(x), screen.y - static_cast<float>(y)};
    // For a window of 540 x 960 and a screen of 1080 x 1920, the point (100, 200) becomes (200,
    // 1920 - 400) = (200, 1520).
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
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_LSHIFT:
        case SDLK_RSHIFT:
            return Key::Shift;
        default:
            return Key::Other;
    }
}

// Returns the text of the clipboard on a single line, because our text fields have only one. Other programs may have
// copied anything there.
std::string ReadClipboard() {
    const auto release = [](char* text) { SDL_free(text); };
    // SDL hands over ownership of the text, which has to be released with SDL_free.
    const std::unique_ptr<char, decltype(release)> copied(SDL_GetClipboardText(), release);
    if (!copied) return {};
    // Remove invalid UTF-8.
    const std::unique_ptr<char, decltype(release)> valid(
        SDL_iconv_string("UTF-8", "UTF-8", copied.get(), SDL_strlen(copied.get()) + 1), release);
    // The conversion above includes the terminating zero, so its result can be read as a C string.
    // It may also return null, which gives an empty text.
    std::string text = valid ? valid.get() : "";
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    // This must follow the replacement above, or line breaks would vanish and join two words.
    // "a\r\nb" becomes "a b": the line feed is a space by now, and the carriage return is erased
    // here. The cast keeps the bytes of non-ASCII letters, which are negative where char is
    // signed.
    std::erase_if(text, [](char letter) { return static_cast<unsigned char>(letter) < ' ' || letter == 0x7F; });
    return text;
}

void ReportKey(const SDL_Keysym& key, bool repeated) {
    // Control together with Alt doesn't count, because AltGr can arrive as this pair while the
    // player types a character.
    const bool control = (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT);
    if ((control && key.sym == SDLK_v) || ((key.mod & KMOD_SHIFT) && key.sym == SDLK_INSERT))
        return Input::Type(ReadClipboard());
    static constexpr std::pair<SDL_Keycode, Key> shortcuts[] = {
        {SDLK_a, Key::SelectAll}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}};
    for (const auto& [letter, shortcut] : shortcuts) {
        if (!control || key.sym != letter) continue;
        Input::PressKey(shortcut);
        // The shortcut is released at once, because the later key-up event passes through KeyOf,
        // which knows only the letter and would never release the shortcut.
        return Input::ReleaseKey(shortcut);
    }
    // Release a repeated key first, so that a held key keeps erasing or moving the cursor.
    if (repeated && KeyOf(key) > Key::Other) Input::ReleaseKey(KeyOf(key));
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
            // Uses the same mapping as the key press, so that both name the same Key.
            Input::ReleaseKey(KeyOf(event.key.keysym));
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        case SDL_TEXTEDITING:
            Input::Compose(event.edit.text);
            break;
        default:
            break;
    }
}

void UpdateTextInput(SDL_Window* window) {
    static std::optional<Rect> lastRect;
    const std::optional<Rect>& place = Input::TextInputRect();
    // Compares the wish with SDL's actual state, so starting and stopping happen only on a change
    // and not in each call.
    if (place.has_value() != (SDL_IsTextInputActive() == SDL_TRUE)) place ? SDL_StartTextInput() : SDL_StopTextInput();
    // Remembers the new rectangle and stops here if it is the one reported last.
    if (!place || std::exchange(lastRect, place) == place) return;
    const Vec2 screen = Display::Size();
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    // Window units per screen pixel. With a window 960 high and a screen 1920 high, `down` is 0.5,
    // so a field whose top is at 1500 starts at (1920 - 1500) * 0.5 = 210 from the top of the
    // window.
    const float across = static_cast<float>(width) / screen.x, down = static_cast<float>(height) / screen.y;
    const SDL_Rect rect{static_cast<int>(place->position.x * across),
                        static_cast<int>((screen.y - place->Top()) * down), static_cast<int>(place->size.x * across),
                        static_cast<int>(place->size.y * down)};
    SDL_SetTextInputRect(&rect);
}

}  // namespace engine
