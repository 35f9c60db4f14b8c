#pragma once

#include <array>

#include "board/BoardTypes.h"
#include "game/TargetType.h"

namespace engine {
class AudioClip;
class Random;
}  // namespace engine

namespace brisklane {

struct BoardClips;

// What a power-up is: one row of the table in PowerupKinds.cpp. What its blast reaches and does stands in
// PowerupBlasts, what a pair of them does in Combinations.
struct PowerupKind {
    ItemsTypes type = ItemsTypes::NONE;
    // In a board that is printed as text, and the name in older level texts.
    char sign = ' ';
    std::string_view oldName;

    // --- when it fires
    eBlastType blast = eBlastType::none;
    TargetType goal = TargetType::NONE;
    // Points while the level is played, and after its last goal.
    int score = 0;
    int bonusScore = 0;

    // --- after the last goal
    // How often a leftover move becomes it, beside the others.
    float bonusWeight = 0;
    // Coins that it throws.
    int bonusReward = 1;

    // --- on a propeller: of the goal's cells that it would reach, more than so many are good enough. 0 for what no
    // propeller carries.
    int reachIsGood = 0;

    // --- how it looks and sounds
    // The name of its picture in pieces/, of its figure's movement, and of the glow of a rainbow that gives it.
    const char* look = "";
    // Before that movement, once; none for the same.
    const char* formation = nullptr;
    // A template that stays with it.
    const char* aura = nullptr;
    // A template of effects, for what goes off with a bang.
    const char* explosion = nullptr;
    engine::AudioClip BoardClips::*appears = nullptr;
};

extern const std::array<PowerupKind, 6> powerupKinds;

// nullptr for every other piece.
const PowerupKind* FindPowerup(ItemsTypes type);
// One that lies or one that stands, as often.
ItemsTypes AnyRocket(engine::Random& random);

}  // namespace brisklane
