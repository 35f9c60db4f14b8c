#include "engine/ui/InputField.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/device/Input.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Touch.h"

namespace engine {

DESCRIBE_COMPONENT(InputField);

namespace {

constexpr float selectionAlpha = 0.3f;

Ref<InputField> focused;

// Of UTF-8.
bool BeginsLetter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

std::string FirstLetters(const std::string& text, int limit) {
    if (limit <= 0) return text;
    std::size_t end = 0;
    for (int letters = 0; end < text.size(); ++end)
        if (BeginsLetter(text[end]) && ++letters > limit) break;
    return text.substr(0, end);
}

std::string WithoutLastLetter(std::string text) {
    while (!text.empty()) {
        const bool last = BeginsLetter(text.back());
        text.pop_back();
        if (last) break;
    }
    return text;
}

}  // namespace

void InputField::Wake() {
    // What players write is no mark-up.
    if (label) label->rich = false;
    Show();
}

void InputField::SetText(std::string newText) {
    text = FirstLetters(newText, limit);
    selected = false;
    Show();
}

bool InputField::IsFocused() const { return focused == this; }

void InputField::Clicked() {
    selected = false;
    Show();
    Focus();
}

void InputField::SelectAll() {
    selected = IsFocused() && !text.empty();
    Show();
}

void InputField::Focus() {
    if (IsFocused() || !IsActive()) return;
    if (focused) focused->Leave();
    focused = this;
    Show();
}

void InputField::Leave() {
    if (!IsFocused()) return;
    focused = nullptr;
    selected = false;
    Show();
    const Ref<InputField> self(this);
    const std::string written = text;
    if (!end.IsEmpty()) end.Call(Object(), written);
    if (self) ended(written);
}

void InputField::Write(std::string newText) {
    newText = FirstLetters(newText, limit);
    if (newText == text && !selected) return;
    selected = false;
    text = newText;
    Show();
    const Ref<InputField> self(this);
    if (!change.IsEmpty()) change.Call(Object(), newText);
    if (self) changed(newText);
}

void InputField::Update() {
    if (!IsFocused()) return;
    const Ref<InputField> self(this);
    if (Input::KeyPressed(Key::SelectAll)) SelectAll();
    if (Input::KeyPressed(Key::Erase)) Write(selected ? "" : WithoutLastLetter(text));
    if (self && !Input::Typed().empty()) Write((selected ? "" : text) + Input::Typed());
    if (!self || !IsFocused()) return;
    const SceneObject* touched = Input::PointerPressed() ? Touch::At(Touch::WorldPoint()) : &Object();
    if (Input::KeyPressed(Key::Enter) || !touched || !touched->IsBelow(Object())) return Leave();
    if (caret) caret->SetActive(selected || std::fmod(Clock::RealTime(), 1.0) < 0.5);
}

void InputField::Show() {
    if (hint) hint->SetActive(text.empty());
    if (!label) return;
    label->text = text;
    if (!IsFocused()) {
        if (caret) caret->SetActive(false);
        return;
    }
    if (!caret) {
        caret = &SceneObject::Create("Caret", &label->Object());
        caret->Add<Image>().catchesTouches = false;
    }
    caret->Get<Image>()->color = label->color;
    const float part = static_cast<float>(label->align) / 2;
    const float width = text.empty() ? 0 : label->TextSize().x;
    if (selected) {
        caret->Get<Image>()->color.a *= selectionAlpha;
        caret->SetRect({{part, 0.5f}, {part, 0.5f}, {part, 0.5f}, {}, {width, label->size}});
        return;
    }
    // Behind the last letter.
    caret->SetRect({{part, 0.5f}, {part, 0.5f}, {0, 0.5f}, {width * (1 - part) + 2, 0}, {4, label->size}});
}

void InputField::Disabled() { Leave(); }
void InputField::AppPaused(bool paused) {
    if (paused) Leave();
}

}  // namespace engine
