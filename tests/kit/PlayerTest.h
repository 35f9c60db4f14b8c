#pragma once

#include "game/config/LoadedGameConfigurations.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "tests/kit/WorldTest.h"

namespace kit {

// A test with a new player, an empty world and the built-in configuration documents.
class PlayerTest : public WorldTest {
protected:
    PlayerTest();

    brisklane::CustomDataManager& Store() { return *brisklane::CustomDataManager::Instance(); }
    // Destroys everything and starts the game again with the stored data. If `killed` is true, the game can't save
    // before.
    void Restart(bool killed = false);

    brisklane::LoadedGameConfigurations& configs = brisklane::LoadedGameConfigurations::Instance();
    brisklane::UserData& player = brisklane::Player();

private:
    void Load();
};

}  // namespace kit
