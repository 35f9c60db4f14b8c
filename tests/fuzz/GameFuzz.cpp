/*
 * Feeds stored player data to the code that loads it. One target reads a profile in two layouts
 * and checks that its items survive being written and read again. The other fills the custom data
 * and the preferences with arbitrary pairs, starts the managers on them, and then runs rewards,
 * deductions, frames and a pause.
 */
#include <filesystem>
#include <sstream>

#include "engine/core/Random.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/ConfigManager.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/ProfileFile.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(Profile, "tests/fuzz/seeds/Profile") {
    for (const ProfileLayout layout : {ProfileLayout::Current, ProfileLayout::Older}) {
        // Caught inside the loop, so that input rejected in one layout is still tried in the
        // other.
        try {
            const DataContainer profile = ReadProfile(input, layout);
            if (ReadProfile(WriteProfile(profile), ProfileLayout::Current).DataItemList != profile.DataItemList)
                std::abort();
        } catch (const FormatException&) {
        }
    }
}

// Loads a profile with any values ("KEY VALUE" on each line), and then calls everything that gives the player something
// or takes it away.
FUZZ(StoredValues, "tests/fuzz/seeds/StoredValues") {
    // The destructor also runs when an exception rejects the input, so the next input doesn't find
    // these objects, preferences and file.
    const struct NewPlayer {
        ~NewPlayer() {
            World::Clear();
            Preferences::DeleteAll();
            std::filesystem::remove(DataFolder::Root() / "data.bin");
        }
    } afterwards;
    if (!ConfigManager::Instance().ConfigLoaded) ConfigManager::Instance().InitConfigManager();
    SceneObject::Create("Profile").Add<CustomDataManager>();
    std::istringstream lines{std::string(input)};
    // std::ws also skips line ends, so a key without a value takes the next line: "A", then "B 1",
    // stores "B 1" under A.
    for (std::string key, value; lines >> key && std::getline(lines >> std::ws, value);) {
        CustomDataManager::Instance()->AddString(key, value);
        Preferences::SetText(key, value);
        // Replaces the input's value with the largest int, to start the session at the limit of
        // the range.
        if (key == "AnalyticsPackage_SessionNo") Preferences::SetInt(key, std::numeric_limits<int>::max());
    }
    LocalDataManager::Instance().Init();
    SceneObject::Create("Lives").Add<LivesManager>();
    PlayerSession::Init();
    NotificationManager::Init();
    UserData& player = Player();
    const auto live = [&player] {
        player.AddCoins(100);
        player.AddSupplies(1);
        player.AddStars(3);
        player.AddToTotalStars(player.CurrentMatchThreeLevel, 3);
        player.AddLevelScore(1000);
        player.OnLevelComplete();
        player.AddIAPDetails("$4.99");
        player.DailyLoginClaimed(Clock::UtcNow());
        player.UpdateFreeCoinsAdWatch();
        player.AddBooster(BoostType::Hand, 1);
        player.AllBoosterQuantity();
        InfiniteBoosterManager::AddBooster(BoostType::Hand, 60);
        Lives().DeductLife();
        Lives().AddInfinityLives(60);
    };
    World::RunFrame(1);
    live();
    World::RunFrame(1);
    World::SendPaused(true);
    World::SendPaused(false);
}
