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

// Lists the files of a set of game data. The SHA-1 of this manifest is the key of the set.
struct GamedataManifest {
    static constexpr const char* typeName = "GamedataManifest";

    std::string game;
    engine::Value spec = "";  // the version of this format; there is only one
    std::string version;
    std::string variant;                                    // of the experiment for which the set was published
    std::string experiment;                                 // contains the variant in older sets
    std::map<std::string, GamedataManifestObject> objects;  // by document name

    bool IsValid() const { return !game.empty() && !version.empty(); }
    const std::string& Variant() const { return variant.empty() ? experiment : variant; }
    // True if this build uses the document of the set instead of its own.
    bool ReplacesBuiltIn(const std::string& document) const {
        const auto object = objects.find(document);
        return object != objects.end() && object->second.ReplacesBuiltIn("configs/" + document + ".json");
    }
};
BOOST_DESCRIBE_STRUCT(GamedataManifest, (), (game, spec, version, variant, experiment, objects))

}  // namespace brisklane
