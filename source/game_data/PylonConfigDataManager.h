#pragma once

#include <memory>
#include <stop_token>
#include <string>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

class DefaultPylonService;

// Updates the game's configuration documents at each start: finds out in which experiment the player is, checks for new
// game data, and passes the documents to ConfigManager. The start-up calls the functions in the order of their
// declaration.
class PylonConfigDataManager : public Singleton<PylonConfigDataManager> {
public:
    // The service of the current start, or `nullptr` before it is created.
    std::shared_ptr<DefaultPylonService> pylonService;
    // The key of the set in the client manifest that was on the device at the start. Empty until the manifest is
    // loaded.
    std::string gamedataHash;

    // Chooses the player's segment and fetches the experiment. If Firebase isn't initialised, the last known experiment
    // stays.
    Task<> LoadRemoteConfigHandler();
    // Fetches the player's experiment. If the game has already started, the experiment applies from the next start on.
    Task<> FetchDataAsync();
    void InitializePylonService();
    // Passes documents to ConfigManager, even after errors: new ones, those on the device, or the built-in ones. Throws
    // only if the built-in ones can't be read or the start is cancelled.
    Task<> BootstrapFromLocalManifest(std::stop_token stop);
};

}  // namespace brisklane
