#pragma once

#include <optional>

#include "game_data/DefaultClientManifestManager.h"
#include "game_data/DefaultStateManager.h"
#include "game_data/sets/DefaultGamedataManager.h"

namespace brisklane {

// The reason why a set of game data is current. If several apply, the last one in this list wins.
enum class GamedataOrigin {
    Static,    // the built-in set
    Pinned,    // the set that was applied last
    Override,  // a tester, with a file in the service's folder
    Forced,    // the settings
};
BOOST_DESCRIBE_ENUM(GamedataOrigin, Static, Pinned, Override, Forced)

// Keeps the game data up to date. To update it, call `UpdateManifest`, `StageGamedataUpdate` (which downloads and
// verifies a set) and `ApplyGamedataUpdate` (which makes it current). Run only one operation at a time, and keep the
// service alive until it has finished.
class DefaultPylonService {
public:
    // `forced` may be empty.
    DefaultPylonService(Log log, ClientIdentifier client, DefaultClientManifestManager manifests,
                        DefaultGamedataManager gamedata, DefaultStateManager state, GamedataIdentifier forced);

    // Loads the manifest from the device. Until the next `UpdateManifest`, its set counts as the latest one.
    ClientManifest LoadManifest();
    // Loads all objects of the current set, except those of which this build has a newer version.
    Task<GamedataObjects> LoadGamedata(std::stop_token stop);
    struct Loaded {
        ClientExperiment experiment;
        GamedataOrigin origin;
        GamedataSet set;
        GamedataObjects objects;
    };
    // Loads the documents with these names, or all documents. Also returns which set they belong to, and why it is
    // current.
    Task<Loaded> LoadGamedataWithMetaInformation(std::optional<std::vector<std::string>> names, std::stop_token stop);

    // Sets the experiment for the next `UpdateManifest`.
    Task<> SetExperiment(ClientExperiment experiment, std::stop_token stop);
    const ClientExperiment& ExperimentTarget() const { return experimentTarget; }
    // The experiment of the current set, or `nullopt` before the set is loaded.
    const std::optional<ClientExperiment>& ExperimentLoaded() const { return experimentLoaded; }

    // Asks the server which set the player should have. Returns true if there is a set to stage.
    Task<bool> UpdateManifest(std::stop_token stop);
    Task<> StageGamedataUpdate(std::stop_token stop);
    Task<> ApplyGamedataUpdate(std::stop_token stop);

private:
    struct CurrentGamedata {
        std::string key;  // the key of a set, or a reference to it
        ClientExperiment experiment;
        GamedataOrigin origin;

        // True if a tester or the settings have chosen the set. It then replaces the server's and the built-in one.
        bool IsChosenByHand() const { return origin >= GamedataOrigin::Override; }
    };
    CurrentGamedata ReadCurrentGamedataKey();

    const Log log;
    const ClientIdentifier client;
    const DefaultClientManifestManager manifests;
    DefaultGamedataManager gamedata;
    DefaultStateManager state;
    const GamedataIdentifier gamedataForced;

    ClientExperiment experimentTarget;
    std::optional<ClientExperiment> experimentLoaded;
    ClientExperiment experimentStaged;
    GamedataIdentifier gamedataLatest;  // the set to stage next; empty if there is none
    GamedataIdentifier gamedataStaged;
};

}  // namespace brisklane
