#pragma once

#include <string>

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Types a text into the label of its object, one letter per frame. A tap anywhere shows the rest at once.
class TypingTextEffect : public Component {
public:
    // If `effect` is false, shows the whole text at once. Typing pauses while the object is hidden.
    void SetText(std::string text, bool effect = true);
    bool IsTypingCompleted() const { return typed < 0; }

    void Update() override;

private:
    void ShowLetters(int count);

    int typed = -1;  // letters; -1 if all are visible
};
BOOST_DESCRIBE_STRUCT(TypingTextEffect, (Component), ())

}  // namespace brisklane
