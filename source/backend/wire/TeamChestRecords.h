#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "backend/wire/DateTime.h"

// What the event sends and answers in which a team fills a chest with its stars.
namespace brisklane {

struct TeamChestRewardData {
    std::string type;  // "Coin" or a booster's name
    int quantity = 0;
};
BOOST_DESCRIBE_STRUCT(TeamChestRewardData, (), (type, quantity))

struct TeamChestMemberData {
    std::string id;
    std::string name;
    int stars = 0;  // won for the chest
};
BOOST_DESCRIBE_STRUCT(TeamChestMemberData, (), (id, name, stars))

struct TeamChestData {
    std::string id;
    DateTime end;
    std::vector<TeamChestRewardData> rewards;

    // --- the player's team; nothing without one
    std::string teamId;
    std::string teamName;
    int stars = 0;
    int target = 0;
    std::vector<TeamChestMemberData> members;  // who won most stands first
};
BOOST_DESCRIBE_STRUCT(TeamChestData, (), (id, end, rewards, teamId, teamName, stars, target, members))

struct TeamChestStarsRequestData {
    std::string id;
    std::string teamId;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(TeamChestStarsRequestData, (), (id, teamId, stars))

}  // namespace brisklane
