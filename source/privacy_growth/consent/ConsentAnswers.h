#pragma once

#include <memory>
#include <stop_token>

#include "engine/core/Singleton.h"
#include "game/interfaces/Audience.h"
#include "game/interfaces/Consent.h"

namespace brisklane {

class IConsentProvider;

// Tells the rooms below what holds of the player's age and consent, and changes it for them.
class ConsentAnswers : public engine::Singleton<ConsentAnswers>, public Consent, public PlayerAge {
public:
    ConsentAnswers();

    // Who asks when the player wants to change the answer; none for children.
    std::shared_ptr<IConsentProvider> provider;
    // The game starts anew, perhaps for another player: what is still being asked counts for nothing.
    void DropQuestions();

    void SetAge(int years) override;
    bool SetGdprConsent(bool given) override;
    bool IsCoppaUser() override;
    bool Change(std::function<void()> answered) override;
    void Reset() override;
    engine::Task<int> CalculatedAge() override;

    // Writes what was answered while the game runs into the profile, and tells all that know the player's consent.
    static void SpreadGdprConsent(bool given);

private:
    engine::Task<> AskAgain(std::function<void()> answered);
    std::stop_source asking;
};

}  // namespace brisklane
