#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// A part of a screen that folds away behind a plus. This device remembers it.
class FoldoutHelper : public Component {
public:
    void OnBtnPlus() { SetFolded(false); }
    void OnBtnMinus() { SetFolded(true); }
    void Toggle();
    // Folds or unfolds it as the player has left it.
    void CheckStartMinimised();

    WeakRef<SceneObject> btnPlus, btnMinus;
    WeakRef<SceneObject> content;
    int startMinimized = 1;
    std::string prefsKey;  // empty: by the object's name

    void Start() override;

private:
    void Show(bool folded);
    void SetFolded(bool folded);
};
BOOST_DESCRIBE_STRUCT(FoldoutHelper, (Component),
                      (btnPlus, btnMinus, content, startMinimized, prefsKey, OnBtnPlus, OnBtnMinus, Toggle))

}  // namespace brisklane
