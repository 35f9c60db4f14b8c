#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(SupportAuthError, TokenNotProvided, InvalidToken, Unknown)

// The service on the phone through which players find answers and write to the maker. Its events come on the main
// thread.
class SupportDesk {
public:
    // The one of this device: a simulation.
    static SupportDesk& Instance();
    virtual ~SupportDesk() = default;

    // Before anything else.
    virtual void Install(const std::string& appId, const std::string& domain, const Value::Map& configuration) = 0;
    virtual void Login(const Value::Map& user) = 0;
    virtual void Logout() = 0;
    virtual void SetLanguage(const std::string& languageCode) = 0;
    // Over the game. The metadata goes along with what the player then writes.
    virtual void ShowFAQs(const Value::Map& metadata) = 0;

    // "widgetToggle" with "visible", "receivedUnreadMessageCount" with "count", and others.
    Event<const std::string&, const Value::Map&> EventReceived;
    Event<SupportAuthError> AuthenticationFailed;
};

}  // namespace brisklane
