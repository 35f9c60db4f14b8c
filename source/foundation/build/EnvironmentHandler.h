#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "foundation/AssetReader.h"
#include "foundation/build/BuildEnvironments.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// Loads the description of this build. All instances share the result. Main thread only.
class EnvironmentHandler {
public:
    static inline std::optional<BuildEnvironment> CachedBuildEnvironment;
    static inline Event<const BuildEnvironment&> OnBuildEnvironmentLoaded;

    EnvironmentHandler(Log logger, std::shared_ptr<const IAssetReader> builtInFiles)
        : logger(std::move(logger)), builtInFiles(std::move(builtInFiles)) {}

    bool IsEnvironmentsLoaded() const { return CachedBuildEnvironment.has_value(); }
    // Throws if a file is missing or invalid.
    Task<> LoadEnvironments();
    // Also cancels a load that is in progress.
    void UnloadBuildEnvironment();

    // Calls `callback` now if the description is loaded. Otherwise calls it after every load.
    void RequestBuildEnvironment(std::function<void(const BuildEnvironment&)> callback);
    void RequestClientEnvironment(std::function<void(const std::optional<ClientEnvironment>&)> callback);

private:
    Log logger;
    std::shared_ptr<const IAssetReader> builtInFiles;
    std::stop_source stopSource;
    std::optional<Task<>> loading;
};

}  // namespace brisklane
