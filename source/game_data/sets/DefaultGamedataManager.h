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

// Sets of game data: those on the device, the packaged one, and those of the service.
class DefaultGamedataManager {
public:
    using FilePulled = std::function<void(const std::string& file, const std::string& hash)>;
    struct Places {
        StoredGamedataReadWriter stored;
        StreamingAssetsGamedataReader builtIn;
        std::optional<RemoteGamedataReader> remote;  // none: the package must do
    };

    // filePulled hears of each object that came from the service.
    DefaultGamedataManager(Log log, ReferenceGamedataResolver resolver, Places places, FilePulled filePulled)
        : log(std::move(log)),
          resolver(std::move(resolver)),
          places(std::move(places)),
          filePulled(std::move(filePulled)) {}

    struct Loaded {
        GamedataSet set;
        GamedataObjects objects;
    };
    // From the device alone: the documents of these names, or all. ValidationException for one that the set lacks.
    Task<Loaded> Load(GamedataIdentifier set, std::optional<std::vector<std::string>> names, std::stop_token stop);
    // Makes the set complete on the device. What a broken-off pull has fetched is not fetched again.
    Task<GamedataSet> Pull(GamedataIdentifier set, std::stop_token stop);
    // Deletes from the device what doesn't belong to the set.
    Task<> Prune(GamedataIdentifier set, std::stop_token stop);
    const std::string& ReadManifestKey() { return places.builtIn.ReadManifestKey(); }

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
    Places places;
    const FilePulled filePulled;
};

}  // namespace brisklane
