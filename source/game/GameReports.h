#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Value.h"

// Events that this module reports. The analytics module, which is in a higher layer, subscribes when the program
// starts.
namespace brisklane::GameReports {

inline engine::Event<const std::string&, const std::string&> UserProperty;
inline engine::Event<const std::string&, const engine::Value::Map&> GameEvent;
// An event without parameters, for Facebook's statistics only.
inline engine::Event<const std::string&> SocialAppEvent;
// The player pressed a button that plays a rewarded ad. Arguments: the ad placement and the screen.
inline engine::Event<const std::string&, const std::string&> RewardedAdClicked;

inline const engine::OnProcessReset forget([] {
    UserProperty.Clear();
    GameEvent.Clear();
    SocialAppEvent.Clear();
    RewardedAdClicked.Clear();
});

}  // namespace brisklane::GameReports
