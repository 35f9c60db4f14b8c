/*
 * Parses arbitrary input as each of two manifest records through Validated::Read; both targets
 * share one seed folder.
 */
#include "game_data/records/ClientManifest.h"
#include "game_data/records/GamedataManifest.h"
#include "game_data/records/Validated.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(ClientManifest, "tests/fuzz/seeds/Manifests") { Validated::Read<ClientManifest>(input); }
FUZZ(GamedataManifest, "tests/fuzz/seeds/Manifests") { Validated::Read<GamedataManifest>(input); }
