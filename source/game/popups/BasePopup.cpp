/*
 * Moves a popup in and out and reports when each movement has ended. OnOpen blocks touches, stores
 * the data, lets InitData read it and starts the animation, whose end runs openPopupCallback.
 * ClosePopup just asks the manager to take the popup off its stack. The manager then calls
 * RestoreScreen and OnClose, and the end of that animation hides or destroys the object and
 * reports back.
 */
#include "game/popups/BasePopup.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/TouchDelay.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(BasePopup);

namespace {

constexpr float slideSeconds = 0.4f;
constexpr float settleSeconds = 0.2f;
constexpr float overshoot = 150;
constexpr float overlap = 5;
constexpr float secondsUntilCovered = 0.3f;

std::string_view NameOf(const BasePopup& popup) {
    const ComponentType* type = ComponentType::Of(popup);
    return type ? std::string_view(type->name) : "BasePopup";
}

}  // namespace

void BasePopup::OnOpen(Completion cb, PopupData data) {
    SetTouchable(false);
    // Hide the popup until the next frame, because its contents are only filled in when it starts.
    Object().Need<CanvasGroup>().alpha = 0;
    CallLater(0, [this] {
        Object().Need<CanvasGroup>().alpha = 1;
        TouchDelay::Begin(Object());
    });
    additionalData = std::move(data);
    // Ends the opening. A ClosePopup during the animation found nothing on the stack, so the pop
    // is repeated here, after `cb` has pushed the popup. `cb` may destroy the popup, hence the
    // second check.
    openPopupCallback = [self = WeakRef(this), cb = std::move(cb)] {
        if (!self) return;
        self->SetTouchable(true);
        if (cb) cb();
        if (self && self->closeInitiated && PopupManager::Instance()) PopupManager::Instance()->PopFromStack(*self);
    };
    InitData();
    if (SoundBase::Instance()) SoundBase::PlayIfQuiet(SoundBase::Instance()->popupOpen);

    if (Object().Get<Animator>()) {
        // The animator's state must call OpenPopupEventComplete, or the popup stays untouchable
        // and never gets on the stack.
        OnSettingParent();
    } else {
        Object().SetScale(1);
        Object().SetPosition({0, SlideDistance()});
        Tween::Move(Object(), {0, -overshoot}, slideSeconds,
                    {.ease = Ease::OutQuad, .unscaled = true, .end = [self = WeakRef(this)] {
                         Tween::Move(self->Object(), {}, settleSeconds,
                                     {.ease = Ease::InOutQuad, .unscaled = true, .end = self->openPopupCallback});
                     }});
    }
    Utility::AddScreensInQueue(NameOf(*this));
}

void BasePopup::ReportWrongType(std::size_t place, const std::type_info& expected) const {
    LogError("{}: argument {} is {}, not {}", NameOf(*this), place,
             boost::core::demangle(additionalData[place].Kind().name()), boost::core::demangle(expected.name()));
}

void BasePopup::OnSettingParent() {
    Object().SetScale(1);
    Object().SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {2 * overlap, 2 * overlap}});
}

void BasePopup::OpenPopupEventComplete() {
    if (openPopupCallback) openPopupCallback();
}

void BasePopup::ClosePopup(bool playSound) {
    if (closeInitiated) return;
    if (playSound) SoundBase::PlayOneShot(&SoundBase::popupClose);
    closeInitiated = true;
    if (PopupManager::Instance()) PopupManager::Instance()->PopFromStack(*this);
}

void BasePopup::CloseWhenCovered() {
    SetTouchable(false);
    CallLater(secondsUntilCovered, [this] { BasePopup::ClosePopup(false); });
}

void BasePopup::OnClosing(std::function<void()> restore) { restoreActions.push_back(std::move(restore)); }

// Catches exceptions, because the popup must close in any case.
void BasePopup::RestoreScreen() {
    // Emptied first, so that the later call from Destroyed doesn't undo anything twice. The loop
    // runs backwards, because a later change may have saved what an earlier one set: if a value
    // went from 1 to 2 to 3, it becomes 2 and then 1 again.
    const auto made = std::exchange(restoreActions, {});
    for (auto change = made.rbegin(); change != made.rend(); ++change) {
        try {
            (*change)();
        } catch (...) {
            LogCurrentException(fmt::format("restoring the screen after {}", NameOf(*this)));
        }
    }
}

void BasePopup::Destroyed() { RestoreScreen(); }

void BasePopup::OnClose(Completion cb) {
    SetTouchable(false);
    // Stored first, because FadeOut may run within this call. With the trigger, the animator's
    // state has to call FadeOut.
    closePopupCallback = std::move(cb);
    if (auto* animator = Object().Get<Animator>()) {
        if (!animator->HasParameter("ClosePopup")) return FadeOut();
        return animator->SetTrigger("ClosePopup");
    }
    Tween::Move(Object(), {0, -SlideDistance()}, slideSeconds,
                {.ease = Ease::InQuad, .unscaled = true, .end = [self = WeakRef(this)] {
                     self->OnPopupCloseComplete();
                     // Taken out before the popup may be destroyed. It's called last, so that this
                     // popup is hidden or given up when the next one opens.
                     const Completion done = std::exchange(self->closePopupCallback, {});
                     self->CacheOrDestroy();
                     if (done) done();
                 }});
}

void BasePopup::FadeOut() {
    // Unlike after the slide, the manager hears of the end while this object is still active. If
    // it then opens the same kind again, Begin doesn't reuse this object but creates a second one.
    if (const Completion done = std::exchange(closePopupCallback, {})) done();
    OnPopupCloseComplete();
    CacheOrDestroy();
}

void BasePopup::OnPopupCloseComplete() {
    // A popup that gets destroyed keeps the flag, so late calls of ClosePopup do nothing.
    if (dontDestroyOnClose) closeInitiated = false;
}

void BasePopup::CacheOrDestroy() {
    if (!dontDestroyOnClose) return Object().Destroy();
    Object().SetActive(false);
    if (PopupManager::Instance()) PopupManager::Instance()->CachePopup(popup, Object());
}

void BasePopup::ClickTrackingMethod(std::string objName) { LogInfo("{} clicked", objName); }

void BasePopup::SetTouchable(bool on) {
    auto* group = Object().Get<CanvasGroup>();
    if (!group) group = &Object().Add<CanvasGroup>();
    group->interactable = on;
}

float BasePopup::SlideDistance() const {
    const auto* canvas = Object().GetInParents<Canvas>();
    const float canvasHeight = canvas ? canvas->Object().LocalRect().size.y : Canvas::reference.y;
    // For a canvas height of 1920 and a popup height of 800 this is 2720. A centred popup would be
    // out of sight at 1360 already.
    return canvasHeight + (Object().HasRect() ? Object().LocalRect().size.y : 0);
}

}  // namespace brisklane
