#pragma once

#include "game/config/LoadedGameConfigurations.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "tests/kit/WorldTest.h"

namespace kit {

// A new player in an empty world, with the built-in configuration documents.
class PlayerTest : public WorldTest {
protected:
    PlayerTest();

    brisklane::CustomDataManager& Store() { return *brisklane::CustomDataManager::Instance(); }
    // Everything is gone and the game starts anew on the same data; the killed one saved nothing more.
    void Restart(bool killed = false);

    brisklane::LoadedGameConfigurations& configs = brisklane::LoadedGameConfigurations::Instance();
    brisklane::UserData& player = brisklane::Player();

private:
    void Load();
};

}  // namespace kit
