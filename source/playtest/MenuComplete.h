#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class ProgressBarScript;

// The result of a playtest that was won.
class MenuComplete : public IngameBasePopup {
public:
    void OnPopupClose() override;

    WeakRef<Label> score;
    // Fills once for each star.
    WeakRef<ProgressBarScript> bar;
    std::vector<WeakRef<SceneObject>> stars;

    void Enabled() override;

private:
    void ShowStars(int earned);
    Routine CountScore();
};
BOOST_DESCRIBE_STRUCT(MenuComplete, (IngameBasePopup), (score, bar, stars))

}  // namespace brisklane
