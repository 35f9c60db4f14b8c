#pragma once

#include <string>

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Writes a text into the label of its object, a letter a frame. A tap anywhere shows the rest at once.
class TypingTextEffect : public Component {
public:
    // Without the effect it stands there at once. While the object is hidden the typing waits.
    void SetText(std::string text, bool effect = true);
    bool IsTypingCompleted() const { return typed < 0; }

    void Update() override;

private:
    void ShowLetters(int count);

    int typed = -1;  // letters; below 0 when all are shown
};
BOOST_DESCRIBE_STRUCT(TypingTextEffect, (Component), ())

}  // namespace brisklane
