#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"
#include "game_data/DefaultPylonService.h"

namespace brisklane {

// Puts the game-data service together as the settings "quvo.pylon.default" say. Its folder in the data folder holds
// client/manifest, gamedata/manifest, gamedata/objects (below enc/ when they are encrypted) and configuration; that of
// the package client/manifest.json and the files of one set in gamedata.
class DefaultPylonBuilder {
public:
    static std::shared_ptr<DefaultPylonService> FromLoadSettings(Log log, std::shared_ptr<IHttpRequester> requester);
};

}  // namespace brisklane
