/*
 * Decides which set of game data is in use and takes updates through three steps. `UpdateManifest`
 * finds the latest set, `StageGamedataUpdate` downloads it, and `ApplyGamedataUpdate` pins it in
 * the stored state, where the next load finds it. The steps pass their results on in members, so
 * staging or applying throws if there is nothing to work on. The chosen experiment determines
 * which variant of the manifest is requested.
 */
#include "game_data/DefaultPylonService.h"

#include "game_data/records/GamedataState.h"

namespace brisklane {

// The saved choices are found by these names. After a change to one of them, the game would no
// longer find what it has stored.
constexpr const char* pinnedKey = "pinned";
constexpr const char* overrideKey = "override";
constexpr const char* experimentKey = "experiment";

// Reads the experiment through `this->state`, because the parameter `state` has already been moved
// from. This also requires `state` to be declared before `experimentTarget`, and `gamedataForced`
// before `gamedataLatest`, as members are initialised in the order of their declaration.
DefaultPylonService::DefaultPylonService(Log log, ClientIdentifier client, DefaultClientManifestManager manifests,
                                         DefaultGamedataManager gamedata, DefaultStateManager state,
                                         GamedataIdentifier forced)
    : log(std::move(log)),
      client(client.WithoutVariant()),
      manifests(std::move(manifests)),
      gamedata(std::move(gamedata)),
      state(std::move(state)),
      gamedataForced(std::move(forced)),
      experimentTarget(this->state.ReadKnown<ClientExperiment>(experimentKey)),
      gamedataLatest(gamedataForced) {}

// --- loading

ClientManifest DefaultPylonService::LoadManifest() {
    ClientManifest manifest = manifests.Load(client.WithVariant(experimentTarget.variant));
    // Fills only an empty value, so the local manifest never replaces a forced set or one found by
    // `UpdateManifest`.
    if (gamedataLatest.IsEmpty() && !manifest.gamedata.empty()) gamedataLatest = {client.Game, manifest.gamedata};
    return manifest;
}

// The first match wins: forced, override, pinned, then built-in. With the override "a" and the
// pinned set "b", the result is "a". Only a pinned set carries an experiment. The state is read on
// each call, so a newly pinned set counts from the next load on.
DefaultPylonService::CurrentGamedata DefaultPylonService::ReadCurrentGamedataKey() {
    if (!gamedataForced.IsEmpty()) return {gamedataForced.Key, {}, GamedataOrigin::Forced};
    const auto chosen = state.Read<GamedataReference>(overrideKey);
    if (!chosen.reference.empty()) return {chosen.reference, {}, GamedataOrigin::Override};
    const auto pinned = state.Read<PinnedGamedata>(pinnedKey);
    // Keep the pinned set after an update of the app, because the game may start offline. A running quest would start
    // again if its document were missing.
    if (!pinned.key.empty()) return {pinned.key, pinned.experiment, GamedataOrigin::Pinned};
    return {gamedata.ReadManifestKey(), {}, GamedataOrigin::Static};
}

Task<GamedataObjects> DefaultPylonService::LoadGamedata(std::stop_token stop) {
    Loaded loaded = AWAIT(LoadGamedataWithMetaInformation({}, std::move(stop)));
    // Drops the documents which, according to the manifest of the set, don't replace the built-in
    // ones.
    std::erase_if(loaded.objects, [&loaded](const GamedataObject& object) {
        return !loaded.set.Manifest.ReplacesBuiltIn(object.Identifier.Name);
    });
    co_return std::move(loaded.objects);
}

Task<DefaultPylonService::Loaded> DefaultPylonService::LoadGamedataWithMetaInformation(
    std::optional<std::vector<std::string>> names, std::stop_token stop) {
    const CurrentGamedata current = ReadCurrentGamedataKey();
    const GamedataIdentifier set{client.Game, current.key};
    // Outside the `try` block, so a failed download goes straight to the caller and doesn't reach
    // the fallback below.
    if (current.IsChosenByHand()) AWAIT(gamedata.Pull(set, stop));
    // Carries the error out of the handler, because the fallback has to await a write and
    // `co_await` isn't allowed in a `catch` block.
    std::exception_ptr failure;
    try {
        DefaultGamedataManager::Loaded loaded = AWAIT(gamedata.Load(set, names, stop));
        experimentLoaded = current.experiment;
        co_return Loaded{current.experiment, current.origin, std::move(loaded.set), std::move(loaded.objects)};
    } catch (const OperationCanceledException&) {
        // A cancelled load says nothing about the state of the set, so it must not remove the pin.
        throw;
    } catch (...) {
        failure = std::current_exception();
    }
    // Don't change the current set if only single documents were requested.
    if (current.origin == GamedataOrigin::Pinned && !names) {
        // The set is damaged. Use the built-in one until the next update repairs it.
        log.WarningFormat("Can't load the game data {}, using the built-in version from now on: {}", set.Text(),
                          Message(failure));
        // With an empty record, `ReadCurrentGamedataKey` falls through to the built-in set. This
        // call still fails with the original error, so the caller has to load again to get that
        // set.
        AWAIT(state.Write(pinnedKey, PinnedGamedata(), stop));
    }
    std::rethrow_exception(failure);
}

// --- updating

Task<bool> DefaultPylonService::UpdateManifest(std::stop_token stop) {
    const ClientManifest manifest = AWAIT(manifests.Pull(client.WithVariant(experimentTarget.variant), stop));
    const CurrentGamedata current = ReadCurrentGamedataKey();
    // A set chosen by hand stays the target, whatever the server's manifest names. The result is
    // then always true. Otherwise it's true only if the keys differ: with "a" in use, "b" gives
    // true and "a" gives false.
    const std::string& latest = current.IsChosenByHand() ? current.key : manifest.gamedata;
    gamedataLatest = latest.empty() ? GamedataIdentifier() : GamedataIdentifier{client.Game, latest};
    co_return current.IsChosenByHand() || latest != current.key;
}

Task<> DefaultPylonService::StageGamedataUpdate(std::stop_token stop) {
    if (gamedataLatest.IsEmpty()) throw PylonException("No pending gamedata update");
    if (gamedataLatest == gamedataStaged) throw PylonException("Update is already staged");
    const GamedataSet set = AWAIT(gamedata.Pull(gamedataLatest, std::move(stop)));
    // Keeps the identifier of the set that was actually pulled, which is the one to pin later.
    gamedataStaged = set.Identifier;
    experimentStaged = experimentTarget;
    // If the set belongs to another variant than the requested one, the experiment is recorded
    // with the default variant, so that the pin doesn't claim a variant the player didn't get.
    if (set.Manifest.Variant() != experimentTarget.variant) experimentStaged.variant = ClientIdentifier::DefaultVariant;
}

Task<> DefaultPylonService::ApplyGamedataUpdate(std::stop_token stop) {
    if (gamedataStaged.IsEmpty()) throw PylonException("No staged gamedata update");
    const PinnedGamedata pinned{client.Version, gamedataStaged.Key, experimentStaged};
    // Stored before pruning. If this write fails, nothing has been pruned, and the set stays
    // staged for another attempt.
    AWAIT(state.Write(pinnedKey, pinned, stop));
    try {
        AWAIT(gamedata.Prune(gamedataStaged, stop));
    } catch (...) {
        // Only logged, since the new set is already pinned and the update counts as applied.
        log.Warning("failed pruning gamedata while apply update for: " + gamedataStaged.Text());
        log.Exception(std::current_exception());
    }
    // A second call without new staging now throws, and the same set may be staged again.
    gamedataStaged = {};
}

// Not a coroutine, so the new target counts as soon as this is called, before the write has
// finished. The loaded and staged experiments stay as they are until an update brings the matching
// data.
Task<> DefaultPylonService::SetExperiment(ClientExperiment experiment, std::stop_token stop) {
    experimentTarget = std::move(experiment);
    return state.Write(experimentKey, experimentTarget, std::move(stop));
}

}  // namespace brisklane
