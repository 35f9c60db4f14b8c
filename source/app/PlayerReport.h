#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>

namespace brisklane {

struct PlayerReport {
    std::string time;
    bool isFirstTimeUser = false;  // level 1, the initial coins, and no finished tutorial
    int level = 0;
    int stage = 0;
    int stars = 0;
    int coins = 0;
    int supplies = 0;
    int built = 0;  // supplies that were spent on decorations
    int lives = 0;
    int infiniteLives = 0;  // seconds left
    std::map<std::string, int> boosters;
    float paid = 0;  // dollars

    static PlayerReport Now();
};
BOOST_DESCRIBE_STRUCT(PlayerReport, (),
                      (time, isFirstTimeUser, level, stage, stars, coins, supplies, built, lives, infiniteLives,
                       boosters, paid))

}  // namespace brisklane
