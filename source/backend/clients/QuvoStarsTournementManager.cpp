#include "backend/clients/QuvoStarsTournementManager.h"

#include "backend/clients/ReplyLogger.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"

namespace brisklane {

void QuvoStarsTournementManager::GetTournamentDetails(
    std::function<void(std::optional<StarsTournamentResponse>)> callback) {
    Fetch<StarsTournamentResponse>({.Name = "GetTournamentDetails",
                                    .Method = "GET",
                                    .Path = "/v1.0/startournament",
                                    .OnReply = ReplyLogger{"GetTournamentDetails"}},
                                   std::move(callback));
}

void QuvoStarsTournementManager::PostScore(const StarsTournamentPostScoreRequest& postRequestData,
                                           std::function<void(bool)> callback) {
    Outbox::Instance().Enqueue(OutboxKind::TournamentStars, ToJson(postRequestData), std::move(callback));
}

void QuvoStarsTournementManager::EndTournament(std::function<void(bool)> callback, const std::string& id) {
    SendWithCallback({.Name = "EndTournament",
                      .Method = "POST",
                      .Path = "/v1.0/startournament/end",
                      .Id = id,
                      .OnReply = ReplyLogger{.Name = "EndTournament", .OnlyOK = true}},
                     std::move(callback));
}

}  // namespace brisklane
