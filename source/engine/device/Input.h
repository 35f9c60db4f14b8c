#pragma once

#include <optional>
#include <string>

#include "engine/core/Geometry.h"

namespace engine {

enum class Key {
    Back,
    Space,
    Control,
    Shift,
    Enter,
    Other,
    // For text fields.
    Left,
    Right,
    Home,
    End,
    Erase,
    Delete,
    SelectAll,
    Copy,
    Cut,
};

// The state of the pointer and the keys in this frame. Positions are in screen pixels, from the lower left corner.
class Input {
public:
    static Vec2 Pointer();
    static bool PointerPressed();  // in this frame, like all functions with "Pressed" or "Released"
    static bool PointerHeld();
    static bool PointerReleased();

    static bool KeyPressed(Key key);
    static bool KeyReleased(Key key);
    static bool KeyHeld(Key key);
    // A key or the pointer.
    static bool AnyPressed();
    static const std::string& Typed();
    // The unfinished word that an input method shows.
    static const std::string& Composed();
    // The text field in which the player is typing, in screen pixels, or std::nullopt.
    static void SetTextInputRect(std::optional<Rect> place);
    static const std::optional<Rect>& TextInputRect();
    // How many notches the wheel was turned in this frame. Up and right are positive.
    static Vec2 Wheel();

    // The height of the on-screen keyboard in pixels, or 0 if there is none.
    static float KeyboardHeight();

    // Only the first caller gets true for a press of the back key, so that only one screen reacts. It can claim the key
    // when it goes down or when it is released.
    static bool ClaimBackPressed();
    static bool ClaimBackReleased();

    // --- Reports from the window, scripts and tests. A frame takes only one change of the pointer and of each key.
    // Further changes wait for the next frame, so that no tap is lost.
    static void Press(Vec2 point);
    static void Move(Vec2 point);
    static void Release(Vec2 point);
    static void PressKey(Key key);
    static void ReleaseKey(Key key);
    static void Type(std::string text);
    static void Compose(std::string text);
    static void TurnWheel(Vec2 notches);
    static void SetKeyboardHeight(float height);

    // Clears what was pressed, released or typed in the last frame, and takes the next reports.
    static void Advance();
    static void Reset();
};

}  // namespace engine
