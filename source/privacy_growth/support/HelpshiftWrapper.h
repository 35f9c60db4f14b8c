#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Singleton.h"
#include "foundation/logging/Log.h"
#include "game/interfaces/PlayerSupport.h"
#include "sdk/SupportDesk.h"

namespace brisklane {

struct HelpShiftSettings {
    static constexpr const char* settingsId = "com.quvo.helpshift";

    std::string DomainName = "support.brisklane.example";
    std::string AndroidAppID = "simulated-app";  // issued by the support service for each app; a credential
    bool Debug = false;

    void MergeSettings(const HelpShiftSettings& other);
};
BOOST_DESCRIBE_STRUCT(HelpShiftSettings, (), (DomainName, AndroidAppID, Debug))

// Opens the screen of the support service. Knows whether that screen is visible and how many messages are unread.
class HelpshiftWrapper : public Singleton<HelpshiftWrapper>, public PlayerSupport {
public:
    bool IsUIVisible = false;
    bool IsLoggedIn = false;
    Event<bool> OnUIToggle;
    Event<SupportAuthError> OnAuthenticateError;
    // Raised for every event of the service, including those that have their own event here.
    Event<const std::string&, const Value::Map&> OnEvent;

    // Call this before anything else, and again when the game restarts.
    void Init(const Log& logger, const HelpShiftSettings& settings);
    void Login(const std::string& userId);
    void Logout();
    void SetLanguage(const std::string& languageCode);
    // Also sends information about the player, the device and the game.
    void ShowHelp() override;
    int UnreadMessagesCount() override { return unreadMessages; }
    // For children, the service stores as little as possible.
    void ShowFAQs(bool isCoppaUser, Value::Map metadata);

private:
    void Listen();
    void OnHelpshiftEvent(const std::string& name, const Value::Map& data);
    void SetUnreadMessages(int count);

    Log log;
    bool isListening = false;
    int unreadMessages = 0;
};

BOOST_DEFINE_ENUM_CLASS(CustomIssueFieldType, SingleLine, Multiline, Number, Dropdown, Date, Boolean)
void AddCustomIssueField(Value::Map& metadata, const std::string& name, CustomIssueFieldType type, Value value);

}  // namespace brisklane
