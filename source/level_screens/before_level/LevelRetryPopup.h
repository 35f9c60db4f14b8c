/*
 * Declares the popup for another try at a level, which adds the display of lives and a way to the
 * main screen to LevelEntryPopup.
 */
#pragma once

#include "level_screens/before_level/LevelEntryPopup.h"

namespace brisklane {

class LevelRetryPopup : public LevelEntryPopup {
public:
    static void Open();

    LevelRetryPopup();
    void Start() override;
    void OnPlay();

    WeakRef<SceneObject> infiniteLivesPanel;
    WeakRef<SceneObject> normalLivesPanel;
    WeakRef<Label> livesText;

private:
    void OnLeft() override;
    void ShowLives();
};
BOOST_DESCRIBE_STRUCT(LevelRetryPopup, (LevelEntryPopup), (infiniteLivesPanel, normalLivesPanel, livesText, OnPlay))

}  // namespace brisklane
