/*
 * Ends the game from a popup: OnYes passes the player's answer to World as a request to quit.
 */
#include "engine/scene/Describe.h"
#include "engine/scene/World.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class QuitConfirmation : public BasePopup {
public:
    void OnYes();
};
BOOST_DESCRIBE_STRUCT(QuitConfirmation, (BasePopup), (OnYes))

DESCRIBE_COMPONENT(QuitConfirmation);

void QuitConfirmation::OnYes() { World::RequestQuit(); }

}  // namespace brisklane
