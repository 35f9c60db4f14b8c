/*
 * Sets up the JSON conversion of the competition records, first the requests and then the replies.
 * Lists are registered as whole vectors, and records found only inside others, such as
 * `STRewardData`, have no line of their own.
 */
#include "backend/wire/CompetitionRecords.h"

#include "engine/core/Records.h"

using namespace brisklane;

RECORD_JSON(LeaderboardPostRequestData)
RECORD_JSON(LeaguePostScoreRequest)
RECORD_JSON(StarsTournamentPostScoreRequest)
RECORD_JSON(BattlePassPostRequest)

RECORD_JSON(LeaderboardResponseData)
RECORD_JSON(std::vector<LeaderboardResponseItem>)
RECORD_JSON(std::vector<TeamLeaderboardResponseItem>)
RECORD_JSON(TeamScoreResponse)
RECORD_JSON(LeagueResponse)
RECORD_JSON(std::vector<LeagueMemberData>)
RECORD_JSON(StarsTournamentResponse)
