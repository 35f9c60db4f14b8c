/*
 * Builds the offer to continue a lost level from the configured terms, the number of continues
 * already taken and the losing streak. The same tier names the ads that are loaded in advance, so
 * both must be derived through `AdTier`.
 */
#include "level_screens/out_of_moves/ContinueOffer.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "engine/data/Preferences.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/Ads.h"

namespace brisklane {

constexpr int lastTier = 5;

int ContinueOffer::LosingStreak() { return Preferences::GetInt("ConsecutiveLossCount"); }

std::optional<ContinueOffer> ContinueOffer::Now() {
    const Continues& continues = *LevelManager::Instance()->continues;
    const ContinueConfigNew* terms = continues.GetContinueConfingNew();
    if (!terms) return std::nullopt;
    // The terms are copied, so raising the moves below leaves the configuration as it is.
    ContinueOffer offer{*terms, AdTier(continues.nRetryAttempt)};
    offer.terms.ExtraMovesWithCoins =
        MovesAfterLosses(terms->ExtraMovesWithCoins, LosingStreak(), Rewards().ExtraMovesConfig.MultiplierConfig);
    return offer;
}

int MovesAfterLosses(int moves, int losses, const ExtraMoveMultiplierConfig& config) {
    if (losses <= config.MinimumConsecutiveLoseCount) return moves;
    // With 5 moves, a minimum of 3 and a maximum of 20, 3 losses give 5 moves, 4 give 10, and 7
    // would give 25 but are capped at 20. The product has 64 bits so that it cannot overflow
    // before the cap.
    const std::int64_t more = std::int64_t{moves} * (losses - config.MinimumConsecutiveLoseCount + 1);
    return more < moves ? moves : static_cast<int>(std::min<std::int64_t>(more, config.MaximumExtraMoveCount));
}

// No continue taken gives tier 1, 4 give tier 5, and 9 still give 5.
int AdTier(int continuesTaken) { return std::clamp(continuesTaken + 1, 1, lastTier); }

void PreloadAds(int continuesTaken) {
    const Continues& continues = *LevelManager::Instance()->continues;
    const ContinueConfigNew* terms = continues.GetContinueConfing(continuesTaken);
    if (!terms || !continues.ShouldShowExtraMovesAds) return;
    // Two ads are enough, because `MultipleAdViewPopup` uses the second placement for every later
    // ad too.
    for (int ad = 1; ad <= std::min(terms->AdCount, 2); ++ad)
        RewardedAds::Get().LoadRewardedAd(AdPlacement::ExtraMoves(AdTier(continuesTaken), ad));
}

}  // namespace brisklane
