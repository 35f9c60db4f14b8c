#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Audience.h"
#include "game/interfaces/Consent.h"

namespace brisklane {

// A component of the first scene. Gives lower layers the player's account id, the low-memory state and the time that
// the player has spent outside popups.
class AccountServices : public engine::SceneSingleton<AccountServices>, public BackendFacade, public ActiveTime {
public:
    std::string UserId() override;
    bool HasLowMemory() override { return lowMemory; }
    bool AreAdsEnabled() override { return enableAdSDK; }
    double Seconds() override { return seconds; }

    // False in scenes without ads.
    bool enableAdSDK = true;

    void Start() override;
    void Update() override;

private:
    void Initialize() override;
    void WarnOfMemory();

    double seconds = 0;
    bool lowMemory = false;
};
BOOST_DESCRIBE_STRUCT(AccountServices, (engine::Component), (enableAdSDK))

}  // namespace brisklane
