#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The base class of all simulated SDKs. It records calls and stores simulated replies. `Instance` of an SDK's interface
// returns its simulation. A simulation derives from the interface of its SDK, from this class and from Singleton:
//
//     class SimulatedStore : public StoreService, public Simulation, public Singleton<SimulatedStore> {
//     public:
//         SimulatedStore() : Simulation("store") {}
//         void Buy(const std::string& product) override { RecordCall("buy", {{"product", product}}); }
//     };
class Simulation {
public:
    struct Call {
        std::string service;
        std::string name;
        Value::Map arguments;

        std::string ToJson() const;  // {"service":"store","call":"buy","product":"gems_1"}
    };

    // The latest calls to all simulated SDKs, oldest first.
    static const std::vector<Call>& Calls();
    // Sets the reply of a simulated SDK, by its name. Each SDK has its own set of replies. "" is the default, which
    // usually means success. Throws an exception for an unknown name.
    static void SetReply(const std::string& service, std::string reply);
    static const std::string& GetReply(const std::string& service);
    static void ForgetCalls();

protected:
    // How long a service takes to reply if each start of the game waits for it.
    static constexpr double startDelay = 0.01;

    explicit Simulation(std::string service) : service(std::move(service)) {}
    ~Simulation() = default;

    // Records a call. Don't pass secrets as arguments.
    void RecordCall(std::string call, Value::Map arguments = {}) const;
    const std::string& Reply() const { return GetReply(service); }

private:
    const std::string service;
};

}  // namespace brisklane
