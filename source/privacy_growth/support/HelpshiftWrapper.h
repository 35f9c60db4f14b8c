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
    std::string AndroidAppID = "simulated-app";  // the desk gives it to each app; a credential
    bool Debug = false;

    void MergeSettings(const HelpShiftSettings& other);
};
BOOST_DESCRIBE_STRUCT(HelpShiftSettings, (), (DomainName, AndroidAppID, Debug))

// The game's way to the support desk: knows whether its screen is open and how many answers wait there.
class HelpshiftWrapper : public Singleton<HelpshiftWrapper>, public PlayerSupport {
public:
    bool IsUIVisible = false;
    bool IsLoggedIn = false;
    Event<bool> OnUIToggle;  // the desk's screen has opened or closed
    Event<SupportAuthError> OnAuthenticateError;
    // Whatever the desk tells, also the above.
    Event<const std::string&, const Value::Map&> OnEvent;

    // Before anything else; again when the game starts anew.
    void Init(const Log& logger, const HelpShiftSettings& settings);
    void Login(const std::string& userId);
    void Logout();
    void SetLanguage(const std::string& languageCode);
    // With what the people there need to know of the player, the device and the game.
    void ShowHelp() override;
    int UnreadMessagesCount() override { return unreadMessages; }
    // The desk stores as little as it can about a child.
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
// Adds a fact to the metadata.
void AddCustomIssueField(Value::Map& metadata, const std::string& name, CustomIssueFieldType type, Value value);

}  // namespace brisklane
