#pragma once

#include "engine/core/Singleton.h"
#include "sdk/RemoteConfig.h"
#include "sdk/Simulation.h"

namespace brisklane {

// "remoteconfig" answers with the values it is told, {"experiment":"levels","variant":"B"}, or not at all: "throttled",
// "failed", "pending".
class SimulatedRemoteConfig : public RemoteConfig, public Simulation, public Singleton<SimulatedRemoteConfig> {
public:
    SimulatedRemoteConfig() : Simulation("remoteconfig") {}

    Task<> Fetch() override;
    FetchInfo LastFetch() override;
    void Activate() override { Note("activate"); }
    std::string GetText(const std::string& name) override;
};

}  // namespace brisklane
