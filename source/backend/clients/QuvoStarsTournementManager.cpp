#include "backend/clients/QuvoStarsTournementManager.h"

#include "backend/clients/AnswerLog.h"
#include "backend/session/BackendCall.h"

namespace brisklane {

void QuvoStarsTournementManager::GetTournamentDetails(
    std::function<void(std::optional<StarsTournamentResponse>)> callback) {
    Ask<StarsTournamentResponse>({.Name = "GetTournamentDetails",
                                  .Method = "GET",
                                  .Path = "/v1.0/startournament",
                                  .Answered = AnswerLog{"GetTournamentDetails"}},
                                 std::move(callback));
}

void QuvoStarsTournementManager::PostScore(const StarsTournamentPostScoreRequest& postRequestData,
                                           std::function<void(bool)> callback) {
    const AnswerLog log{.Name = "Star Tournament PostScore", .OnlyOK = true};
    Tell({.Name = log.Name,
          .Method = "POST",
          .Path = "/v1.0/startournament/score",
          .Body = ToJson(postRequestData),
          .Answered = log},
         std::move(callback));
}

void QuvoStarsTournementManager::EndTournament(std::function<void(bool)> callback) {
    Tell({.Name = "EndTournament",
          .Method = "POST",
          .Path = "/v1.0/startournament/end",
          .Answered = AnswerLog{.Name = "EndTournament", .OnlyOK = true}},
         std::move(callback));
}

}  // namespace brisklane
