#pragma once

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/Simulation.h"
#include "sdk/SupportDesk.h"

namespace brisklane {

// Shows a sheet with all that an agent would learn of the player. Answers: "refused", it lets nobody log in; a number,
// that many unread messages wait: it tells so at each login and when the sheet has closed.
class SimulatedSupportDesk : public SupportDesk, public Simulation, public Singleton<SimulatedSupportDesk> {
public:
    using Singleton::Instance;
    SimulatedSupportDesk() : Simulation("support") {}

    void Install(const std::string& appId, const std::string& domain, const Value::Map& configuration) override;
    void Login(const Value::Map& user) override;
    void Logout() override { Note("logout"); }
    void SetLanguage(const std::string& languageCode) override { Note("setLanguage", {{"code", languageCode}}); }
    void ShowFAQs(const Value::Map& metadata) override;

private:
    Task<> Present(std::string text);
    void TellUnreadMessages();
};

}  // namespace brisklane
