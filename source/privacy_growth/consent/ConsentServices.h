#pragma once

#include <memory>
#include <stop_token>

#include "engine/core/Singleton.h"
#include "game/interfaces/Audience.h"
#include "game/interfaces/Consent.h"

namespace brisklane {

class IConsentProvider;

// Gives lower layers access to the player's age and consent, and changes both for them.
class ConsentServices : public engine::Singleton<ConsentServices>, public Consent, public PlayerAge {
public:
    ConsentServices();

    // Asks for consent again when the player wants to change it. `nullptr` for children.
    std::shared_ptr<IConsentProvider> provider;
    // Call this when the game restarts, perhaps with another player. Ignores answers to open questions.
    void CancelRequests();

    void SetAge(int years) override;
    bool SetGdprConsent(bool given) override;
    bool IsCoppaUser() override;
    bool Change(std::function<void()> answered) override;
    void Reset() override;
    engine::Task<int> CalculatedAge() override;

    // Saves the new consent in the profile, and notifies everything that depends on it.
    static void ApplyGdprConsent(bool given);

private:
    engine::Task<> AskAgain(std::function<void()> answered);
    std::stop_source requests;
};

}  // namespace brisklane
