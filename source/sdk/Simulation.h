#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// What all simulated services of the phone share: they note what they are asked, and answer as they are told. A service
// derives from its own interface, from this and from Singleton.
//
//     class SimulatedStore : public StoreService, public Simulation, public Singleton<SimulatedStore> {
//     public:
//         SimulatedStore() : Simulation("store") {}
//         void Buy(const std::string& product) override { Note("buy", {{"product", product}}); ... Answer() == "failed"
//         }
//     };
class Simulation {
public:
    struct Call {
        std::string service;
        std::string name;
        Value::Map arguments;

        std::string ToJson() const;  // {"service":"store","call":"buy","product":"gems_1"}
    };

    // Of all services, oldest first.
    static const std::vector<Call>& Calls();
    // What the service of this name answers from now on; it may not have been used yet. Each knows its own words; ""
    // is the friendly answer.
    static void SetAnswer(const std::string& service, std::string answer);
    static const std::string& GetAnswer(const std::string& service);
    static void ForgetCalls();

protected:
    explicit Simulation(std::string service) : service(std::move(service)) {}
    ~Simulation() = default;

    // Secrets stay out of the arguments.
    void Note(std::string call, Value::Map arguments = {}) const;
    const std::string& Answer() const { return GetAnswer(service); }

private:
    const std::string service;
};

}  // namespace brisklane
