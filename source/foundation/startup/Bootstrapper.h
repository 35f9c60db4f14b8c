#pragma once

#include <memory>
#include <stop_token>

#include "foundation/logging/Log.h"
#include "foundation/startup/BootstrapReports.h"
#include "foundation/startup/BootstrapTree.h"

namespace brisklane {

// Runs start-up trees on the main thread. If a step fails, the start-up ends: later steps don't start, and parallel
// ones are asked to stop, but not awaited.
class Bootstrapper {
public:
    // The default for the constructor. The analytics module sets it before the first start-up.
    static inline std::shared_ptr<IBootstrapAnalytics> Analytics;

    explicit Bootstrapper(Log logger, std::shared_ptr<IBootstrapWatcher> watcher = {},
                          std::shared_ptr<IBootstrapReporter> reporter = {},
                          std::shared_ptr<IBootstrapAnalytics> analytics = Analytics);

    // Throws the exception of the first step that has failed. The Bootstrapper and the tree may be destroyed before the
    // task has ended. After cancelling, no more sequences and stages start. Steps may react to it, too.
    Task<> Execute(const BootstrapSequence& tree, std::stop_token stop = {});

private:
    struct Listeners;
    class Run;
    std::shared_ptr<Listeners> listeners;
};

}  // namespace brisklane
