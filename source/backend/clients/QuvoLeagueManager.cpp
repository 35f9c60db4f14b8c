/*
 * Asks the backend about the player's league and reports to it. The reads and `EndLeague` are
 * direct requests with a `ReplyLogger`, whereas stars go into the outbox. Both score methods use
 * the session's hash of the game data, one in the query and the other in the body.
 */
#include "backend/clients/QuvoLeagueManager.h"

#include "backend/clients/ReplyLogger.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {

Task<std::optional<LeagueResponse>> QuvoLeagueManager::GetLeagueDetails() {
    return Fetch<LeagueResponse>({.Name = "GetLeagueDetails",
                                  .Method = "GET",
                                  .Path = "/v1.0/champleague",
                                  .OnReply = ReplyLogger{"GetLeagueDetails"}});
}

Task<std::optional<std::vector<LeagueMemberData>>> QuvoLeagueManager::GetLeagueScore() {
    // In a query, a plain "&" or "+" within the hash would change its meaning.
    const std::string hash = UriExtensions::EscapeDataString(Session().gamedataHash);
    return Fetch<std::vector<LeagueMemberData>>({.Name = "GetLeagueScore",
                                                 .Method = "GET",
                                                 .Path = "/v1.0/champleague/scores?hash=" + hash,
                                                 .OnReply = ReplyLogger{"GetLeagueScore"}});
}

Task<bool> QuvoLeagueManager::PostScore(LeaguePostScoreRequest postRequestData) {
    // The parameter is a copy, so the caller's record stays unchanged. The text for the outbox is
    // made right after this, and holds the hash of this moment.
    postRequestData.gamedataHash = Session().gamedataHash;
    return Outbox::Instance().Enqueue(OutboxKind::LeagueStars, ToJson(postRequestData));
}

Task<bool> QuvoLeagueManager::EndLeague(const std::string& id) {
    return Send({.Name = "EndLeague",
                 .Method = "POST",
                 .Path = "/v1.0/champleague/end",
                 .Id = id,
                 .OnReply = ReplyLogger{.Name = "EndLeague", .OnlyOK = true, .LineWithStatus = true}});
}

}  // namespace brisklane
