#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"
#include "game_data/DefaultPylonService.h"
#include "game_data/DefaultPylonSettings.h"

namespace brisklane {

enum class GamedataSources {
    StreamingAssets = 1,  // only the built-in content
    Remote = 2,
    All = 3,
};

enum class GamedataStorage {
    Persistent,  // the folder from the settings, which later services use, too
    Ephemeral,   // a new folder for this service, which is never deleted
    None,        // nowhere; only the service's own state is written to a new folder
};

// Creates services for game data.
//
// A service stores its files in client/manifest, gamedata/manifest, gamedata/objects (in enc/ if they are encrypted)
// and configuration. The built-in content consists of client/manifest.json, and of one set of game data in gamedata.
class DefaultPylonBuilder {
public:
    // Creates the game's own service: with the settings "quvo.pylon.default", all sources and persistent storage.
    static std::shared_ptr<DefaultPylonService> FromLoadSettings(Log log, std::shared_ptr<IHttpRequester> requester);
    // If `baseDataPath` is empty, the service uses the data folder, or the system's temporary folder for `Ephemeral`
    // storage.
    static std::shared_ptr<DefaultPylonService> FromSettings(const DefaultPylonSettings* settings, Log log,
                                                             std::shared_ptr<IHttpRequester> requester,
                                                             std::string baseDataPath, GamedataSources sources,
                                                             GamedataStorage storage);
};

}  // namespace brisklane
