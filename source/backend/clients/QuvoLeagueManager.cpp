#include "backend/clients/QuvoLeagueManager.h"

#include "backend/clients/ReplyLogger.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {

void QuvoLeagueManager::GetLeagueDetails(std::function<void(std::optional<LeagueResponse>)> callback) {
    Fetch<LeagueResponse>({.Name = "GetLeagueDetails",
                           .Method = "GET",
                           .Path = "/v1.0/champleague",
                           .OnReply = ReplyLogger{"GetLeagueDetails"}},
                          std::move(callback));
}

void QuvoLeagueManager::GetLeagueScore(std::function<void(std::optional<std::vector<LeagueMemberData>>)> callback) {
    const std::string hash = UriExtensions::EscapeDataString(Session().gamedataHash);
    Fetch<std::vector<LeagueMemberData>>({.Name = "GetLeagueScore",
                                          .Method = "GET",
                                          .Path = "/v1.0/champleague/scores?hash=" + hash,
                                          .OnReply = ReplyLogger{"GetLeagueScore"}},
                                         std::move(callback));
}

void QuvoLeagueManager::PostScore(LeaguePostScoreRequest postRequestData, std::function<void(bool)> callback) {
    postRequestData.gamedataHash = Session().gamedataHash;
    Outbox::Instance().Enqueue(OutboxKind::LeagueStars, ToJson(postRequestData), std::move(callback));
}

void QuvoLeagueManager::EndLeague(std::function<void(bool)> callback, const std::string& id) {
    SendWithCallback({.Name = "EndLeague",
                      .Method = "POST",
                      .Path = "/v1.0/champleague/end",
                      .Id = id,
                      .OnReply = ReplyLogger{.Name = "EndLeague", .OnlyOK = true, .LineWithStatus = true}},
                     std::move(callback));
}

}  // namespace brisklane
