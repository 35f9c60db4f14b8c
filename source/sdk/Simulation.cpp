/*
 * Holds the call log and the chosen replies that the simulated SDKs share, in one singleton.
 * RecordCall appends to the log and prints the entry as JSON, and Calls exposes it to readers.
 * SetReply stores a string under a service name, and GetReply hands it back when a simulation
 * asks.
 */
#include "sdk/Simulation.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <map>

#include "engine/core/Exception.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

// The services whose replies scripts can set.
constexpr const char* services[] = {"ads",          "advertising_id", "apple",   "attribution", "browser",
                                    "consent",      "facebook",       "google",  "platform",    "push",
                                    "remoteconfig", "store",          "support", "tracking"};

// Drop older calls. Scripts and tests read theirs long before that.
constexpr std::size_t recordedCalls = 1000;

struct SimulationState : Singleton<SimulationState> {
    std::vector<Simulation::Call> calls;
    std::map<std::string, std::string> replies;
};

}  // namespace

std::string Simulation::Call::ToJson() const {
    Value::Map line{{"service", service}, {"call", name}};
    for (const auto& [key, value] : arguments) line.Set(key, value);
    return WriteJson(line);
}

const std::vector<Simulation::Call>& Simulation::Calls() { return SimulationState::Instance().calls; }
void Simulation::ForgetCalls() { SimulationState::Instance().calls.clear(); }

void Simulation::SetReply(const std::string& service, std::string reply) {
    if (std::ranges::find(services, service) == std::end(services))
        throw Exception(fmt::format("expected {}, not {}", fmt::join(services, ", "), service));
    SimulationState::Instance().replies[service] = std::move(reply);
}

// A service without a reply gets an empty entry here, so the reference has a stored string behind
// it. Map entries don't move, so a later SetReply shows through it.
const std::string& Simulation::GetReply(const std::string& service) {
    return SimulationState::Instance().replies[service];
}

void Simulation::RecordCall(std::string call, Value::Map arguments) const {
    std::vector<Call>& calls = SimulationState::Instance().calls;
    // Calls are added only here, one at a time, so call 1001 pushes out the first and the size
    // stays at 1000.
    if (calls.size() == recordedCalls) calls.erase(calls.begin());
    calls.push_back({service, std::move(call), std::move(arguments)});
    LogInfo("Phone: {}", calls.back().ToJson());
}

}  // namespace brisklane
