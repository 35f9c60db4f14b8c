#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Clock.h"
#include "foundation/startup/BootstrapTree.h"

namespace brisklane {

class StartUpStep : public IBootstrapExecutable {
public:
    // Logs the name of the step and the time. Fails with `TaskCanceledException` if the game has restarted.
    Task<> Execute(const IBootstrapContext& context) final;
    // Call this after each wait, before you change anything that the next start uses.
    static void ThrowIfCancelled(const std::stop_token& stop);

private:
    // A restart of the game stops the token.
    virtual Task<> Run(std::stop_token stop) = 0;
    virtual std::string LogSuffix() const { return {}; }

    const double createdAt = Clock::RealTime();  // when the scene was loaded
};

}  // namespace brisklane
