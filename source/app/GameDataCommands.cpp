#include <cstdio>

#include "app/RemoteHand.h"
#include "game_data/GamedataTools.h"
#include "game_data/PylonConfigDataManager.h"
#include "store/offers/OffersManager.h"

namespace brisklane {
namespace {

constexpr double longestAnswer = 60;

}  // namespace

void RemoteHand::AddGameData() {
    const auto print = [this](const Task<std::string>& telling) {
        StepUntil([telling] { return telling.IsDone(); }, longestAnswer, "the game data");
        std::puts(telling.Result().c_str());
    };
    commands["documents"] = {"", [print](const std::string&) { print(GamedataTools::TellSet()); }};
    commands["document"] = {"NAME [packaged|published]",
                            [print](const std::string& rest) { print(GamedataTools::TellDocument(rest)); }};
    commands["fetch-experiment"] = {"", [this](const std::string&) {
                                        const Task<> fetching = PylonConfigDataManager::Instance().FetchDataAsync();
                                        StepUntil([fetching] { return fetching.IsDone(); }, longestAnswer,
                                                  "the remote configuration");
                                    }};
    commands["remove-offer"] = {"ID", [](const std::string& id) { OffersManager::Instance().RemoveOffer(id); }};
}

}  // namespace brisklane
