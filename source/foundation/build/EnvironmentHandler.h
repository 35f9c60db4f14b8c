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

// Reads how this build was made. There is one such record in the process, whoever loads it. Main thread.
class EnvironmentHandler {
public:
    static inline std::optional<BuildEnvironment> CachedBuildEnvironment;
    static inline Event<const BuildEnvironment&> OnBuildEnvironmentLoaded;

    EnvironmentHandler(Log logger, std::shared_ptr<const IAssetReader> builtInFiles)
        : logger(std::move(logger)), builtInFiles(std::move(builtInFiles)) {}

    bool IsEnvironmentsLoaded() const { return CachedBuildEnvironment.has_value(); }
    // Fails when a file is missing or broken.
    Task<> LoadEnvironments();
    // Also gives up a load that is under way.
    void UnloadBuildEnvironment();

    // Hands the record over at once when it is there, else with every load to come.
    void RequestBuildEnvironment(std::function<void(const BuildEnvironment&)> callback);
    void RequestClientEnvironment(std::function<void(const std::optional<ClientEnvironment>&)> callback);

private:
    Log logger;
    std::shared_ptr<const IAssetReader> builtInFiles;
    std::stop_source giveUp;
    std::optional<Task<>> loading;
};

}  // namespace brisklane
