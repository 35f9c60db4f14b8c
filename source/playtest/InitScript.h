#pragma once

#include "board/interfaces/PlayerState.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

using namespace engine;

// What it costs in gems to go on with a lost level, and the boosters that come with it; a kind may stand there several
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

// Stands for the player in a trial: a purse with lives, gems and boosters in the preferences.
class InitScript : public SceneInstance<InitScript, Duplicate::Replaces>, public PlayerState {
public:
    int CapOfLife = 5;
    int FirstGems = 20;
    int ShowRateEvery = 0;  // levels; 0: never
    int rewardedGems = 5;
    // A won level does not give its life back.
    bool losingLifeEveryGame = false;
    // One for each failure of the same board; the last also for all later ones.
    std::vector<ContinueConfig> continueConfig;
    std::vector<GemProduct> gemsProducts;

    int Lifes = 0;
    int Gems = 0;
    int openLevel = 1;
    float RestLifeTimer = 0;
    // When the last level began, or the game was left: the time on the wall.
    std::string DateOfExit;

    void AddLife(int count);
    int GetLife();
    void AddGems(int count);
    void SpendGems(int count);
    // Whether the player has so many gems; who has fewer is offered some.
    bool RequireGems(int count);
    void SpendBoost(BoostType kind);
    // Only who has none of a booster buys it: the amount becomes the count.
    void BuyBoost(BoostType kind, int price, int amount);

    // --- as the level sees it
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
