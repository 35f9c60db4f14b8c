#pragma once

#include <array>

#include "board/BoardTypes.h"
#include "board/blasts/BlastData.h"
#include "game/TargetType.h"

namespace engine {

class AudioClip;
class Random;
}  // namespace engine

namespace brisklane {

struct BoardClips;

// The properties of a power-up: one row of the table in PowerupKinds.cpp. `PowerupBlasts` defines the blasts,
// `Combinations` the effects of swapped pairs, and `Matches` the shapes that create power-ups.
struct PowerupKind {
    ItemsTypes type = ItemsTypes::NONE;
    // The power-up's letter when a board is printed as text, and its name in older level texts.
    char symbol = ' ';
    std::string_view oldName;
    // If a match or a hint could create several power-ups, the highest rank wins. Plain pieces have rank 0.
    int rank = 0;

    // --- when it fires
    eBlastType blast = eBlastType::none;
    BlastData wave;
    TargetType goal = TargetType::NONE;
    // Points while the level is being played, and after its last goal is reached.
    int score = 0;
    int bonusScore = 0;

    // --- as a booster that the player takes into a level
    // How far it brings the player, in percent of the goals. Refills ignore this advantage, so that they don't take it
    // back.
    int advantage = 1;

    // --- after the last goal is reached
    // The relative chance that a leftover move turns into this power-up.
    float bonusWeight = 0;
    // Coins that it throws when it fires.
    int bonusReward = 1;

    // --- carried by a propeller
    // Stop looking for a better target once the blast would hit more than this number of cells that count for a goal. 0
    // if propellers can't carry the power-up.
    int sufficientReach = 0;

    // --- looks and sounds
    // The name of its image in pieces/, of its animation, and of a pinwheel's glow when it creates this power-up.
    const char* look = "";
    // An animation that plays once before the one named `look`, or `nullptr`.
    const char* formation = nullptr;
    // An effect template that is shown for as long as the power-up is on the board.
    const char* aura = nullptr;
    // An effect template for the explosion.
    const char* explosion = nullptr;
    engine::AudioClip BoardClips::*appearSound = nullptr;
};

extern const std::array<PowerupKind, 6> powerupKinds;

// `nullptr` if the type isn't a power-up.
const PowerupKind* FindPowerup(ItemsTypes type);
ItemsTypes RandomRocket(engine::Random& random);

}  // namespace brisklane
