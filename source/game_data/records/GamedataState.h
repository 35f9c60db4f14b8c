// What the game-data service remembers on the device; DefaultStateManager keeps it.
#pragma once

#include "game_data/records/ClientManifest.h"

namespace brisklane {

// The set that was applied last, and by which version of the app.
struct PinnedGamedata {
    std::string version;
    std::string key;
    ClientExperiment experiment;
};
BOOST_DESCRIBE_STRUCT(PinnedGamedata, (), (version, key, experiment))

// A set that is to be used instead of any other. The game never writes it: testers put it into the folder.
struct GamedataReference {
    std::string reference;                        // a set's key, or a reference that stands for one
    engine::Value version, branch, lastModified;  // where it comes from, for the testers themselves
};
BOOST_DESCRIBE_STRUCT(GamedataReference, (), (reference, version, branch, lastModified))

}  // namespace brisklane
