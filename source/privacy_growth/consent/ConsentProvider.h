#pragma once

#include <memory>
#include <optional>
#include <stop_token>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

struct ConsentData;
struct UserLocationData;

// Thrown if the service can't ask the player.
class ConsentRequestException : public Exception {
    using Exception::Exception;
};

// When a provider asks: before or after the device's own question about tracking, or without that question.
enum class ConsentExecution { BeforeAtt, AfterAtt, WithoutAtt };

// Asks the player for privacy consent. Cancelled questions fail with `TaskCanceledException`.
class IConsentProvider {
public:
    virtual ~IConsentProvider() = default;
    // Returns the known answer without asking. `std::nullopt` if the player hasn't answered yet.
    virtual Task<std::optional<bool>> LoadConsent(std::stop_token stop) = 0;
    // `userAction` is true if the player has opened the question in the settings.
    virtual Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) = 0;
    virtual ConsentExecution ConsentExecutionOrder() const = 0;
    virtual bool SupportsPreferenceUpdates() const { return true; }
    // True for an external service, whose replies are reported as well.
    virtual bool AnalyticsShouldTrackLoadConsent() const { return false; }
};

// Returns a provider for the player's region and age, which also reports to analytics. Throws `NotAllowedException` if
// the age is unknown.
std::shared_ptr<IConsentProvider> CreateConsentProvider(const UserLocationData& location, const ConsentData& player);

// Call this at the start of the game. Asks only players who haven't answered, and makes the device ask about tracking.
// If the question fails or is cancelled, saves nothing.
Task<> RequestConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop);
// Call this when the player wants to change the answer. If the question fails or is cancelled, saves nothing.
Task<> ManageConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop);

}  // namespace brisklane
