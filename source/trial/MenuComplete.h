#pragma once

#include "level_screens/IngameBasePopup.h"

namespace engine {
class Label;
}

namespace brisklane {

// The result of a won trial.
class MenuComplete : public IngameBasePopup {
public:
    void OnPopupClose() override;

    Ref<Label> score;  // counts up
    std::vector<Ref<SceneObject>> stars;

    void Enabled() override;

private:
    Routine CountScore();
};
BOOST_DESCRIBE_STRUCT(MenuComplete, (IngameBasePopup), (score, stars))

}  // namespace brisklane
