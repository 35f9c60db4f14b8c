#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>

#include "engine/core/Value.h"
#include "engine/data/Publication.h"

namespace brisklane {

struct GamedataManifestObject : engine::Publication {
    std::string filename;
    std::string key;  // SHA-1 of the file
};
BOOST_DESCRIBE_STRUCT(GamedataManifestObject, (engine::Publication), (filename, key))

// The files of a set of game data. The SHA-1 of the manifest itself is the set's key.
struct GamedataManifest {
    static constexpr const char* typeName = "GamedataManifest";

    std::string game;
    engine::Value spec = "";  // the form of the manifest; the game knows a single one
    std::string version;
    std::string variant;                                    // of the experiment that the set was made for
    std::string experiment;                                 // the same in older sets
    std::map<std::string, GamedataManifestObject> objects;  // by the name of the document that each holds

    bool IsValid() const { return !game.empty() && !version.empty(); }
    const std::string& Variant() const { return variant.empty() ? experiment : variant; }
    // Whether this build plays with the set's document, and not with its own.
    bool Counts(const std::string& document) const {
        const auto object = objects.find(document);
        return object != objects.end() && object->second.Counts("configs/" + document + ".json");
    }
};
BOOST_DESCRIBE_STRUCT(GamedataManifest, (), (game, spec, version, variant, experiment, objects))

}  // namespace brisklane
