#pragma once

#include <memory>
#include <stop_token>
#include <string>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

class DefaultPylonService;

// Keeps the game's configuration documents current, in every start-up: finds out which experiment the player takes part
// in, asks the game-data service for news, and hands the documents to ConfigManager. The start-up steps call it in the
// order in which its operations stand here.
class PylonConfigDataManager : public Singleton<PylonConfigDataManager> {
public:
    // The service of this start-up; none before it is built.
    std::shared_ptr<DefaultPylonService> pylonService;
    // The key that the client manifest on the device named at the start; empty before.
    std::string gamedataHash;

    // Settles the player's group. Asks for the experiment once the app platform has started, else the last one counts.
    Task<> LoadRemoteConfigHandler();
    // The experiment that it brings counts from the next start on.
    Task<> FetchDataAsync();
    void InitializePylonService();
    // Whatever happens, ConfigManager gets its documents: new ones, those on the device, or its own. Fails only when
    // those can't be read, or the start is given up.
    Task<> BootstrapFromLocalManifest(std::stop_token stop);
};

}  // namespace brisklane
