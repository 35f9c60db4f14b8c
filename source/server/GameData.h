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

// The configuration documents, levels and other files that were published after the game was built. All lie in one
// folder, every version of a file under its own address; a reference names the set that is current:
//
//     sets/KEY/manifest.json     what belongs to the set; KEY is the SHA-1 of this file
//     sets/KEY/MISCELLANEOUS_CONFIG.json ...
//     files/SHA-1/levels.bundle  whatever documents point to, and all that was published, as it was given
//     references/default         KEY, for players of no experiment; others bear its variant's name
//
// A set holds only what was published; all else players have as their game was built.
class GameData {
public:
    explicit GameData(std::filesystem::path folder) : folder(std::move(folder)) {}
    void AddRoutes(Router& router) const;

    // Players get the change at their next start, and the files from the host. Returns a line for each file that
    // changes for them.
    std::vector<std::string> Make(const GameDataChange& change, const std::string& host) const;
    // The published files that players of this build would have after the change, by variant and path.
    std::map<std::string, std::map<std::string, std::string>> Preview(const GameDataChange& change) const;

    // A document as the players of no experiment have it: one that can't be read gives way to the built-in one.
    Value::Map Document(const std::string& name) const;

    struct File : Publication {
        std::string key;  // SHA-1
    };
    struct LoadedFile : Publication {
        std::string bytes;
    };
    using LoadedFiles = std::map<std::string, LoadedFile>;  // by their paths in the folder that was published
    struct Object : Publication {
        std::string filename;
        std::string key;
    };
    // The manifest of a set. The game reads its objects, we its files.
    struct Set {
        std::string game, spec, version, variant;
        std::map<std::string, Object> objects;
        std::map<std::string, File> files;  // by path, too
        std::string key;                    // not in the manifest
    };

private:
    Response ClientManifest(const Request& request, const std::string& variant) const;
    Response SetFile(const std::string& set, const std::string& name) const;

    Set Current(const std::string& variant) const;
    LoadedFiles Load(const Set& set) const;
    // The own files of each variant that the change concerns.
    std::map<std::string, LoadedFiles> After(const GameDataChange& change) const;
    // Players of an experiment get the files of everybody, and their variant's own ones over them.
    LoadedFiles WithEverybodys(const LoadedFiles& own, const std::map<std::string, LoadedFiles>& after) const;
    void MakeSet(const std::string& variant, const LoadedFiles& own, const LoadedFiles& all,
                 const std::string& host) const;

    // What a new set is made of, and the documents that it holds, by the names of their files.
    struct Draft {
        const LoadedFiles& files;
        const std::string host;  // has what documents point to
        std::map<std::string, std::pair<std::string, Publication>> documents = {};
    };
    struct BundleKind;
    void AddBundle(const BundleKind& kind, Draft& draft) const;
    void AddPass(Draft& draft) const;

    // Keeps a file by its content, and answers its key.
    std::string Keep(const std::string& name, const std::string& bytes) const;
    // All of it is public: any web server may hand it out.
    void Put(const std::filesystem::path& file, const std::string& bytes) const;

    const std::filesystem::path folder;
};
BOOST_DESCRIBE_STRUCT(GameData::File, (Publication), (key))
BOOST_DESCRIBE_STRUCT(GameData::Object, (Publication), (filename, key))
BOOST_DESCRIBE_STRUCT(GameData::Set, (), (game, spec, version, variant, objects, files))

}  // namespace server
