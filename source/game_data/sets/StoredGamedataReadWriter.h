#pragma once

#include <memory>

#include "foundation/storage/IStorage.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// The sets that were fetched, in the data folder. Each file is named after its content, and read only if it still has
// it: ValidationException else, NotfoundException when there is none.
class StoredGamedataReadWriter {
public:
    StoredGamedataReadWriter(std::shared_ptr<IStorage> manifests, std::shared_ptr<IStorage> objects)
        : manifests(std::move(manifests)), objects(std::move(objects)) {}

    std::string Read(const GamedataIdentifier& set) const;
    std::string Read(const GamedataObjectIdentifier& object) const;
    Task<> Write(GamedataIdentifier set, std::string content, std::stop_token stop) const;
    Task<> Write(GamedataObjectIdentifier object, std::string content, std::stop_token stop) const;
    // Deletes all manifests, or objects, but these.
    Task<> PruneManifests(const std::vector<GamedataIdentifier>& kept, std::stop_token stop) const;
    Task<> PruneObjects(const std::vector<GamedataObjectIdentifier>& kept, std::stop_token stop) const;

private:
    const std::shared_ptr<IStorage> manifests;
    const std::shared_ptr<IStorage> objects;
};

}  // namespace brisklane
