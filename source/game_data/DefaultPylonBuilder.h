#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"
#include "game_data/DefaultPylonService.h"
#include "game_data/DefaultPylonSettings.h"

namespace brisklane {

// Where game data may come from.
enum class GamedataSources {
    StreamingAssets = 1,  // the package alone
    Remote = 2,
    All = 3,
};

// Where it is kept.
enum class GamedataStorage {
    Persistent,  // the folder that the settings name, where the next service finds it
    Ephemeral,   // a new folder, for this service alone; it leaves the folder behind
    None,        // only what the service is told to remember is written, into a new folder, too
};

// The one door to game data. The service's folder holds client/manifest, gamedata/manifest, gamedata/objects (below
// enc/ when they are encrypted) and configuration; that of the package client/manifest.json and the files of one set in
// gamedata.
class DefaultPylonBuilder {
public:
    // As the game does it: by the settings "quvo.pylon.default", from everywhere, kept for good.
    static std::shared_ptr<DefaultPylonService> FromLoadSettings(Log log, std::shared_ptr<IHttpRequester> requester);
    // An empty base folder stands for the data folder, or for one of the system's for temporary files.
    static std::shared_ptr<DefaultPylonService> FromSettings(const DefaultPylonSettings* settings, Log log,
                                                             std::shared_ptr<IHttpRequester> requester,
                                                             std::string baseDataPath, GamedataSources sources,
                                                             GamedataStorage storage);
};

}  // namespace brisklane
