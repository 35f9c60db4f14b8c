/*
 * Reveals a label's text by raising its visibleLetters at each Update, with -1 standing for the
 * whole text in both the label and `typed`.
 */
#include "game/screen_parts/TypingTextEffect.h"

#include "engine/device/Input.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(TypingTextEffect);

void TypingTextEffect::SetText(std::string text, bool effect) {
    // An empty text has nothing to type, so it counts as completed immediately.
    const bool types = effect && !text.empty();
    Object().Need<Label>().text = std::move(text);
    ShowLetters(types ? 1 : -1);
}

void TypingTextEffect::Update() {
    if (IsTypingCompleted()) return;
    // Three letters appear as 1, 2, 3, and the Update after that sets -1.
    const bool isWhole = typed >= Object().Need<Label>().LetterCount() || Input::PointerPressed();
    ShowLetters(isWhole ? -1 : typed + 1);
}

void TypingTextEffect::ShowLetters(int count) {
    typed = count;
    Object().Need<Label>().visibleLetters = count;
}

}  // namespace brisklane
