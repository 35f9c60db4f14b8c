#include "sdk/Simulation.h"

#include <map>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

struct Phone : Singleton<Phone> {
    std::vector<Simulation::Call> calls;
    std::map<std::string, std::string> answers;
};

}  // namespace

std::string Simulation::Call::ToJson() const {
    Value::Map line{{"service", service}, {"call", name}};
    for (const auto& [key, value] : arguments) line.Set(key, value);
    return WriteJson(line);
}

const std::vector<Simulation::Call>& Simulation::Calls() { return Phone::Instance().calls; }
void Simulation::ForgetCalls() { Phone::Instance().calls.clear(); }

void Simulation::SetAnswer(const std::string& service, std::string answer) {
    Phone::Instance().answers[service] = std::move(answer);
}

const std::string& Simulation::GetAnswer(const std::string& service) { return Phone::Instance().answers[service]; }

void Simulation::Note(std::string call, Value::Map arguments) const {
    Phone::Instance().calls.push_back({service, std::move(call), std::move(arguments)});
    LogInfo("Phone: {}", Phone::Instance().calls.back().ToJson());
}

}  // namespace brisklane
