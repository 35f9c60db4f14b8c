#include "game/dialogs/QuitConfirmation.h"

#include "engine/scene/Describe.h"
#include "engine/scene/World.h"

namespace brisklane {

DESCRIBE_COMPONENT(QuitConfirmation);

void QuitConfirmation::OnYes() { World::AskToEnd(); }

}  // namespace brisklane
