#pragma once

#include <optional>

#include "game_data/DefaultClientManifestManager.h"
#include "game_data/DefaultStateManager.h"
#include "game_data/sets/DefaultGamedataManager.h"

namespace brisklane {

// Who decided which set of game data is current; a later one wins over an earlier one.
enum class GamedataOrigin {
    Static,    // the packaged set
    Pinned,    // the one applied last
    Override,  // a tester, by a file in the service's folder
    Forced,    // the settings
};
BOOST_DESCRIBE_ENUM(GamedataOrigin, Static, Pinned, Override, Forced)

// Keeps the game's data current. An update is looked for, staged (fetched and verified), and then applied: only that
// makes it the set that is loaded from then on. One operation at a time; whoever waits for one keeps the service alive.
class DefaultPylonService {
public:
    // forced may be empty.
    DefaultPylonService(Log log, ClientIdentifier client, DefaultClientManifestManager manifests,
                        DefaultGamedataManager gamedata, DefaultStateManager state, GamedataIdentifier forced);

    // The manifest on the device. The set that it names is the latest until an update is looked for.
    ClientManifest LoadManifest();
    // All objects of the current set, but for those that this build has newer.
    Task<GamedataObjects> LoadGamedata(std::stop_token stop);
    struct Loaded {
        ClientExperiment experiment;
        GamedataOrigin origin;
        GamedataSet set;
        GamedataObjects objects;
    };
    // The documents of these names, or all, and how the set came to be the current one.
    Task<Loaded> LoadGamedataWithMetaInformation(std::optional<std::vector<std::string>> names, std::stop_token stop);

    // The next look for an update asks for this experiment.
    Task<> SetExperiment(ClientExperiment experiment, std::stop_token stop);
    const ClientExperiment& ExperimentTarget() const { return experimentTarget; }
    // The experiment of the current set; none before it was loaded.
    const std::optional<ClientExperiment>& ExperimentLoaded() const { return experimentLoaded; }

    // Asks the service whether this player should have another set.
    Task<bool> UpdateManifest(std::stop_token stop);
    Task<> StageGamedataUpdate(std::stop_token stop);
    Task<> ApplyGamedataUpdate(std::stop_token stop);

private:
    struct CurrentGamedata {
        std::string key;  // or a reference that stands for one
        ClientExperiment experiment;
        GamedataOrigin origin;

        // Neither the service's answers nor the packaged set have a say.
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
    // Empty for none.
    GamedataIdentifier gamedataLatest;  // to be staged
    GamedataIdentifier gamedataStaged;
};

}  // namespace brisklane
