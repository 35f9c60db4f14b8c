/*
 * Gives the start-up tests a new profile, a running backend and Start, which replaces the scenes,
 * runs frames until the home screen has taken over and returns how long that took.
 */
#pragma once

#include "analytics/mirror/FirebaseApplication.h"
#include "app/NewProfile.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "meta_shell/MainUI.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/UiTest.h"

namespace brisklane {

// Starts the game with a real game server.
class StartUpTest : public kit::UiTest {
protected:
    StartUpTest() {
        CreateNewProfile(30);
        FirebaseApplication::Init();
        waitsForOutsideWork = true;
    }

    // Returns the seconds until the home screen appeared.
    double Start(const char* firstScene = "splash") {
        Scenes::ReplaceAll(firstScene);
        RunFrames(3);
        const double began = Clock::RealTime();
        // A start from "presplash" passes through "splash", so both must be gone; waiting for the
        // first scene alone would stop too early.
        while (Scenes::IsLoaded(firstScene) || Scenes::IsLoaded("splash")) {
            if (Clock::RealTime() - began > 120) throw Exception("The home screen did not appear");
            RunFrame();
        }
        const double took = Clock::RealTime() - began;
        EXPECT_EQ(Scenes::FindAll<MainUI>().size(), 1u);
        Run(1.5);
        EXPECT_FALSE(Scenes::IsLoaded("splashbase"));
        return took;
    }

    kit::RealBackend services;
};

}  // namespace brisklane
