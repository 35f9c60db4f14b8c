#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/data/Publication.h"
#include "server/framework/Router.h"

namespace server {

struct GameDataChange;

// The configuration documents, levels and other files that were published after the game was built. They are all in one
// folder. Each version of a file has its own address, and a reference names the current set:
//
//     sets/KEY/manifest.json     lists the files of the set; KEY is the SHA-1 of this file
//     sets/KEY/MISCELLANEOUS_CONFIG.json ...
//     files/SHA-1/levels.bundle  files that documents refer to, and all published files
//     references/default         KEY for players in no experiment; others are named after variants
//
// A set contains only published files. Players use the built-in version of everything else. Bundles also contain the
// built-in levels of the release that published them, for older releases that lack some.
class GameData {
public:
    explicit GameData(std::filesystem::path folder) : folder(std::move(folder)) {}
    void AddRoutes(Router& router) const;

    // Publishes a change. Players get it at their next start, from `host`. Returns a text for each file that changes
    // for players. It also lists the changed values of documents, and may contain warnings.
    std::vector<std::string> Apply(const GameDataChange& change, const std::string& host) const;
    std::map<std::string, std::map<std::string, std::string>> Preview(const GameDataChange& change) const;

    // Returns a document for players in no experiment. Falls back to the built-in version if the published one can't be
    // read.
    Value::Map Document(const std::string& name) const;

    struct File : Publication {
        std::string key;  // SHA-1
    };
    struct LoadedFile : Publication {
        std::string bytes;
    };
    using LoadedFiles = std::map<std::string, LoadedFile>;  // by path in the published folder
    struct Object : Publication {
        std::string filename;
        std::string key;
    };
    // The manifest of a set. The game reads `objects`, and the server reads `files`.
    struct Set {
        std::string game, spec, version, variant;
        std::map<std::string, Object> objects;
        std::map<std::string, File> files;
        std::string key;  // not in the manifest
    };

private:
    Response ClientManifest(const Request& request, const std::string& variant) const;
    Response SetFile(const std::string& set, const std::string& name) const;

    Set Current(const std::string& variant) const;
    // Returns the host from which players load the bundles of a variant. Empty if there are none.
    std::string HostOf(const std::string& variant) const;
    LoadedFiles Load(const Set& set) const;
    // Returns the files that each affected variant has after the change, without those that it shares with all players.
    std::map<std::string, LoadedFiles> FilesAfter(const GameDataChange& change) const;
    // Returns all files for players of a variant: those for all players, replaced by the variant's own ones.
    LoadedFiles WithSharedFiles(const LoadedFiles& own, const std::map<std::string, LoadedFiles>& after) const;
    void MakeSet(const std::string& variant, const LoadedFiles& own, const LoadedFiles& all,
                 const std::string& host) const;

    struct Draft {
        const LoadedFiles& files;
        const std::string host;
        std::map<std::string, std::pair<std::string, Publication>> documents = {};  // by file name
    };
    struct BundleKind;
    void AddBundle(const BundleKind& kind, Draft& draft) const;
    void AddPass(Draft& draft) const;

    // Stores a file under its hash and returns the hash.
    std::string StoreFile(const std::string& name, const std::string& bytes) const;
    // Writes a file that everybody can read, so that any web server can serve it.
    void Put(const std::filesystem::path& file, const std::string& bytes) const;

    const std::filesystem::path folder;
};
BOOST_DESCRIBE_STRUCT(GameData::File, (Publication), (key))
BOOST_DESCRIBE_STRUCT(GameData::Object, (Publication), (filename, key))
BOOST_DESCRIBE_STRUCT(GameData::Set, (), (game, spec, version, variant, objects, files))

}  // namespace server
