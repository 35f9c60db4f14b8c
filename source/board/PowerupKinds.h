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

// What a power-up is: one row of the table in PowerupKinds.cpp. What its blast reaches and does stands in
// PowerupBlasts, what a pair of them does in Combinations, which match makes it in Matches.
struct PowerupKind {
    ItemsTypes type = ItemsTypes::NONE;
    // Its letter in a board that is printed as text, and its name in older level texts.
    char sign = ' ';
    std::string_view oldName;
    // Where a match or a hint could mean several pieces, the highest counts; a plain one has 0.
    int rank = 0;

    // --- when it fires
    eBlastType blast = eBlastType::none;
    BlastData wave;
    TargetType goal = TargetType::NONE;
    // Points while the level is played, and after its last goal.
    int score = 0;
    int bonusScore = 0;

    // --- taken along into a level
    // The lead that it gives, in percent of the moves: the refills must not take it back.
    int lead = 1;

    // --- after the last goal
    // How often a leftover move becomes this power-up, compared with the others.
    float bonusWeight = 0;
    // Coins that it throws when it goes off.
    int bonusReward = 1;

    // --- on a propeller: of the goal's cells that it would reach, more than so many are good enough. 0 for what no
    // propeller carries.
    int reachIsGood = 0;

    // --- how it looks and sounds
    // The name of its picture in pieces/, of its figure's movement, and of the glow of a rainbow that gives it.
    const char* look = "";
    // The movement that its figure makes first, once; none for one that begins with `look`.
    const char* formation = nullptr;
    // A template that is shown with it as long as it lies there.
    const char* aura = nullptr;
    // A template of effects, for what goes off with a bang.
    const char* explosion = nullptr;
    engine::AudioClip BoardClips::*appears = nullptr;
};

extern const std::array<PowerupKind, 6> powerupKinds;

// nullptr for every other piece.
const PowerupKind* FindPowerup(ItemsTypes type);
// A horizontal or a vertical rocket, each as likely as the other.
ItemsTypes AnyRocket(engine::Random& random);

}  // namespace brisklane
