/*
 * Edits one line of UTF-8 text and draws its caret and selection. A static reference names the
 * field with the focus, and Update returns at once for other fields. Key presses and typed text go
 * through SetCaret or Write, which end in Show, so the label follows. Carets and ranges count
 * bytes and stand at the start of a letter or the end of the text, while the limit and the label
 * count letters. Leave ends the input and reports the text.
 */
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
#include "engine/scene/Scenes.h"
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
    // Stops at the first byte of the letter after the last one taken, so a letter of several bytes
    // isn't split. If `most` is 0 or less, the result is empty.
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
    SetCaret(text.size(), false);
}

bool InputField::IsFocused() const { return focused == this; }

void InputField::Suggest(std::string newText) {
    SetText(std::move(newText));
    // Set after SetText, which clears it.
    isSuggested = true;
    Focus();
    SelectAll();
}

void InputField::Clicked() {
    SetCaret(text.size(), false);
    Focus();
    if (std::exchange(isSuggested, false)) SelectAll();
}

void InputField::SelectAll() {
    selectionStart = 0;
    SetCaret(text.size(), true);
}

void InputField::Focus() {
    if (IsFocused() || !IsActive()) return;
    // The old field finishes first, while it still has the focus, because Leave does nothing
    // without it.
    if (focused) focused->Leave();
    focused = this;
    scenes = Scenes::StopToken();
    Show();
}

void InputField::Leave() {
    if (!IsFocused()) return;
    // Give up the focus before the listeners run: Show then hides the caret, and a nested Leave
    // returns at once.
    focused = nullptr;
    composed.clear();
    Input::SetTextInputRect({});
    SetCaret(text.size(), false);
    // If the game restarts, forget the text: another player's profile may already be loaded.
    if (scenes.stop_requested()) return;
    // A listener may destroy the field or set another text, so both calls use a copy.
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

std::size_t InputField::LetterAfter(std::size_t place) const {
    while (place < text.size() && ++place < text.size() && !BeginsLetter(text[place])) continue;
    return place;
}

void InputField::SetCaret(std::size_t place, bool extendsSelection) {
    caretAt = place;
    if (!extendsSelection) selectionStart = place;
    Show();
}

void InputField::MoveCaret() {
    const bool extendsSelection = Input::KeyHeld(Key::Shift);
    // Read before the caret moves. Without shift, an arrow only drops the selection: with bytes 1
    // to 3 selected, the caret goes to 1 or 3, not a letter further.
    const TextRange selection = Selection();
    const bool clearsSelection = !extendsSelection && !selection.IsEmpty();
    const bool isRightToLeft = label && label->IsRightToLeft();
    const Key back = isRightToLeft ? Key::Right : Key::Left, ahead = isRightToLeft ? Key::Left : Key::Right;
    if (Input::KeyPressed(back)) SetCaret(clearsSelection ? selection.from : LetterBefore(caretAt), extendsSelection);
    if (Input::KeyPressed(ahead)) SetCaret(clearsSelection ? selection.to : LetterAfter(caretAt), extendsSelection);
    if (Input::KeyPressed(Key::Home)) SetCaret(0, extendsSelection);
    if (Input::KeyPressed(Key::End)) SetCaret(text.size(), extendsSelection);
}

void InputField::Write(const std::string& written) {
    isSuggested = false;
    const std::string letters = OnOneLine(written);  // pasted text may have several lines
    const TextRange selection = Selection();
    std::string whole = text;
    whole.erase(selection.from, selection.to - selection.from);
    // The selection is erased before counting, because its letters make room. With a limit of 10
    // and 8 letters left, a paste of 5 keeps 2.
    const std::string taken = limit > 0 ? FirstLetters(letters, limit - CountLetters(whole)) : letters;
    whole.insert(selection.from, taken);
    const bool isSame = whole == text;
    text = whole;
    SetCaret(selection.from + taken.size(), false);
    if (isSame) return;
    const WeakRef<InputField> self(this);
    if (!change.IsEmpty()) change.Call(Object(), whole);
    if (self) changed(whole);
}

// Erases the selected text. If nothing is selected, erases the text between the caret and `other`.
void InputField::Erase(std::size_t other) {
    // Selects the text up to `other`, so that Write removes it. At the start of the text,
    // LetterBefore returns the same place and nothing is erased.
    if (Selection().IsEmpty()) selectionStart = other;
    Write("");
}

void InputField::Update() {
    if (!IsFocused()) return;
    const WeakRef<InputField> self(this);
    if (Input::KeyPressed(Key::SelectAll)) SelectAll();
    MoveCaret();
    // Read after SelectAll and MoveCaret, so that a copy in the same frame uses the new selection.
    const TextRange selection = Selection();
    const bool cuts = Input::KeyPressed(Key::Cut) && !selection.IsEmpty();
    if (cuts || (Input::KeyPressed(Key::Copy) && !selection.IsEmpty()))
        Device::CopyToClipboard(text.substr(selection.from, selection.to - selection.from));
    if (cuts) Write("");
    // Each Write may run a listener that destroys the field, so `self` is checked before the later
    // steps.
    if (self && Input::KeyPressed(Key::Erase)) Erase(LetterBefore(caretAt));
    if (self && Input::KeyPressed(Key::Delete)) Erase(LetterAfter(caretAt));
    if (self && !Input::Typed().empty()) Write(Input::Typed());
    if (!self || !IsFocused()) return;
    if (std::exchange(composed, Input::Composed()) != Input::Composed()) Show();
    // Without a press, the field's own object takes the place of the touched one, so only a press
    // elsewhere ends the input.
    const SceneObject* touched = Input::PointerPressed() ? Touch::At(Touch::WorldPoint()) : &Object();
    if (!touched || !touched->IsBelow(Object())) return Leave();
    if (!Input::KeyPressed(Key::Enter)) return ShowCaret();
    // Leaves first, so that the listeners have the text before the button is clicked.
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
    const TextRange selection = Selection();
    const auto placeAt = [this](std::size_t byte) {
        return label->CaretAt(static_cast<std::size_t>(CountLetters(std::string_view(label->text).substr(0, byte))));
    };
    // Text being composed is in the label but not in `text`: with the caret at byte 2 and 3 bytes
    // composed, the place is byte 5. If nothing is selected, the loop below is skipped and a bar
    // of caretWidth remains.
    float left = placeAt(selection.from + composed.size()), right = left + caretWidth;
    for (std::size_t at = selection.from; at < selection.to;) {  // it may contain letters of both directions
        const float place = placeAt(at = LetterAfter(at));
        left = std::min(left, place);
        right = std::max(right, place);
    }
    Color color = label->color;
    if (!selection.IsEmpty()) color.a *= selectionAlpha;
    caret->Need<Image>().color = color;
    caret->SetRect({{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {left, 0}, {right - left, label->size}});
    caret->SetActive(!selection.IsEmpty() || std::fmod(Clock::RealTime(), 1.0) < 0.5);
    if (const Camera* camera = Camera::Main()) {
        const Rect place = caret->WorldRect();
        const Vec2 corner = camera->WorldToScreen(place.position);
        Input::SetTextInputRect(Rect{corner, camera->WorldToScreen(place.position + place.size) - corner});
    }
}

void InputField::Disabled() { Leave(); }
void InputField::AppPaused(bool paused) {
    if (paused) Leave();
}

}  // namespace engine
