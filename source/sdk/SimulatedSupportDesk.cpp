#include <charconv>

#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/ServiceSheet.h"
#include "sdk/Simulation.h"
#include "sdk/SupportDesk.h"

namespace brisklane {

// The simulation "support". It shows a dialog with everything that a support agent would see about the player. With the
// reply "refused", logins fail. If the reply is a number, it's the number of unread messages, which is reported after
// each login and when the dialog closes.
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

SupportDesk& SupportDesk::Instance() { return SimulatedSupportDesk::Instance(); }

// The app id isn't recorded, because it's secret.
void SimulatedSupportDesk::Install(const std::string&, const std::string& domain, const Value::Map& configuration) {
    Note("install", {{"domain", domain}, {"configuration", configuration}});
}

void SimulatedSupportDesk::Login(const Value::Map& user) {
    Note("login", user);
    Yield().WhenDone([this] {
        if (Answer() == "refused")
            AuthenticationFailed(SupportAuthError::InvalidToken);
        else
            TellUnreadMessages();
    });
}

void SimulatedSupportDesk::ShowFAQs(const Value::Map& metadata) {
    Note("showFAQs", metadata);
    std::string text;
    for (const auto& [name, fact] : *metadata.Find("customIssueFields")->As<Value::Map>())
        text += name + ": " + WriteJson(*fact.As<Value::Map>()->Find("value")) + "\n";
    Present(std::move(text));
}

Task<> SimulatedSupportDesk::Present(std::string text) {
    const Task<bool> shown = ServiceSheet::Ask("SUPPORT DESK (SIMULATED)", text, "Close");
    EventReceived("widgetToggle", {{"visible", true}});
    co_await shown;
    EventReceived("widgetToggle", {{"visible", false}});
    TellUnreadMessages();
}

void SimulatedSupportDesk::TellUnreadMessages() {
    const std::string& answer = Answer();
    int unread = 0;
    if (std::from_chars(answer.data(), answer.data() + answer.size(), unread).ec == std::errc())
        EventReceived("receivedUnreadMessageCount", {{"count", unread}});
}

}  // namespace brisklane
