#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/KeyValue.h"
#include "engine/core/DateTime.h"

// What leaderboards, league, star tournament and season pass send and answer. A `seasonPass` names the season pass that
// the player has activated, if any.
namespace brisklane {

// --- leaderboards

struct LeaderboardPostRequestData {
    std::optional<std::string> name;
    std::optional<std::string> teamId;  // empty without a team
    int level = 0;
    int stars = 0;
    std::optional<std::vector<KeyValue>> metadata = {};  // "league_trophies", when there are any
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
    int rank = 0;  // of the player who asked
    std::vector<LeaderboardResponseItem> scores;
    int levels = 0;  // of the newest game data: others may play what this game has yet to load
};
BOOST_DESCRIBE_STRUCT(LeaderboardResponseData, (), (rank, scores, levels))

struct TeamLeaderboardResponseItem {
    std::string tid;
    std::string name;
    int score = 0;
    std::vector<KeyValue> metadata;

    bool HadMetaDataKey(std::string_view key) const { return FindMetaData(metadata, key); }
    // "" when there is none.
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
    std::int64_t seed = 0;  // of its levels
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
    std::optional<std::string> gamedataHash = {};  // the client fills it in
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
    std::vector<STRewardData> rewards;  // the game gives those of its own configuration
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
    std::optional<std::string> gamedataHash = {};  // the client fills it in
    std::optional<std::string> transactionId;
    bool testMode = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassPostRequest, (), (gamedataHash, transactionId, testMode))

}  // namespace brisklane
