/*
 * Checks how the window's first place is computed, how a stored one is read back and fitted to the
 * present desktop, and which size is saved when the display forced a smaller window.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/Screen.h"
#include "tests/kit/DimmingScreen.h"

using namespace engine;

TEST(Window, FirstSizeFillsTheDesktopAndKeepsItsShape) {
    // A screen with 768 rows, minus a panel and a title bar
    EXPECT_EQ(WindowBounds::LargestIn({1, 50, 1364, 717}, 720, 1280), (WindowBounds{481, 50, 403, 717}));
    // The full width of 600 allows 600 * 1280 / 720 = 1066 rows, and half of the 534 rows left
    // over puts the top at 267.
    EXPECT_EQ(WindowBounds::LargestIn({0, 0, 600, 1600}, 720, 1280), (WindowBounds{0, 267, 600, 1066}));
}

TEST(Window, SavedPositionIsMovedIntoTheDesktop) {
    const WindowBounds desktop{0, 20, 1366, 748};
    struct Case {
        const char* stored;
        WindowBounds expected;
    };
    // A window that fits is only shifted: 2500 becomes 1366 - 400 = 966. One that is too tall
    // shrinks around its middle: 748 rows leave 420 columns, and 50 + 360 - 210 = 200.
    for (const Case& one : {Case{"100 60 400 700", {100, 60, 400, 700}}, Case{"2500 -900 400 700", {966, 20, 400, 700}},
                            Case{"50 90 720 1280", {200, 20, 420, 748}}}) {
        const auto place = WindowBounds::Read(one.stored);
        ASSERT_TRUE(place);
        EXPECT_EQ(place->Write(), one.stored);
        EXPECT_EQ(place->MovedInto(desktop), one.expected) << one.stored;
    }
    for (const char* broken : {"", "1 2 3", "0 0 20 -5", "0 0 9999999 500"}) EXPECT_FALSE(WindowBounds::Read(broken));
}

TEST(Window, ShrunkWindowKeepsItsSizeForALargerDisplay) {
    const kit::DimmingScreen display;  // has 1024 x 768 pixels
    for (const std::optional<WindowBounds>& last : {std::optional<WindowBounds>(), {{300, 40, 720, 1280}}}) {
        const auto screen = Screen::OpenWindow({.last = last});
        ASSERT_TRUE(screen);
        EXPECT_LT(screen->Height(), 768);
        const WindowBounds saved = screen->BoundsToSave().value();
        EXPECT_GE(saved.height, 1280);
        const auto reopened = Screen::OpenWindow({.last = saved});
        EXPECT_EQ(reopened->BoundsToSave(), saved);

        // A size chosen by the player replaces the larger one that was kept for a bigger display.
        SDL_SetWindowSize(screen->Window(), 400, 600);
        EXPECT_EQ(screen->BoundsToSave()->height, 600) << "the player has resized it";
    }
}

// SDL's software renderer can't blend images.
TEST(Window, DoesNotUseTheSoftwareRendererOfSdl) {
    const kit::DimmingScreen display;
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
    const auto screen = Screen::OpenWindow({});
    SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
    ASSERT_TRUE(screen);
    EXPECT_FALSE(SDL_GetRenderer(screen->Window()));
}
