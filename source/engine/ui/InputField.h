#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// A line of text that the player can edit. Only one field at a time has the focus.
class InputField : public Control {
    BOOST_DESCRIBE_CLASS(InputField, (Control), (change, end, label, hint, limit, enter), (), (text))
public:
    // Functions from the scene file. Their argument is the text, unless the file names another one.
    NamedCall change, end;
    Event<const std::string&> changed, ended;
    WeakRef<Label> label;
    // Visible while the text is empty.
    WeakRef<SceneObject> hint;
    // How many letters the player can type, or 0 for no limit.
    int limit = 0;
    // The button that the enter key presses.
    WeakRef<Control> enter;

    const std::string& Text() const { return text; }
    // Sets a text from code. No listener is notified.
    void SetText(std::string newText);
    // Starts with a selected text, which is replaced when the player types. The first tap on the field keeps it
    // selected.
    void Suggest(std::string newText);
    void Focus();
    void Leave();
    bool IsFocused() const;

    void Wake() override;
    void Clicked() override;
    void Update() override;
    void Disabled() override;
    // Ends the input and notifies the listeners, because the player may not come back.
    void AppPaused(bool paused) override;
    void AppQuit() override { Leave(); }

private:
    // A range of bytes in the text. If nothing is selected, both ends are at the caret.
    struct TextRange {
        std::size_t from;
        std::size_t to;
        bool IsEmpty() const { return from == to; }
    };
    TextRange Selection() const { return {std::min(caretAt, selectionStart), std::max(caretAt, selectionStart)}; }
    void SelectAll();
    std::size_t LetterBefore(std::size_t place) const;
    std::size_t LetterAfter(std::size_t place) const;
    void MoveCaret();
    void SetCaret(std::size_t place, bool extendsSelection);
    // Replaces the selected text.
    void Write(const std::string& written);
    void Erase(std::size_t other);
    void Show();
    void ShowCaret();

    std::string text;
    std::size_t caretAt = 0;
    std::size_t selectionStart = 0;
    bool isSuggested = false;  // until the player taps the field or types
    std::string composed;      // what the input method is composing; not in `text` yet
    std::stop_token scenes;    // the scenes in which the player began to type
    WeakRef<SceneObject> caret;
};

}  // namespace engine
