#pragma once

#include <memory>
#include <optional>
#include <stop_token>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

struct ConsentData;
struct UserLocationData;

// The service that should ask the player is not able to.
class ConsentRequestException : public Exception {
    using Exception::Exception;
};

// When a provider asks: before or after the phone's own question about tracking, or without that question.
enum class ConsentExecution { BeforeAtt, AfterAtt, WithoutAtt };

// Whoever asks the player for privacy consent. A question that is dropped meanwhile fails with a TaskCanceledException.
class IConsentProvider {
public:
    virtual ~IConsentProvider() = default;
    // What is known without asking; none when the player has not answered yet.
    virtual Task<std::optional<bool>> LoadConsent(std::stop_token stop) = 0;
    // userAction: the player has opened the question in the settings.
    virtual Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) = 0;
    virtual ConsentExecution ConsentExecutionOrder() const = 0;
    // Whether the player may change the answer later.
    virtual bool SupportsPreferenceUpdates() const { return true; }
    // A service of its own, whose answers are reported, too.
    virtual bool AnalyticsShouldTrackLoadConsent() const { return false; }
};

// The one that suits the player's region and age. It reports what it does. Throws NotAllowedException while the age is
// unknown.
std::shared_ptr<IConsentProvider> CreateConsentProvider(const UserLocationData& location, const ConsentData& player);

// At the start of the game: asks only a player who has not answered, and has the phone ask about tracking. Stores the
// answer, and nothing when it fails or is dropped; so does ManageConsent.
Task<> RequestConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop);
// At the player's own wish.
Task<> ManageConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop);

}  // namespace brisklane
