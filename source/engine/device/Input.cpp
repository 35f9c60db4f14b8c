/*
 * Turns reports about the pointer, keys, text and wheel into a state that holds for one frame. The
 * reporting functions only add to a queue. Advance clears the last frame's changes and then
 * applies reports in order, until Take refuses one. That one stays at the front for the next call,
 * and the reports behind it wait too, which keeps their order. The composed word, the text
 * rectangle and the keyboard height bypass the queue and change at once.
 */
#include "engine/device/Input.h"

#include <array>
#include <deque>
#include <utility>

#include "engine/core/Singleton.h"

namespace engine {
namespace {

// The pointer is stored behind the keys, as another button.
constexpr std::size_t pointer = static_cast<std::size_t>(Key::Cut) + 1;

struct Report {
    enum { Move, Down, Up, Text, Wheel } kind;
    std::size_t button = 0;
    Vec2 point;
    std::string text;
};

// `held` lasts until the release, while the other two are true for one frame.
struct Button {
    bool held = false;
    bool pressed = false;
    bool released = false;
};

struct State {
    std::deque<Report> reports;
    std::array<Button, pointer + 1> buttons;
    Vec2 point;
    Vec2 wheel;
    std::string typed;
    std::string composed;
    std::optional<Rect> textInputRect;
    bool backClaimed = false;
    float keyboardHeight = 0;
} state;

const OnProcessReset forget(Input::Reset);

const Button& Of(Key key) { return state.buttons[static_cast<std::size_t>(key)]; }

// Returns false if the report must wait for the next frame.
bool Take(const Report& report) {
    // Text and wheel reports carry button 0, but they return without using it.
    Button& button = state.buttons[report.button];
    const bool changed = button.pressed || button.released;
    switch (report.kind) {
        case Report::Text:
            state.typed += report.text;
            return true;
        case Report::Wheel:
            // Several turns in one frame add up.
            state.wheel = state.wheel + report.point;
            return true;
        case Report::Move:
            // If the pointer was pressed or released in this frame, move it in the next one, so that the tap keeps its
            // position.
            if (changed) return false;
            state.point = report.point;
            return true;
        case Report::Down:
        case Report::Up: {
            const bool down = report.kind == Report::Down;
            // This also drops a release without a press. It comes before the check for changes, so
            // that repeats don't hold up the queue.
            if (down == button.held) return true;  // a repeated key
            // If a key goes down and up between two frames, the first Advance takes the press and
            // stops here at the release. The next one takes the release.
            if (changed) return false;
            if (report.button == pointer) state.point = report.point;
            button.held = down;
            (down ? button.pressed : button.released) = true;
            // Each new press can be claimed again. Its release shares the flag, so a claimed press
            // can't be claimed a second time when the key goes up.
            if (down && report.button == static_cast<std::size_t>(Key::Back)) state.backClaimed = false;
            return true;
        }
    }
    return true;
}

void AddReport(Report report) { state.reports.push_back(std::move(report)); }

}  // namespace

Vec2 Input::Pointer() { return state.point; }
bool Input::PointerPressed() { return state.buttons[pointer].pressed; }
bool Input::PointerHeld() { return state.buttons[pointer].held; }
bool Input::PointerReleased() { return state.buttons[pointer].released; }

bool Input::KeyPressed(Key key) { return Of(key).pressed; }
bool Input::KeyReleased(Key key) { return Of(key).released; }
bool Input::KeyHeld(Key key) { return Of(key).held; }
bool Input::AnyPressed() {
    for (const Button& button : state.buttons)
        if (button.pressed) return true;
    return false;
}
const std::string& Input::Typed() { return state.typed; }
const std::string& Input::Composed() { return state.composed; }
void Input::SetTextInputRect(std::optional<Rect> place) { state.textInputRect = place; }
const std::optional<Rect>& Input::TextInputRect() { return state.textInputRect; }
Vec2 Input::Wheel() { return state.wheel; }

float Input::KeyboardHeight() { return state.keyboardHeight; }
void Input::SetKeyboardHeight(float height) { state.keyboardHeight = height; }

// The flag is set only if the key went down in this frame, so asking too early doesn't use up the
// claim.
bool Input::ClaimBackPressed() { return KeyPressed(Key::Back) && !std::exchange(state.backClaimed, true); }
bool Input::ClaimBackReleased() { return KeyReleased(Key::Back) && !std::exchange(state.backClaimed, true); }

void Input::Press(Vec2 point) { AddReport({Report::Down, pointer, point}); }
void Input::Move(Vec2 point) { AddReport({Report::Move, pointer, point}); }
void Input::Release(Vec2 point) { AddReport({Report::Up, pointer, point}); }
void Input::PressKey(Key key) { AddReport({Report::Down, static_cast<std::size_t>(key)}); }
void Input::ReleaseKey(Key key) { AddReport({Report::Up, static_cast<std::size_t>(key)}); }
void Input::Type(std::string text) { AddReport({Report::Text, 0, {}, std::move(text)}); }
void Input::Compose(std::string text) { state.composed = std::move(text); }
void Input::TurnWheel(Vec2 notches) { AddReport({Report::Wheel, 0, notches}); }

void Input::Advance() {
    for (Button& button : state.buttons) button.pressed = button.released = false;
    state.typed.clear();
    state.wheel = {};
    while (!state.reports.empty() && Take(state.reports.front())) state.reports.pop_front();
}

// Also drops waiting reports, and forgets held keys without reporting a release.
void Input::Reset() { state = {}; }

}  // namespace engine
