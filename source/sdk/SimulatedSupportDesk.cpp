#include "sdk/SimulatedSupportDesk.h"

#include <charconv>

#include "engine/core/Json.h"
#include "sdk/ServiceSheet.h"

namespace brisklane {

SupportDesk& SupportDesk::Instance() { return SimulatedSupportDesk::Instance(); }

// Leaves the app's id out of the notes: it is a credential.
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
