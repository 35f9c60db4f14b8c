#include "game_data/sets/GamedataSet.h"

namespace brisklane {

std::vector<GamedataObjectIdentifier> GamedataSet::Objects() const {
    std::vector<GamedataObjectIdentifier> objects;
    for (const auto& [name, object] : Manifest.objects)
        objects.push_back({Identifier.Game, Identifier.Key, name, object.filename, object.key});
    return objects;
}

}  // namespace brisklane
