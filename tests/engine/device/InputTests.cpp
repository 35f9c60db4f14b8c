/*
 * Checks how input that is reported between two frames becomes the state of a frame. Reports wait
 * until Advance, which begins the next frame and takes over as many of them as fit without losing
 * a press or release. The state is static, so what one test leaves behind is seen by the next.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/device/Input.h"
#include "engine/device/WindowInput.h"

using namespace engine;

TEST(InputState, TapWithinAFrameIsReleasedInTheNext) {
    Input::Press({10, 20});
    Input::Move({30, 20});
    Input::Release({40, 20});
    Input::Move({99, 99});
    // The press gets a frame of its own at (10, 20). The release follows at (40, 20), and the last
    // movement only in the third frame.
    Input::Advance();
    EXPECT_TRUE(Input::PointerPressed() && Input::PointerHeld() && Input::AnyPressed());
    EXPECT_FALSE(Input::PointerReleased());
    EXPECT_EQ(Input::Pointer(), (Vec2{10, 20}));
    Input::Advance();
    EXPECT_TRUE(Input::PointerReleased());
    EXPECT_FALSE(Input::PointerPressed() || Input::PointerHeld() || Input::AnyPressed());
    EXPECT_EQ(Input::Pointer(), (Vec2{40, 20}));
    Input::Advance();
    EXPECT_FALSE(Input::PointerReleased());
    EXPECT_EQ(Input::Pointer(), (Vec2{99, 99}));
}

TEST(InputState, EachPressOfTheBackKeyCanBeClaimedOnce) {
    Input::PressKey(Key::Back);
    Input::Advance();
    EXPECT_TRUE(Input::ClaimBackPressed());
    EXPECT_FALSE(Input::ClaimBackPressed());
    Input::ReleaseKey(Key::Back);
    Input::Advance();
    EXPECT_TRUE(Input::KeyReleased(Key::Back));
    // Claiming a press also uses up its release.
    EXPECT_FALSE(Input::ClaimBackReleased());

    Input::PressKey(Key::Back);
    Input::ReleaseKey(Key::Back);
    Input::Advance();
    EXPECT_FALSE(Input::ClaimBackReleased());
    Input::Advance();
    EXPECT_TRUE(Input::ClaimBackReleased());
    EXPECT_FALSE(Input::ClaimBackReleased());
}

// Text fields erase a letter each time.
TEST(WindowInput, HeldKeyIsPressedAgainWithEachRepetition) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym.sym = SDLK_BACKSPACE;
    for (const bool isRepeated : {false, true, true}) {
        event.key.repeat = isRepeated;
        ReportInput(event);
        // A repetition arrives while the key is held, so it takes two frames: one for the release
        // and one for the new press.
        if (isRepeated) Input::Advance();  // releases the key
        Input::Advance();
        EXPECT_TRUE(Input::KeyPressed(Key::Erase));
    }
    Input::Reset();
}
