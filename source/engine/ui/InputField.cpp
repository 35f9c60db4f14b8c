#include "engine/ui/InputField.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/OneLine.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Touch.h"

namespace engine {

DESCRIBE_COMPONENT(InputField);

namespace {

constexpr float selectionAlpha = 0.3f;
constexpr float caretWidth = 4;

WeakRef<InputField> focused;

// True for the first byte of each UTF-8 character.
bool BeginsLetter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

int CountLetters(std::string_view text) { return static_cast<int>(std::ranges::count_if(text, BeginsLetter)); }

std::string FirstLetters(const std::string& text, int most) {
    std::size_t end = 0;
    for (int letters = 0; end < text.size(); ++end)
        if (BeginsLetter(text[end]) && ++letters > most) break;
    return text.substr(0, end);
}

}  // namespace

void InputField::Wake() {
    // Text from players must not be read as tags.
    if (label) label->rich = false;
    Show();
}

void InputField::SetText(std::string newText) {
    text = std::move(newText);
    isSuggested = false;
    PutCaret(text.size(), false);
}

bool InputField::IsFocused() const { return focused == this; }

void InputField::Suggest(std::string newText) {
    SetText(std::move(newText));
    isSuggested = true;
    Focus();
    SelectAll();
}

void InputField::Clicked() {
    PutCaret(text.size(), false);
    Focus();
    if (std::exchange(isSuggested, false)) SelectAll();
}

void InputField::SelectAll() {
    markedFrom = 0;
    PutCaret(text.size(), true);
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
    composed.clear();
    Input::SetWritingPlace({});
    PutCaret(text.size(), false);
    const WeakRef<InputField> self(this);
    const std::string written = text;
    if (!end.IsEmpty()) end.Call(Object(), written);
    if (self) ended(written);
}

// --- editing

std::size_t InputField::LetterBefore(std::size_t place) const {
    while (place > 0 && !BeginsLetter(text[--place])) continue;
    return place;
}

std::size_t InputField::LetterBehind(std::size_t place) const {
    while (place < text.size() && ++place < text.size() && !BeginsLetter(text[place])) continue;
    return place;
}

void InputField::PutCaret(std::size_t place, bool marks) {
    caretAt = place;
    if (!marks) markedFrom = place;
    Show();
}

void InputField::MoveCaret() {
    const bool marks = Input::KeyHeld(Key::Shift);
    const Stretch marked = Marked();
    const bool leavesMarked = !marks && !marked.IsEmpty();
    const bool isTurned = label && label->RunsToTheLeft();
    const Key back = isTurned ? Key::Right : Key::Left, ahead = isTurned ? Key::Left : Key::Right;
    if (Input::KeyPressed(back)) PutCaret(leavesMarked ? marked.from : LetterBefore(caretAt), marks);
    if (Input::KeyPressed(ahead)) PutCaret(leavesMarked ? marked.to : LetterBehind(caretAt), marks);
    if (Input::KeyPressed(Key::Home)) PutCaret(0, marks);
    if (Input::KeyPressed(Key::End)) PutCaret(text.size(), marks);
}

void InputField::Write(const std::string& written) {
    isSuggested = false;
    const std::string letters = OnOneLine(written);  // pasted text may have several lines
    const Stretch marked = Marked();
    std::string whole = text;
    whole.erase(marked.from, marked.to - marked.from);
    const std::string taken = limit > 0 ? FirstLetters(letters, limit - CountLetters(whole)) : letters;
    whole.insert(marked.from, taken);
    const bool isSame = whole == text;
    text = whole;
    PutCaret(marked.from + taken.size(), false);
    if (isSame) return;
    const WeakRef<InputField> self(this);
    if (!change.IsEmpty()) change.Call(Object(), whole);
    if (self) changed(whole);
}

// Erases the selected text. If nothing is selected, erases the text between the caret and `other`.
void InputField::Erase(std::size_t other) {
    if (Marked().IsEmpty()) markedFrom = other;
    Write("");
}

void InputField::Update() {
    if (!IsFocused()) return;
    const WeakRef<InputField> self(this);
    if (Input::KeyPressed(Key::SelectAll)) SelectAll();
    MoveCaret();
    const Stretch marked = Marked();
    const bool cuts = Input::KeyPressed(Key::Cut) && !marked.IsEmpty();
    if (cuts || (Input::KeyPressed(Key::Copy) && !marked.IsEmpty()))
        Device::CopyToClipboard(text.substr(marked.from, marked.to - marked.from));
    if (cuts) Write("");
    if (self && Input::KeyPressed(Key::Erase)) Erase(LetterBefore(caretAt));
    if (self && Input::KeyPressed(Key::Delete)) Erase(LetterBehind(caretAt));
    if (self && !Input::Typed().empty()) Write(Input::Typed());
    if (!self || !IsFocused()) return;
    if (std::exchange(composed, Input::Composed()) != Input::Composed()) Show();
    const SceneObject* touched = Input::PointerPressed() ? Touch::At(Touch::WorldPoint()) : &Object();
    if (!touched || !touched->IsBelow(Object())) return Leave();
    if (!Input::KeyPressed(Key::Enter)) return ShowCaret();
    Leave();
    if (self && enter && enter->IsActive() && enter->CanBeTouched()) enter->Click();
}

// --- display

void InputField::Show() {
    if (hint) hint->SetActive(text.empty() && composed.empty());
    if (!label) return;
    label->text = std::string(text).insert(caretAt, composed);
    if (IsFocused()) return ShowCaret();
    if (caret) caret->SetActive(false);
}

// The caret blinks. Selected text has a coloured background instead.
void InputField::ShowCaret() {
    if (!label) return;
    if (!caret) {
        caret = &SceneObject::Create("Caret", &label->Object());
        caret->Add<Image>().catchesTouches = false;
    }
    const Stretch marked = Marked();
    const auto placeAt = [this](std::size_t byte) {
        return label->CaretAt(std::size_t(CountLetters(std::string_view(label->text).substr(0, byte))));
    };
    float left = placeAt(marked.from + composed.size()), right = left + caretWidth;
    for (std::size_t at = marked.from; at < marked.to;) {  // it may contain letters of both directions
        const float place = placeAt(at = LetterBehind(at));
        left = std::min(left, place);
        right = std::max(right, place);
    }
    Color color = label->color;
    if (!marked.IsEmpty()) color.a *= selectionAlpha;
    caret->Get<Image>()->color = color;
    caret->SetRect({{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {left, 0}, {right - left, label->size}});
    caret->SetActive(!marked.IsEmpty() || std::fmod(Clock::RealTime(), 1.0) < 0.5);
    if (const Camera* camera = Camera::Main()) {
        const Rect place = caret->WorldRect();
        const Vec2 corner = camera->WorldToScreen(place.position);
        Input::SetWritingPlace(Rect{corner, camera->WorldToScreen(place.position + place.size) - corner});
    }
}

void InputField::Disabled() { Leave(); }
void InputField::AppPaused(bool paused) {
    if (paused) Leave();
}

}  // namespace engine
