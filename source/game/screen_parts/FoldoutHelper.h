#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// A section of a screen that can be collapsed. The device remembers whether it is.
class FoldoutHelper : public Component {
public:
    void OnBtnPlus() { SetFolded(false); }
    void OnBtnMinus() { SetFolded(true); }
    void Toggle();
    // Restores the state in which the player has left the section.
    void CheckStartMinimised();

    WeakRef<SceneObject> btnPlus, btnMinus;
    WeakRef<SceneObject> content;
    int startMinimized = 1;
    std::string prefsKey;  // default: "foldout." and the object's name

    void Start() override;

private:
    void Show(bool folded);
    void SetFolded(bool folded);
};
BOOST_DESCRIBE_STRUCT(FoldoutHelper, (Component),
                      (btnPlus, btnMinus, content, startMinimized, prefsKey, OnBtnPlus, OnBtnMinus, Toggle))

}  // namespace brisklane
