#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(SupportAuthError, TokenNotProvided, InvalidToken, Unknown)

// The SDK for help pages and for the chat with customer support. Its events are raised on the main thread.
class SupportDesk {
public:
    static SupportDesk& Instance();
    virtual ~SupportDesk() = default;

    virtual bool Exists() const = 0;

    // Call this before any other function.
    virtual void Install(const std::string& appId, const std::string& domain, const Value::Map& configuration) = 0;
    virtual void Login(const Value::Map& user) = 0;
    virtual void Logout() = 0;
    virtual void SetLanguage(const std::string& languageCode) = 0;
    // Opens the help pages above the game. `metadata` is attached to messages that the player writes there.
    virtual void ShowFAQs(const Value::Map& metadata) = 0;

    // For example "widgetToggle" with the parameter "visible", or "receivedUnreadMessageCount" with "count".
    Event<const std::string&, const Value::Map&> EventReceived;
    Event<SupportAuthError> AuthenticationFailed;
};

}  // namespace brisklane
