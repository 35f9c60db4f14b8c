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
    // For those who write.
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

// What the player does with the finger or mouse and the keys, as it stands in this frame. Points are in pixels of the
// screen, from its lower left corner.
class Input {
public:
    static Vec2 Pointer();
    static bool PointerPressed();  // in this frame, as all that is "pressed" or "released"
    static bool PointerHeld();
    static bool PointerReleased();

    static bool KeyPressed(Key key);
    static bool KeyReleased(Key key);
    static bool KeyHeld(Key key);
    // A key or the pointer.
    static bool AnyPressed();
    // The letters written in this frame.
    static const std::string& Typed();
    // What an input method shows of a word before it is written.
    static const std::string& Composed();
    // Somebody writes there, in pixels of the screen; none: nobody does.
    static void SetWritingPlace(std::optional<Rect> place);
    static const std::optional<Rect>& WritingPlace();
    // How many notches the wheel was turned in this frame, up and to the right.
    static Vec2 Wheel();

    // How many pixels of the screen a keyboard covers that is drawn there; 0 while there is none.
    static float KeyboardHeight();

    // One press of the back key has one reader: the first that asks gets it, when the key goes down or when it is
    // released.
    static bool ClaimBackPressed();
    static bool ClaimBackReleased();

    // --- what the window, the remote hand and tests report. A frame takes one change of the pointer and of each key;
    // what comes faster waits for the next frame, so that no tap is lost.
    static void Press(Vec2 point);
    static void Move(Vec2 point);
    static void Release(Vec2 point);
    static void PressKey(Key key);
    static void ReleaseKey(Key key);
    static void Type(std::string text);
    static void Compose(std::string text);
    static void TurnWheel(Vec2 notches);
    static void CoverByKeyboard(float height);

    // Begins the next frame's input.
    static void Advance();
    // Forgets everything, also what is held.
    static void Reset();
};

}  // namespace engine
