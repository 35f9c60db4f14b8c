#pragma once

#include "board/interfaces/PlayerState.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

using namespace engine;

// The price in gems for continuing a lost level, and the boosters that come with it. A kind may be listed several
// times.
struct ContinueConfig {
    int cost = 0;
    std::vector<BoostType> boosts;
};
BOOST_DESCRIBE_STRUCT(ContinueConfig, (), (cost, boosts))

// A pack of gems, and what it would cost in a real shop.
struct GemProduct {
    int count = 0;
    float price = 0;
};
BOOST_DESCRIBE_STRUCT(GemProduct, (), (count, price))

// The player of a playtest. Lives, gems and boosters are stored in the preferences.
class InitScript : public SceneInstance<InitScript, Duplicate::DestroyOldObject>, public PlayerState {
public:
    int CapOfLife = 5;
    int FirstGems = 20;
    int ShowRateEvery = 0;  // levels between two requests for a rating; 0: never
    int rewardedGems = 5;
    // If true, winning a level doesn't give its life back.
    bool losingLifeEveryGame = false;
    // One entry for each failure on the same board. The last one is also used for all later failures.
    std::vector<ContinueConfig> continueConfig;
    std::vector<GemProduct> gemsProducts;

    int Lifes = 0;
    int Gems = 0;
    int openLevel = 1;
    float RestLifeTimer = 0;
    // The local time when the last level started or the game was left.
    std::string DateOfExit;

    void AddLife(int count);
    int GetLife();
    void AddGems(int count);
    void SpendGems(int count);
    // Returns true if the player has this many gems. Otherwise opens the shop.
    bool RequireGems(int count);
    void SpendBoost(BoostType kind);
    // Sets the count to `amount`, because players only buy boosters that they have run out of.
    void BuyBoost(BoostType kind, int price, int amount);

    // --- called by the level
    void OnLevelWon(const WonLevel& won) override;
    const ExtraMovesConfig* ExtraMoves() override { return &extraMoves; }
    int BoosterCount(BoostType kind, int atFirst) override;
    void SpendBooster(BoostType kind) override { SpendBoost(kind); }

    void Disabled() override { StoreExit(); }
    void AppPaused(bool paused) override;
    void AppQuit() override { StoreExit(); }

private:
    void Initialize() override;
    void StoreExit();
    void SetBoosterCount(BoostType kind, int count);

    ExtraMovesConfig extraMoves;
};
BOOST_DESCRIBE_STRUCT(InitScript, (Component),
                      (CapOfLife, FirstGems, ShowRateEvery, rewardedGems, losingLifeEveryGame, continueConfig,
                       gemsProducts))

}  // namespace brisklane
