#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Clock.h"
#include "foundation/startup/BootstrapTree.h"

namespace brisklane {

class StartUpStep : public IBootstrapExecutable {
public:
    // Logs that the step begins, and when. Fails with a TaskCanceledException when the game has started anew meanwhile.
    Task<> Execute(const IBootstrapContext& context) final;
    // To be asked after each wait, before anything changes that the next start sees.
    static void ThrowUnlessWanted(const std::stop_token& stop);

private:
    // What this step gets done. A restart in the middle of it stops the token.
    virtual Task<> Run(std::stop_token stop) = 0;
    // Goes into the log line.
    virtual std::string Facts() const { return {}; }

    const double made = Clock::RealTime();  // when the scene was loaded
};

}  // namespace brisklane
