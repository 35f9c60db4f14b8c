#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

class Label;

// A line of text that the player writes. One field at a time has the focus.
class InputField : public Control {
    BOOST_DESCRIBE_CLASS(InputField, (Control), (change, end, label, hint, limit), (), (text))
public:
    // The scene file's calls get the text as their argument, unless they name one.
    NamedCall change, end;
    Event<const std::string&> changed, ended;
    // Shows the text.
    Ref<Label> label;
    // Seen while nothing is written.
    Ref<SceneObject> hint;
    // Of letters; 0 for none.
    int limit = 0;

    const std::string& Text() const { return text; }
    // By the code: no change is reported.
    void SetText(std::string newText);
    void Focus();
    // The next letter replaces the whole text. Only while it has the focus.
    void SelectAll();
    void Leave();
    bool IsFocused() const;

    void Wake() override;
    void Clicked() override;
    void Update() override;
    void Disabled() override;
    // What is written counts while there still is somebody to take it.
    void AppPaused(bool paused) override;
    void AppQuit() override { Leave(); }

private:
    void Show();
    void Write(std::string newText);
    std::string text;
    bool selected = false;  // all of it
    Ref<SceneObject> caret;
};

}  // namespace engine
