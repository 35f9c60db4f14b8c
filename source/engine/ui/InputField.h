#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// A line of text that the player writes. One field at a time has the focus.
class InputField : public Control {
    BOOST_DESCRIBE_CLASS(InputField, (Control), (change, end, label, hint, limit, enter), (), (text))
public:
    // The scene file's calls get the text as their argument, unless they name one.
    NamedCall change, end;
    Event<const std::string&> changed, ended;
    // Shows the text.
    WeakRef<Label> label;
    // Seen while nothing is written.
    WeakRef<SceneObject> hint;
    // How many letters can be typed at most; 0 for any number.
    int limit = 0;
    // The button that the enter key presses, too.
    WeakRef<Control> enter;

    const std::string& Text() const { return text; }
    // For a text that the code sets: no change is reported.
    void SetText(std::string newText);
    // Begins with a text that the next letter replaces. The first tap on it leaves it so.
    void Suggest(std::string newText);
    void Focus();
    void Leave();
    bool IsFocused() const;

    void Wake() override;
    void Clicked() override;
    void Update() override;
    void Disabled() override;
    // The player may not come back: the writing ends, and the text is told to those who listen.
    void AppPaused(bool paused) override;
    void AppQuit() override { Leave(); }

private:
    // The text's bytes from one end of what is marked to the other; both at the caret when nothing is.
    struct Stretch {
        std::size_t from;
        std::size_t to;
        bool IsEmpty() const { return from == to; }
    };
    Stretch Marked() const { return {std::min(caretAt, markedFrom), std::max(caretAt, markedFrom)}; }
    void SelectAll();
    std::size_t LetterBefore(std::size_t place) const;
    std::size_t LetterBehind(std::size_t place) const;
    void MoveCaret();
    void PutCaret(std::size_t place, bool marks);
    // Writes them in the place of what is marked.
    void Write(const std::string& written);
    void Erase(std::size_t other);
    void Show();
    void ShowCaret();

    std::string text;
    std::size_t caretAt = 0;
    std::size_t markedFrom = 0;
    bool isSuggested = false;  // the player has neither tapped nor written
    std::string composed;      // by an input method, not written yet
    WeakRef<SceneObject> caret;
};

}  // namespace engine
