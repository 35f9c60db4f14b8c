#pragma once

#include <memory>
#include <stop_token>

#include "foundation/logging/Log.h"
#include "foundation/startup/BootstrapReports.h"
#include "foundation/startup/BootstrapTree.h"

namespace brisklane {

// Runs start-up trees on the main thread. A step that fails ends the start-up: what follows it never starts, what runs
// beside it is asked to stop and goes on unwatched.
class Bootstrapper {
public:
    // Serves every runner that is made without analytics of its own. Whoever posts analytics sets it before the first
    // start-up.
    static inline std::shared_ptr<IBootstrapAnalytics> Analytics;

    explicit Bootstrapper(Log logger, std::shared_ptr<IBootstrapWatcher> watcher = {},
                          std::shared_ptr<IBootstrapReporter> reporter = {},
                          std::shared_ptr<IBootstrapAnalytics> analytics = Analytics);

    // Ends with the failure of the step that failed first. Neither the runner nor the tree need live until then.
    // Cancelling keeps sequences and stages from starting; steps may heed it too.
    Task<> Execute(const BootstrapSequence& tree, std::stop_token stop = {});

private:
    struct Listeners;
    class Run;
    std::shared_ptr<Listeners> listeners;
};

}  // namespace brisklane
