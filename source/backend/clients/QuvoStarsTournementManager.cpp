/*
 * Fetches the star tournament and reports the player's part in it. The details and the end of a
 * tournament are direct requests with a `ReplyLogger`, while stars go into the outbox.
 */
#include "backend/clients/QuvoStarsTournementManager.h"

#include "backend/clients/ReplyLogger.h"
#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"

namespace brisklane {

Task<std::optional<StarsTournamentResponse>> QuvoStarsTournementManager::GetTournamentDetails() {
    return Fetch<StarsTournamentResponse>({.Name = "GetTournamentDetails",
                                           .Method = "GET",
                                           .Path = "/v1.0/startournament",
                                           .OnReply = ReplyLogger{"GetTournamentDetails"}});
}

Task<bool> QuvoStarsTournementManager::PostScore(const StarsTournamentPostScoreRequest& postRequestData) {
    // The record becomes text at once, so later changes to it don't reach the outbox.
    return Outbox::Instance().Enqueue(OutboxKind::TournamentStars, ToJson(postRequestData));
}

Task<bool> QuvoStarsTournementManager::EndTournament(const std::string& id) {
    // The id is passed on unchanged, because only the caller knows whether this attempt repeats an
    // earlier one.
    return Send({.Name = "EndTournament",
                 .Method = "POST",
                 .Path = "/v1.0/startournament/end",
                 .Id = id,
                 .OnReply = ReplyLogger{.Name = "EndTournament", .OnlyOK = true}});
}

}  // namespace brisklane
