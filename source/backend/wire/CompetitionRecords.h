#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/KeyValue.h"
#include "engine/core/DateTime.h"

// Requests and replies for leaderboards, the league, the star tournament and the season pass. `seasonPass` is the id of
// the season pass that a player has activated, if any.
namespace brisklane {

// --- leaderboards

struct LeaderboardPostRequestData {
    std::optional<std::string> name;
    std::optional<std::string> teamId;  // empty if the player has no team
    int level = 0;
    int stars = 0;
    std::optional<std::vector<KeyValue>> metadata = {};  // "league_trophies", if there are any
};
BOOST_DESCRIBE_STRUCT(LeaderboardPostRequestData, (), (name, teamId, level, stars, metadata))

struct LeaderboardResponseItem {
    std::string uid;
    std::string name;
    std::optional<std::string> seasonPass;
    std::string teamId;
    std::string teamName;
    int level = 0;
    int stars = 0;
    std::string fbId;
    std::vector<KeyValue> metadata;
};
BOOST_DESCRIBE_STRUCT(LeaderboardResponseItem, (),
                      (uid, name, seasonPass, teamId, teamName, level, stars, fbId, metadata))

struct LeaderboardResponseData {
    int rank = 0;  // the player's own rank
    std::vector<LeaderboardResponseItem> scores;
    int levels = 0;  // in the newest game data; others may play levels that this game hasn't loaded yet
};
BOOST_DESCRIBE_STRUCT(LeaderboardResponseData, (), (rank, scores, levels))

struct TeamLeaderboardResponseItem {
    std::string tid;
    std::string name;
    int score = 0;
    std::vector<KeyValue> metadata;

    bool HadMetaDataKey(std::string_view key) const { return FindMetaData(metadata, key); }
    std::string GetMetaDataValue(std::string_view key) const {
        const std::string* value = FindMetaData(metadata, key);
        return value ? *value : std::string();
    }
};
BOOST_DESCRIBE_STRUCT(TeamLeaderboardResponseItem, (), (tid, name, score, metadata))

struct TeamScoreResponse {
    std::string name;
    int score = 0;
};
BOOST_DESCRIBE_STRUCT(TeamScoreResponse, (), (name, score))

// --- league

struct LeagueResponse {
    std::string id;
    engine::DateTime start;
    engine::DateTime end;
    std::int64_t seed = 0;  // selects the levels
};
BOOST_DESCRIBE_STRUCT(LeagueResponse, (), (id, start, end, seed))

struct LeagueMemberData {
    std::string uid;
    std::string name;
    std::optional<std::string> seasonPass;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(LeagueMemberData, (), (uid, name, seasonPass, stars))

struct LeaguePostScoreRequest {
    int stars = 0;
    std::optional<std::string> scoredAt;
    std::optional<std::string> gamedataHash = {};  // set by `QuvoLeagueManager`
};
BOOST_DESCRIBE_STRUCT(LeaguePostScoreRequest, (), (stars, scoredAt, gamedataHash))

// --- star tournament

struct STRewardData {
    std::string id;
};
BOOST_DESCRIBE_STRUCT(STRewardData, (), (id))

struct StarsTournamentMemberData {
    std::string uid;
    std::string name;
    std::optional<std::string> seasonPass;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(StarsTournamentMemberData, (), (uid, name, seasonPass, stars))

struct StarsTournamentResponse {
    engine::DateTime start;
    engine::DateTime end;
    std::vector<STRewardData> rewards;  // ignored: the rewards are in the game's own configuration
    std::vector<StarsTournamentMemberData> scores;
};
BOOST_DESCRIBE_STRUCT(StarsTournamentResponse, (), (start, end, rewards, scores))

struct StarsTournamentPostScoreRequest {
    int level = 0;
    int stars = 0;
    std::optional<std::string> name;
    std::optional<std::string> scoredAt;
};
BOOST_DESCRIBE_STRUCT(StarsTournamentPostScoreRequest, (), (level, stars, name, scoredAt))

// --- season pass

struct BattlePassPostRequest {
    std::optional<std::string> gamedataHash = {};  // set by `QuvoBattlePassAPIManager`
    std::optional<std::string> transactionId;
    bool testMode = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassPostRequest, (), (gamedataHash, transactionId, testMode))

}  // namespace brisklane
