/*
 * Turns the entries of a manifest into identifiers that carry the game and key of the set, so that
 * each object can be read without the manifest.
 */
#include "game_data/sets/GamedataSet.h"

#include "game_data/records/PylonException.h"

namespace brisklane {

std::vector<GamedataObjectIdentifier> GamedataSet::Objects() const {
    std::vector<GamedataObjectIdentifier> objects;
    // The map yields the objects sorted by document name.
    for (const auto& [name, object] : Manifest.objects)
        objects.push_back({Identifier.Game, Identifier.Key, name, object.filename, object.key});
    return objects;
}

std::vector<GamedataObjectIdentifier> GamedataSet::Objects(const std::vector<std::string>& names) const {
    std::vector<GamedataObjectIdentifier> objects;
    // A name that is given twice yields its object twice.
    for (const std::string& name : names) {
        const auto found = Manifest.objects.find(name);
        if (found == Manifest.objects.end()) throw ValidationException("Gamedata set does not contain object: " + name);
        objects.push_back({Identifier.Game, Identifier.Key, name, found->second.filename, found->second.key});
    }
    return objects;
}

}  // namespace brisklane
