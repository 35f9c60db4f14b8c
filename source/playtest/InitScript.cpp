/*
 * Keeps the playtest player's lives, gems and booster counts, and stores them in the preferences.
 * `Initialize` loads the saved values, gives a new player the first lives and gems, listens for
 * level events and prepares the offers for lost levels. Gems and lives also have a copy in memory,
 * which changes together with the stored value, while booster counts are read from the preferences
 * each time.
 */
#include "playtest/InitScript.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "board/LevelManager.h"
#include "engine/core/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "playtest/GemsShop.h"
#include "playtest/LevelsMap.h"

namespace brisklane {

DESCRIBE_COMPONENT(InitScript);

namespace {

constexpr int ExtraFailedMoves = 5;
constexpr int ExtraFailedSecs = 30;

void Store(const std::string& key, int value) {
    Preferences::SetInt(key, value);
    Preferences::Save();
}

std::string Now() { return ToPlainText(Clock::LocalNow()); }

// The enumerator's name is the key, so renaming a `BoostType` would lose the counts stored under
// its old name.
std::string KeyOf(BoostType kind) { return boost::describe::enum_to_string(kind, ""); }

ContinueConfigNew ToOffer(const ContinueConfig& config) {
    ContinueConfigNew offer{
        .ExtraMovesWithCoins = ExtraFailedMoves, .ExtraSecWithCoins = ExtraFailedSecs, .CoinsCost = config.cost};
    for (const BoostType kind : config.boosts) {
        // Repeated kinds are merged into one entry with a count: a list of A, B, A gives A twice
        // and B once.
        const auto listed = std::ranges::find(offer.BoostersWithCoins, kind, &ExtraMoveBooster::Booster);
        if (listed == offer.BoostersWithCoins.end())
            offer.BoostersWithCoins.push_back({kind, 1});
        else
            ++listed->Count;
    }
    return offer;
}

}  // namespace

void InitScript::Initialize() {
    Register();
    Gems = Preferences::GetInt("Gems");
    Lifes = Preferences::GetInt("Lifes");
    openLevel = CurrentLevel();
    RestLifeTimer = Preferences::GetFloat("RestLifeTimer");
    DateOfExit = Preferences::GetText("DateOfExit");
    LevelManager::OnEnterGame.Add(this, [this] { DateOfExit = Now(); });
    LevelsMap::LevelSelected.Add(this, [this](int level) { Store("OpenLevel", openLevel = level); });
    if (Preferences::GetInt("Lauched") == 0) {
        Preferences::SetInt("Lifes", Lifes = CapOfLife);
        Preferences::SetInt("Gems", Gems = FirstGems);
        // The flag is set last, and the save inside `Store` follows all three values. Later starts
        // then skip this block and keep what the player has.
        Store("Lauched", 1);
    }
    for (const ContinueConfig& config : continueConfig) extraMoves.ContinueConfigList.push_back(ToOffer(config));
}

void InitScript::StoreExit() {
    Preferences::SetFloat("RestLifeTimer", RestLifeTimer);
    // `Store` comes last here too, so that its save follows the time and the timer.
    Preferences::SetText("DateOfExit", DateOfExit = Now());
    Store("Lifes", GetLife());
}

void InitScript::AppPaused(bool paused) {
    if (paused) StoreExit();
}

// Lives above the cap are dropped: with 4 lives and a cap of 5, adding 3 gives 5.
void InitScript::AddLife(int count) { Store("Lifes", Lifes = std::min(Lifes + count, CapOfLife)); }

int InitScript::GetLife() {
    // Adding 0 only applies the cap and stores the result, for example when the saved number is
    // from a time with a higher cap.
    if (Lifes > CapOfLife) AddLife(0);
    return Lifes;
}

void InitScript::AddGems(int count) { Store("Gems", Gems += count); }

void InitScript::SpendGems(int count) {
    SoundBase::PlayOneShot(&SoundBase::cash);
    AddGems(-count);
}

bool InitScript::RequireGems(int count) {
    if (Gems >= count) return true;
    GemsShop::Open();
    return false;
}

void InitScript::OnLevelWon(const WonLevel& won) {
    if (!losingLifeEveryGame) AddLife(1);
    AddGems(won.coins);
}

// --- boosters

int InitScript::BoosterCount(BoostType kind, int atFirst) {
    // `atFirst` counts only until a number is stored. A booster that was used up stays at 0 and
    // isn't refilled by the next level.
    if (!Preferences::Has(KeyOf(kind))) Preferences::SetInt(KeyOf(kind), atFirst);
    return Preferences::GetInt(KeyOf(kind));
}

void InitScript::SetBoosterCount(BoostType kind, int count) {
    Store(KeyOf(kind), count);
    // In every level, the booster buttons listen to this event.
    Player().BoosterCountUpdate(kind, false);
}

void InitScript::SpendBoost(BoostType kind) { SetBoosterCount(kind, Preferences::GetInt(KeyOf(kind)) - 1); }

// Takes the gems without checking that there are enough, so callers must ask `RequireGems` first.
void InitScript::BuyBoost(BoostType kind, int price, int amount) {
    SpendGems(price);
    SetBoosterCount(kind, amount);
}

}  // namespace brisklane
