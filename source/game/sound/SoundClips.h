/*
 * Groups the clips into two plain structs from which SoundBase inherits, so that callers can name
 * a clip with a member pointer such as `&SoundBase::click`. Single clips fit its `Slot` type, and
 * lists fit `Variants`. The Boost.Describe list after each struct repeats the member names for
 * code that enumerates them.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/sound/AudioClip.h"

namespace brisklane {

using engine::AudioClip;

// The sounds of a level. Lists contain variants of one sound.
struct BoardClips {
    // A clip that isn't assigned stays empty, and `SoundBase::PlayOneShot` skips it. Names must
    // differ from those in ScreenClips, because `&SoundBase::name` would otherwise be ambiguous.
    AudioClip alert, timeOut, boostRainbow, boostColorReplace, explosion, getStarIngr, strippedExplosion, wrongMatch,
        noMatch, appearStipedColorRainbow, appearExplosive, destroyExplosive, destroyPropeller, destroyFirecracker,
        destroyTNT, conveyorStep, hitPartition, partitionBreak, boostActivate, boostDeactivate, targetCompleted,
        levelCompleted, CmbFirecrackerFirecracker, CmbFirecrackerStriped, CmbExplosiveFirecracker, CmbExplosiveStriped,
        CmbExplosiveExplosive, CmbRainbowRainbow, move, consume, thrive, thunderSFX, ShovelBoosterStartSFX,
        ClearColStartSFX, ClearRowStartSFX, HandStartSFX, extraMoves;
    // Order matters: `Variant` selects by index, and `PlayComboSound` goes through `comboSnds`
    // from index 0 as the combo grows.
    std::vector<AudioClip> swish, drop, star, gameOver, complete, comboSnds;
};
// Add new members here too. One that is left out still compiles, but code that enumerates the
// members doesn't see it. A name without a member doesn't compile.
BOOST_DESCRIBE_STRUCT(BoardClips, (),
                      (alert, timeOut, boostRainbow, boostColorReplace, explosion, getStarIngr, strippedExplosion,
                       wrongMatch, noMatch, appearStipedColorRainbow, appearExplosive, destroyExplosive,
                       destroyPropeller, destroyFirecracker, destroyTNT, conveyorStep, hitPartition, partitionBreak,
                       boostActivate, boostDeactivate, targetCompleted, levelCompleted, CmbFirecrackerFirecracker,
                       CmbFirecrackerStriped, CmbExplosiveFirecracker, CmbExplosiveStriped, CmbExplosiveExplosive,
                       CmbRainbowRainbow, move, consume, thrive, thunderSFX, ShovelBoosterStartSFX, ClearColStartSFX,
                       ClearRowStartSFX, HandStartSFX, extraMoves, swish, drop, star, gameOver, complete, comboSnds))

// The sounds of buttons, popups, rewards and the home screens.
struct ScreenClips {
    // `preLevelBoosterSelectSnd` has a function of its own in SoundBase, which limits how often it
    // starts.
    AudioClip click, cash, coinVFXRay, coinCollected, gemCollected, cardsCollected, loadingStrip, giftBoxOpen,
        preLevelBoosterSelectSnd, RewardBoxOpen, LevelRewardBg, popupClose, popupOpen, panelDissapear, lockedPanelClick,
        itemCollect, fireWorks, pathUnlock, lockOpen, construction, collectCoin, BuildDecoration, AreaCompletion,
        AreaCompletionShimmer, RewardBoxShakeLoop, TaskGenerate, piggyCoinSFX;
    std::vector<AudioClip> starBoxCollect;
};
BOOST_DESCRIBE_STRUCT(ScreenClips, (),
                      (click, cash, coinVFXRay, coinCollected, gemCollected, cardsCollected, loadingStrip, giftBoxOpen,
                       preLevelBoosterSelectSnd, RewardBoxOpen, LevelRewardBg, popupClose, popupOpen, panelDissapear,
                       lockedPanelClick, itemCollect, fireWorks, pathUnlock, lockOpen, construction, collectCoin,
                       BuildDecoration, AreaCompletion, AreaCompletionShimmer, RewardBoxShakeLoop, TaskGenerate,
                       piggyCoinSFX, starBoxCollect))

}  // namespace brisklane
