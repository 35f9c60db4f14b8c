/*
 * Adds two commands to the table of the remote hand: one fetches the remote configuration and
 * waits for it, the other removes an offer.
 */
#include "app/RemoteHand.h"
#include "game_data/PylonConfigDataManager.h"
#include "store/offers/OffersManager.h"

namespace brisklane {

void RemoteHand::AddGameData() {
    commands["fetch-experiment"] = {"", [this](const std::string&) {
                                        const Task<> fetching = PylonConfigDataManager::Instance().FetchDataAsync();
                                        constexpr double longestAnswer = 60;
                                        // The condition has its own copy of the task, which it
                                        // asks until the fetch is done.
                                        StepUntil([fetching] { return fetching.IsDone(); }, longestAnswer,
                                                  "the remote configuration");
                                    }};
    commands["remove-offer"] = {"ID", [](const std::string& id) { OffersManager::Instance().RemoveOffer(id); }};
}

}  // namespace brisklane
