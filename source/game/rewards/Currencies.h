#pragma once

#include <span>

#include "engine/sound/AudioClip.h"
#include "game/profile/UserData.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

class SoundBase;

// What the player owns a number of and pays with. A new one is a RewardKind with its number in GenericRewardData, its
// number in UserData, a row here, and a CurrencyCounter in the template "home/top_bar".
struct Currency {
    RewardKind Kind;
    Saved<int> UserData::*Owned;
    int GenericRewardData::*Given;
    const char* Picture;
    // Supplies are pay alone: levels give them; no tier, milestone or gift does, and lists of rewards leave them out.
    bool IsPrize;

    // --- reports: the app platform and the pipeline know it by different names
    const char* PlatformName;
    const char* PipelineName;

    // --- the flight to its counter
    engine::AudioClip SoundBase::*Landing;
    bool FliesInPause;
};

std::span<const Currency> Currencies();
// nullptr for a reward of another kind.
const Currency* FindCurrency(RewardKind kind);
const Currency& CurrencyOf(RewardKind kind);

}  // namespace brisklane
