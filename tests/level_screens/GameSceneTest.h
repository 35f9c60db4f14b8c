/*
 * Base for tests that need the running game scene: it keeps a headless display open as long as the
 * fixture lives and loads a level from text.
 */
#pragma once

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/moves/MoveInput.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "tests/board/LevelTest.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {

// A player and a small level, with everything that surrounds the board.
class GameSceneTest : public kit::PlayerTest {
protected:
    GameSceneTest() { Display::Open(Screen::Headless(720, 1280)); }
    ~GameSceneTest() override { Display::Close(); }

    void StartLevel(std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"})) {
        // Set before the scene loads, so that the level is built from it.
        LevelManager::GivenText = std::move(text);
        Scenes::Load("game");
        // After 600 frames the assertion fails instead of the test hanging.
        for (int frame = 0; frame < 600 && !IsReady(); ++frame) RunFrame();
        ASSERT_TRUE(IsReady());
    }
    static bool IsReady() {
        // There may be no level yet while the scene loads.
        const LevelManager* level = LevelManager::Instance().Get();
        return level && level->gameStatus() == GameState::Playing && level->activity->IsSettled();
    }
};

}  // namespace brisklane
