#include <charconv>

#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/MessageDialog.h"
#include "sdk/Simulation.h"
#include "sdk/SupportDesk.h"

namespace brisklane {

// The simulation "support". It shows a dialog with everything that a support agent would see about the player. With the
// reply "none", there is no support desk. With "refused", logins fail. If the reply is a number, it's the number of
// unread messages, which is reported after each login and when the dialog closes.
class SimulatedSupportDesk : public SupportDesk, public Simulation, public Singleton<SimulatedSupportDesk> {
public:
    using Singleton::Instance;
    SimulatedSupportDesk() : Simulation("support") {}

    bool Exists() const override { return Reply() != "none"; }
    void Install(const std::string& appId, const std::string& domain, const Value::Map& configuration) override;
    void Login(const Value::Map& user) override;
    void Logout() override { RecordCall("logout"); }
    void SetLanguage(const std::string& languageCode) override { RecordCall("setLanguage", {{"code", languageCode}}); }
    void ShowFAQs(const Value::Map& metadata) override;

private:
    Task<> Present(std::string text);
    void ReportUnreadMessages();
};

SupportDesk& SupportDesk::Instance() { return SimulatedSupportDesk::Instance(); }

// The app id isn't recorded, because it's secret.
void SimulatedSupportDesk::Install(const std::string&, const std::string& domain, const Value::Map& configuration) {
    RecordCall("install", {{"domain", domain}, {"configuration", configuration}});
}

void SimulatedSupportDesk::Login(const Value::Map& user) {
    RecordCall("login", user);
    Yield().WhenDone([this] {
        if (Reply() == "refused")
            AuthenticationFailed(SupportAuthError::InvalidToken);
        else
            ReportUnreadMessages();
    });
}

void SimulatedSupportDesk::ShowFAQs(const Value::Map& metadata) {
    RecordCall("showFAQs", metadata);
    std::string text;
    for (const auto& [name, fact] : *metadata.Find("customIssueFields")->As<Value::Map>())
        text += name + ": " + WriteJson(*fact.As<Value::Map>()->Find("value")) + "\n";
    Present(std::move(text));
}

Task<> SimulatedSupportDesk::Present(std::string text) {
    const Task<bool> shown = MessageDialog::Show("SUPPORT DESK (SIMULATED)", text, "Close");
    EventReceived("widgetToggle", {{"visible", true}});
    co_await shown;
    EventReceived("widgetToggle", {{"visible", false}});
    ReportUnreadMessages();
}

void SimulatedSupportDesk::ReportUnreadMessages() {
    const std::string& reply = Reply();
    int unread = 0;
    if (std::from_chars(reply.data(), reply.data() + reply.size(), unread).ec == std::errc())
        EventReceived("receivedUnreadMessageCount", {{"count", unread}});
}

}  // namespace brisklane
