#pragma once

#include <span>

#include "engine/sound/AudioClip.h"
#include "game/profile/UserData.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

class SoundBase;

// A currency that players own and pay with. To add one, add a RewardKind, a member to GenericRewardData and UserData, a
// row to Currencies.cpp, and a CurrencyCounter to the template "home/top_bar".
struct Currency {
    RewardKind Kind;
    Saved<int> UserData::*Owned;
    int GenericRewardData::*Given;
    const char* SpritePath;
    // False for supplies: players only get them for winning levels, and lists of rewards leave them out.
    bool IsPrize;

    // --- analytics: the app platform and the pipeline use different names
    const char* PlatformName;
    const char* PipelineName;

    // --- flying to the counter
    engine::AudioClip SoundBase::*Landing;
    bool FliesInPause;
};

std::span<const Currency> Currencies();
// If this kind of reward isn't a currency, `FindCurrency` returns `nullptr` and `CurrencyOf` throws.
const Currency* FindCurrency(RewardKind kind);
const Currency& CurrencyOf(RewardKind kind);

}  // namespace brisklane
