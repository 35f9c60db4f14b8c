// The state that `DefaultPylonService` stores on the device with `DefaultStateManager`.
#pragma once

#include "game_data/records/ClientManifest.h"

namespace brisklane {

// The set that was applied last, and the version of the app that applied it.
struct PinnedGamedata {
    std::string version;
    std::string key;
    ClientExperiment experiment;
};
BOOST_DESCRIBE_STRUCT(PinnedGamedata, (), (version, key, experiment))

// A set that replaces all others. Only testers create this file, in the service's folder.
struct GamedataReference {
    std::string reference;                        // the key of the set, or a reference to it
    engine::Value version, branch, lastModified;  // for testers: where the set comes from
};
BOOST_DESCRIBE_STRUCT(GamedataReference, (), (reference, version, branch, lastModified))

}  // namespace brisklane
