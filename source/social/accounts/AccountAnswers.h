#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Audience.h"
#include "game/interfaces/Consent.h"

namespace brisklane {

// Stands in the first scene and tells the other rooms of the player's account, of the phone's memory, and of the time
// that the player has spent outside of popups.
class AccountAnswers : public engine::SceneSingleton<AccountAnswers>, public BackendFacade, public ActiveTime {
public:
    std::string UserId() override;
    bool HasLowMemory() override { return lowMemory; }
    bool AreAdsEnabled() override { return enableAdSDK; }
    double Seconds() override { return seconds; }

    // The scene can do without adverts: none is asked for or shown.
    bool enableAdSDK = true;

    void Start() override;
    void Update() override;

private:
    void Initialize() override;
    void WarnOfMemory();

    double seconds = 0;
    bool lowMemory = false;
};
BOOST_DESCRIBE_STRUCT(AccountAnswers, (engine::Component), (enableAdSDK))

}  // namespace brisklane
