#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "foundation/logging/Log.h"
#include "game_data/sets/ReferenceGamedataResolver.h"
#include "game_data/sets/RemoteGamedataReader.h"
#include "game_data/sets/StoredGamedataReadWriter.h"
#include "game_data/sets/StreamingAssetsGamedataReader.h"

namespace brisklane {

class DefaultGamedataManager {
public:
    using FilePulled = std::function<void(const std::string& file, const std::string& hash)>;
    struct Readers {
        StoredGamedataReadWriter stored;
        StreamingAssetsGamedataReader builtIn;
        std::optional<RemoteGamedataReader> remote;  // `nullopt` if only built-in data is used
    };

    // `filePulled` is called for each downloaded object.
    DefaultGamedataManager(Log log, ReferenceGamedataResolver resolver, Readers readers, FilePulled filePulled)
        : log(std::move(log)),
          resolver(std::move(resolver)),
          readers(std::move(readers)),
          filePulled(std::move(filePulled)) {}

    struct Loaded {
        GamedataSet set;
        GamedataObjects objects;
    };
    // Loads the documents with these names, or all documents, from the device. Throws ValidationException if the set
    // doesn't contain a document.
    Task<Loaded> Load(GamedataIdentifier set, std::optional<std::vector<std::string>> names, std::stop_token stop);
    // Downloads all files of the set that aren't on the device yet. After an interruption, call it again to get the
    // rest.
    Task<GamedataSet> Pull(GamedataIdentifier set, std::stop_token stop);
    // Deletes all files from the device that don't belong to the set.
    Task<> Prune(GamedataIdentifier set, std::stop_token stop);
    const std::string& ReadManifestKey() { return readers.builtIn.ReadManifestKey(); }

private:
    template <class Identifier>
    std::string ReadLocal(const Identifier& identifier);
    template <class Identifier>
    std::optional<std::string> ReadStored(const Identifier& identifier, const std::string& kind) const;
    GamedataManifest LoadManifest(const GamedataIdentifier& set);
    GamedataObject LoadObject(const GamedataObjectIdentifier& object);

    struct Fetched {
        std::string content;
        bool isRemote;
    };
    template <class Identifier>
    Task<Fetched> Fetch(Identifier identifier, std::stop_token stop);
    Task<GamedataManifest> PullManifest(GamedataIdentifier set, std::stop_token stop);
    Task<> PullObject(GamedataObjectIdentifier object, std::stop_token stop);

    const Log log;
    ReferenceGamedataResolver resolver;
    Readers readers;
    const FilePulled filePulled;
};

}  // namespace brisklane
