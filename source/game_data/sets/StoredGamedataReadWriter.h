#pragma once

#include <memory>

#include "foundation/storage/IStorage.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Stores downloaded sets in the data folder. File names contain a hash of the content. Reading throws
// ValidationException if the content has changed, and NotfoundException if there is no such file.
class StoredGamedataReadWriter {
public:
    StoredGamedataReadWriter(std::shared_ptr<IStorage> manifests, std::shared_ptr<IStorage> objects)
        : manifests(std::move(manifests)), objects(std::move(objects)) {}

    std::string Read(const GamedataIdentifier& set) const;
    std::string Read(const GamedataObjectIdentifier& object) const;
    Task<> Write(GamedataIdentifier set, std::string content, std::stop_token stop) const;
    Task<> Write(GamedataObjectIdentifier object, std::string content, std::stop_token stop) const;
    // The `Prune…` functions delete everything except `kept`.
    Task<> PruneManifests(const std::vector<GamedataIdentifier>& kept, std::stop_token stop) const;
    Task<> PruneObjects(const std::vector<GamedataObjectIdentifier>& kept, std::stop_token stop) const;

private:
    const std::shared_ptr<IStorage> manifests;
    const std::shared_ptr<IStorage> objects;
};

}  // namespace brisklane
