/*
 * Implements the kinds of steps on the home screens. Each step reads its entries in `OnStepInit`,
 * prepares the overlay and the spotlight if it shows something, and then waits for a tap, a timer,
 * a popup or a dialogue. `OnStepOver` then returns control to `FtueManager`; only the step for the
 * name leaves that call to the manager. Required entries are read with `at`, whose exception makes
 * the manager skip the step.
 */
#include "level_screens/tutorials/FtueSteps.h"

#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <fmt/core.h>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/draw/Label.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/interfaces/StoryDialogue.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/GuestName.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/tutorials/FtueManager.h"
#include "level_screens/tutorials/TutorialOverlay.h"

namespace brisklane {

namespace {

// This text contains the player's name, and appears letter by letter.
constexpr std::string_view greeting = "strFTUEThatSoundsPerfect";
// Replaces `greeting` if the player keeps the suggested name.
constexpr const char* guestGreeting = "strFTUEGladYouAreHere";
// How many seconds to wait for a missing or disabled button, and for a popup.
constexpr float buttonTimeout = 5;
constexpr double popupTimeout = 2;

// Values at the end of a step's data may be missing.
template <class T>
T Entry(const FTUEStepData& data, std::size_t index, T fallback = {}) {
    // `fallback` doubles as the result and keeps its value if the entry is missing.
    if (index < data.Data.size()) ReadText(data.Data[index], fallback);
    return fallback;
}

eGamePopups ReadPopup(const FTUEStepData& data) { return ReadPopupName(data.Data.at(0)); }

bool IsOnTop(eGamePopups popup) {
    const BasePopup* top = PopupManager::Instance() ? PopupManager::Instance()->TopPopup() : nullptr;
    return top && top->popup == popup;
}

// A running dialogue covers everything, and so does a popup that is opening while none is on top
// yet. Otherwise the target is only reachable if it is below the top popup's object.
bool IsCovered(const SceneObject& target) {
    if (StoryDialogue::Get().IsRunning()) return true;
    const PopupManager* popups = PopupManager::Instance().Get();
    if (!popups || !popups->IsPopupOpenedOrOpening()) return false;
    const BasePopup* top = popups->TopPopup();
    return !top || !target.IsBelow(top->Object());
}

// The rows of a list are named 0, 1, 2 and so on. If the paths lead to row 0 and its button is hidden, changes them to
// the first row that shows its button.
void FindRowWithButton(std::string& object, std::string& button) {
    constexpr std::string_view first = "/0/";
    if (!boost::contains(object, first) || !boost::contains(button, first)) return;
    // For example, if row 0 hides its button and row 1 shows it, "/0/" becomes "/1/" in both
    // paths. The search ends at the first row that doesn't exist, and then both paths stay as they
    // were.
    for (int row = 0;; ++row) {
        const std::string next = fmt::format("/{}/", row);
        std::string nextObject = boost::replace_first_copy(object, first, next);
        std::string nextButton = boost::replace_first_copy(button, first, next);
        if (!Scenes::FindObject(nextObject)) return;
        if (!Scenes::FindObject(nextButton)) continue;
        object = std::move(nextObject);
        button = std::move(nextButton);
        return;
    }
}

}  // namespace

// --- a text

void FtueNarration::OnStepInit(const FTUEStepData& data) {
    waitTime = Entry<float>(data, 4);
    std::string shown = Entry<std::string>(data, 2), buttons = Entry<std::string>(data, 6);
    FindRowWithButton(shown, buttons);
    if (SceneObject* object = shown.empty() ? nullptr : Scenes::FindObject(shown)) {
        spotlight.HighlightOnCanvas(*object, Overlay().HighlightOrder(), false);
    }

    Overlay().SetDarkLayerActiveOpacity(data.DarkLayerOpacity);
    TextBrisklane& text = Overlay().ShowText(data.Data.at(0), data.Data.at(1), buttons.empty());
    if (data.Data[1] == greeting) {
        if (IsGuestName(Player().PlayerName.Get()))
            text.SetStringId(guestGreeting);
        else
            text.LoadFormattedString(Player().PlayerName.Get());
        // While `typed` is set, `Update` reveals the letters and the touch handler ignores taps,
        // so the text can't be dismissed before it is complete.
        typed = &text.TextObj();
        typed->visibleLetters = 0;
    }
    Overlay().CatchTouches([self = WeakRef(this)] {
        if (!self || self->typed) return;
        SoundBase::PlayOneShot(&SoundBase::click);
        self->OnStepOver();
    });
    OfferButtons(buttons);
}

void FtueNarration::OfferButtons(const std::string& name) {
    SceneObject* object = name.empty() ? nullptr : Scenes::FindObject(name);
    std::vector<Button*> buttons;
    if (object) object->CollectInChildren(buttons);
    // Without a button, the step remains a plain text that a tap ends.
    if (buttons.empty()) return;
    spotlight.HighlightOnCanvas(*object, Overlay().HighlightOrder(), true);
    for (Button* button : buttons) button->pressed.Add(this, [this] { OnStepOver(); });
    PointAt(buttons.front()->Object());
}

void FtueNarration::Update() {
    // Reveals one letter per call: a text of 20 letters is complete at the 20th. Clearing `typed`
    // then lets taps through.
    if (!typed || ++typed->visibleLetters < typed->LetterCount()) return;
    typed->visibleLetters = -1;
    typed = nullptr;
}

// --- a button

void FtueOnButtonClick::OnStepInit(const FTUEStepData& data) {
    targetName = data.Data.at(0);
    waitTime = Entry<float>(data, 1);
    flipPointer = Entry<bool>(data, 2);
    darkLayerOpacity = data.DarkLayerOpacity;
    // Shows the button without waiting for the next frame. The fields above must be set by then,
    // because `Show` uses them.
    Update();
}

// Runs until the step is over, and looks for the target again whenever there is none. While the
// target is covered, the highlight is taken away and the timeout stands still, so a long dialogue
// doesn't use it up.
void FtueOnButtonClick::Update() {
    if (IsOver()) return;
    if (!objToSelect) Find();
    if (objToSelect && IsCovered(*objToSelect)) return Hide();
    if (objToSelect && !shown) Show();
    const Control* control = objToSelect ? objToSelect->GetInChildren<Control>() : nullptr;
    // Measures one unbroken stretch in which the control is missing or can't be touched. After 4
    // seconds of this, a single frame in which it can be touched sets the time back to 0.
    missingTime = control && control->CanBeTouched() ? 0 : missingTime + Clock::FrameTime();
    if (missingTime < buttonTimeout) return;
    LogWarning("The tutorial continues without \"{}\", because it can't be tapped", targetName);
    OnStepOver();
}

void FtueOnButtonClick::Find() {
    objToSelect = Scenes::FindObject(targetName);
    if (!objToSelect) return;
    // A newly found object isn't highlighted yet, so `Update` has to call `Show` for it.
    shown = false;
    if (auto* button = objToSelect->GetInChildren<Button>()) {
        button->pressed.Add(this, [this] { OnStepOver(); });
    } else if (auto* toggle = objToSelect->GetInChildren<Toggle>()) {
        // Only switching the toggle on counts; switching it off leaves the step running.
        toggle->changed.Add(this, [this](bool on) {
            if (on) OnStepOver();
        });
    }
}

void FtueOnButtonClick::Hide() {
    // Clears the overlay only once, not in each frame in which the target stays covered.
    if (!std::exchange(shown, false)) return;
    spotlight.SwitchOff();
    Overlay().Clear();
    Overlay().SetDarkLayerActiveOpacity(0);
}

void FtueOnButtonClick::Show() {
    shown = true;
    spotlight.HighlightOnCanvas(*objToSelect, Overlay().HighlightOrder(), true);
    Overlay().SetDarkLayerActiveOpacity(darkLayerOpacity);
    // Has no handler, so a tap beside the button doesn't end the step.
    Overlay().CatchTouches(nullptr);
    PointAt(*objToSelect, flipPointer);
}

// --- waiting

void FtueWaitForClose::OnStepInit(const FTUEStepData& data) { StartRoutine(WaitForClose(ReadPopup(data))); }

// First gives the popup up to `popupTimeout` to come to the top, but stops early if there are no
// popups at all. Then waits until it is no longer on top, which is also the case when another
// popup covers it. If it never came, the second loop ends at once.
Routine FtueWaitForClose::WaitForClose(eGamePopups popup) {
    const auto mayCome = [latest = Clock::GameTime() + popupTimeout] {
        return PopupManager::Instance() && PopupManager::Instance()->CountAll() > 0 && Clock::GameTime() < latest;
    };
    while (!IsOnTop(popup) && mayCome()) co_await EndOfFrame();
    while (IsOnTop(popup)) co_await EndOfFrame();
    OnStepOver();
}

void FtueWaitForOpen::OnStepInit(const FTUEStepData& data) {
    ReadPopup(data);  // throws if the popup doesn't exist, so that the step is skipped
    // The popup itself isn't watched. The step ends after the given delay, or after a delay of 0
    // if the entry is missing.
    CallLater(Entry<float>(data, 1), [this] { OnStepOver(); });
}

void FtueWait::OnStepInit(const FTUEStepData& data) {
    CallLater(Entry<float>(data, 0), [this] { OnStepOver(); });
}

// Remembers the first popup that it sees on top. Once that popup is gone or another one is on top,
// the explanation has lost its subject, and a single tutorial ends as finished. For example, with
// no popup in frame 1 and popup A in frame 2, `subject` becomes A; if B is on top in frame 3,
// `FinishEarly` is called. Without any popup, only the timer counts.
void FtueWait::Update() {
    BasePopup* top = PopupManager::Instance() ? PopupManager::Instance()->TopPopup() : nullptr;
    if (!std::exchange(hasOpened, hasOpened || top))
        subject = top;
    else if (!subject || subject.Get() != top)
        FtueManager::Instance()->FinishEarly();
}

void FtueWaitForNarrationComplete::OnStepInit(const FTUEStepData& /*data*/) { StartRoutine(WaitForDialogue()); }

Routine FtueWaitForNarrationComplete::WaitForDialogue() {
    // Leaves a dialogue one frame to start. If none is running by then, the step ends.
    co_await EndOfFrame();
    while (StoryDialogue::Get().IsRunning()) co_await EndOfFrame();
    OnStepOver();
}

// --- the name

void FtueGetName::OnStepInit(const FTUEStepData& data) {
    Overlay().SetDarkLayerActiveOpacity(data.DarkLayerOpacity);
    Overlay().CatchTouches(nullptr);
    // The step has no end of its own: `FtueManager::UserNameEntered` calls `OnStepOver` once the
    // name is confirmed.
    FtueManager::Instance()->AskForName();
}

// Hides the panel however the step ends, even if the whole tutorial is stopped.
void FtueGetName::Destroyed() { FtueManager::Instance()->userNamePanel->SetActive(false); }

}  // namespace brisklane
