#include <gtest/gtest.h>

#include "engine/draw/WindowBounds.h"

using engine::WindowBounds;

TEST(Window, FirstSizeFillsTheDesktopAndKeepsItsShape) {
    // A screen with 768 rows, minus a panel and a title bar
    EXPECT_EQ(WindowBounds::LargestIn({1, 50, 1364, 717}, 720, 1280), (WindowBounds{481, 50, 403, 717}));
    EXPECT_EQ(WindowBounds::LargestIn({0, 0, 600, 1600}, 720, 1280), (WindowBounds{0, 267, 600, 1066}));
}

TEST(Window, SavedPositionIsMovedIntoTheDesktop) {
    const WindowBounds desktop{0, 20, 1366, 748};
    struct Case {
        const char* stored;
        WindowBounds expected;
    };
    for (const Case& one : {Case{"100 60 400 700", {100, 60, 400, 700}}, Case{"2500 -900 400 700", {966, 20, 400, 700}},
                            Case{"50 90 720 1280", {50, 20, 420, 748}}}) {
        const auto place = WindowBounds::Read(one.stored);
        ASSERT_TRUE(place);
        EXPECT_EQ(place->Write(), one.stored);
        EXPECT_EQ(place->MovedInto(desktop), one.expected) << one.stored;
    }
    for (const char* broken : {"", "1 2 3", "0 0 20 -5", "0 0 9999999 500"}) EXPECT_FALSE(WindowBounds::Read(broken));
}
