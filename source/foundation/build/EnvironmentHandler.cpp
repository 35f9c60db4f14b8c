/*
 * Loads the two environment files in the background and publishes the result to all handlers.
 * `LoadEnvironments` starts `Load`, which reads on a worker, then fills the shared cache and
 * raises the event. Requests are answered from the cache or wait for that event. Each handler has
 * its own stop source, so unloading cancels only a load that it started itself, but empties the
 * cache for all.
 */
#include "foundation/build/EnvironmentHandler.h"

#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

// Drops the waiting callbacks as well, whereas `UnloadBuildEnvironment` leaves them registered for
// the next load.
const OnProcessReset forget([] {
    EnvironmentHandler::CachedBuildEnvironment.reset();
    EnvironmentHandler::OnBuildEnvironmentLoaded.Clear();
});

BuildEnvironment Read(const IAssetReader& files) {
    const auto client = FromJson<ClientEnvironment>(files.ReadString("environments/environment_client"));
    auto build = FromJson<BuildEnvironment>(files.ReadString("environments/environment_build"));
    build.TryMatchClientEnvironmentId(client);
    return build;
}

// Takes the reader by shared pointer, so it outlives the handler if need be.
Task<> Load(std::shared_ptr<const IAssetReader> files, std::stop_token stop) {
    const BuildEnvironment build = AWAIT(RunOnWorker([files] { return Read(*files); }));
    // Checked after the read, so that a load cancelled meanwhile doesn't fill the cache again.
    if (stop.stop_requested()) co_return;
    // Set before the event, so callbacks already find the environments loaded.
    EnvironmentHandler::CachedBuildEnvironment = build;
    EnvironmentHandler::OnBuildEnvironmentLoaded(build);
}

}  // namespace

Task<> EnvironmentHandler::LoadEnvironments() {
    // A load that failed is done but left the cache empty, so it can be tried again.
    if (IsEnvironmentsLoaded() || (loading && !loading->IsDone())) {
        logger.Warning("Trying to load environments again when it's already loaded");
        return FinishedTask();
    }
    // A stop request can't be withdrawn, so each load needs a new source.
    stopSource = {};
    loading = Load(builtInFiles, stopSource.get_token());
    return *loading;
}

void EnvironmentHandler::UnloadBuildEnvironment() {
    stopSource.request_stop();
    loading.reset();
    CachedBuildEnvironment.reset();
}

void EnvironmentHandler::RequestBuildEnvironment(std::function<void(const BuildEnvironment&)> callback) {
    if (CachedBuildEnvironment)
        callback(*CachedBuildEnvironment);
    else
        OnBuildEnvironmentLoaded.Add(std::move(callback));
}

void EnvironmentHandler::RequestClientEnvironment(
    std::function<void(const std::optional<ClientEnvironment>&)> callback) {
    RequestBuildEnvironment(
        [callback = std::move(callback)](const BuildEnvironment& build) { callback(build.LoadedEnvironment()); });
}

}  // namespace brisklane
