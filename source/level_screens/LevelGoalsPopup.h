#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class TextBrisklane;

// Shows what the next level asks for, and leads into it.
class LevelGoalsPopup : public BasePopup {
public:
    void InitData() override;
    void OnPlayClicked();

    Ref<TextBrisklane> LevelId;
};
BOOST_DESCRIBE_STRUCT(LevelGoalsPopup, (BasePopup), (LevelId, OnPlayClicked))

}  // namespace brisklane
