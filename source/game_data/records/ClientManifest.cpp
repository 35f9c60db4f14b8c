#include "game_data/records/ClientManifest.h"

#include "engine/core/Records.h"

namespace brisklane {

ClientIdentifier ClientIdentifier::WithVariant(std::string variant) const {
    ClientIdentifier other = *this;
    other.Variant = std::move(variant);
    return other;
}

std::string ClientIdentifier::Text() const { return Game + "/" + Version + "/" + Platform + " (" + Variant + ")"; }

bool ClientManifest::IsValid() const {
    return !game.empty() && !secret.empty() && !version.empty() && !platform.empty() &&
           lifecycle != ManifestLifecycle::unknown;
}

}  // namespace brisklane

RECORD_JSON(brisklane::ClientExperiment)
RECORD_JSON(brisklane::ClientManifest)
