#include "level_screens/LevelGoalsPopup.h"

#include "engine/scene/Describe.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/LoadingScreen.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelGoalsPopup);

void LevelGoalsPopup::InitData() {
    LevelId->SetStringId("strLevelNumber");
    LevelId->LoadFormattedString(1);
}

void LevelGoalsPopup::OnPlayClicked() {
    if (LoadingScreen::Instance) LoadingScreen::Instance->LoadingAction(false, true);
}

}  // namespace brisklane
