#pragma once

#include <memory>
#include <optional>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

struct ConsentData;
struct UserLocationData;

// The service that asks the player can't.
class ConsentRequestException : public Exception {
    using Exception::Exception;
};

// Whoever asks the player for privacy consent.
class IConsentProvider {
public:
    virtual ~IConsentProvider() = default;
    // What is known without asking; none when the player has not answered yet.
    virtual Task<std::optional<bool>> LoadConsent() = 0;
    // userAction: the player has opened the question in the settings.
    virtual Task<bool> ShowConsentPopup(bool userAction) = 0;
    // Whether the player may change the answer later.
    virtual bool SupportsPreferenceUpdates() const { return true; }
    // A service of its own, whose answers are reported, too.
    virtual bool AnalyticsShouldTrackLoadConsent() const { return false; }
};

// The one that suits the player's region and age. It reports what it does. Throws NotAllowedException while the age is
// unknown.
std::shared_ptr<IConsentProvider> CreateConsentProvider(const UserLocationData& location, const ConsentData& player);

// At the start of the game: asks only who has not answered. Both store the answer, and nothing when they fail.
Task<> RequestConsent(std::shared_ptr<IConsentProvider> provider);
// At the player's own wish.
Task<> ManageConsent(std::shared_ptr<IConsentProvider> provider);

}  // namespace brisklane
