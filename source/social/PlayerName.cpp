#include "social/PlayerName.h"

#include "engine/scene/Describe.h"
#include "social/teams/ClanLook.h"

namespace brisklane {

DESCRIBE_COMPONENT(PlayerName);

void PlayerName::Show(const std::string& name, const std::string& battlePassId) {
    ShowPlayerName(*plain, *golden, name, battlePassId);
}

}  // namespace brisklane
