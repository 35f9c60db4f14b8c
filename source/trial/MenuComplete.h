#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class ProgressBarScript;

// The result of a won trial.
class MenuComplete : public IngameBasePopup {
public:
    void OnPopupClose() override;

    Ref<Label> score;  // counts up
    // Fills once for each star.
    Ref<ProgressBarScript> bar;
    std::vector<Ref<SceneObject>> stars;

    void Enabled() override;

private:
    void ShowStars(int earned);
    Routine CountScore();
};
BOOST_DESCRIBE_STRUCT(MenuComplete, (IngameBasePopup), (score, bar, stars))

}  // namespace brisklane
