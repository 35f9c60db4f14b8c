#pragma once

#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"
#include "sdk/TrackingPrompt.h"

namespace brisklane {

// This phone has no such prompt. Any answer to "tracking" turns it into one that has it: "ask" shows a sheet,
// "restricted" lets nobody be asked, and "authorized" and "denied" are what the player says at once. It remembers that
// from run to run.
class SimulatedTrackingPrompt : public TrackingPrompt, public Simulation, public Singleton<SimulatedTrackingPrompt> {
public:
    using Singleton::Instance;
    SimulatedTrackingPrompt() : Simulation("tracking") {}

    bool Exists() const override { return !Answer().empty(); }
    Status CurrentStatus() const override;
    Task<Status> RequestAuthorization(std::stop_token stop) override;

private:
    Task<bool> AskPlayer() const;
};

}  // namespace brisklane
