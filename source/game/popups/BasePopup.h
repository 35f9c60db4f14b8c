#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

class TextBrisklane;
class CountDownTimer;

using namespace engine;

// The base class of all popups. PopupManager creates a popup from its template and calls `OnOpen`. The popup accepts
// touches when its opening animation and its TouchDelay have ended. If it has an Animator, the animator's states open
// and close it. Most popups can use the animator "popup". Without an Animator, the popup slides in and out.
//
// A popup that needs data has a static function `Open` with typed parameters. It reads them in `InitData`, which is
// called before `Start`.
//
// A popup can close even if others are above it. The × button, the back key, taps outside and all other code close it
// through `ClosePopup`. If the popup changes something else on the screen, it restores that in `OnClosing`.
class BasePopup : public Component {
public:
    using Completion = std::function<void()>;

    eGamePopups popup = eGamePopups::NONE;
    bool closeOnBack = true;
    // When closed, the popup is only hidden. It's reused for the next request.
    bool dontDestroyOnClose = false;

    // Overrides may ask the player first, or refuse. To close the popup in any case, call `BasePopup::ClosePopup`. If
    // the popup is still opening, it closes when it's open.
    virtual void ClosePopup(bool playSound);
    // Closes the popup as soon as another one, which has just been opened above it, covers it. So the player doesn't
    // see the screen behind them in between. Pass `forceOpen` to the other popup.
    void CloseWhenCovered();
    // Handles a tap outside the popup.
    void OnDarkLayerClicked() { ClosePopup(true); }
    virtual void OnClose(Completion cb);
    virtual void OnOpen(Completion cb, PopupData data);
    virtual void OnPopupCloseComplete();
    virtual void InitData() {}
    virtual void OnPopupOpenComplete() {}
    virtual void UpdateContents() {}
    // Called when the event that the popup shows has changed to its next round.
    virtual void CloseAsOutdated() { BasePopup::ClosePopup(false); }

    // --- used by the manager
    void RestoreScreen();
    Completion TakeAfterClosing() { return std::exchange(afterClosing, {}); }
    bool isFollowed = false;  // while closing: there is a function to call afterwards

    void Destroyed() override;

    // --- called by the animator's states
    void OpenPopupEventComplete();
    void FadeOut();

    // For buttons of templates.
    void ClickTrackingMethod(std::string objName);

protected:
    // Returns the argument that was passed to `Open`. Returns a default value if it's missing or has a different type.
    // A different type is logged as an error.
    template <class T>
    T Argument() const {
        T value{};
        Read(0, value);
        return value;
    }
    template <class Record>
    Record UnpackArguments() const {
        Record record;
        std::size_t place = 0;
        boost::mp11::mp_for_each<ValuesOf<Record>>([&](auto member) { Read(place++, record.*member.pointer); });
        return record;
    }
    void OnSettingParent();
    // Runs `restore` once when the popup starts to close or is destroyed. If there are several functions, the last one
    // runs first.
    void OnClosing(std::function<void()> restore);
    // Calls `next` when the popup has closed, before any popup from the queue opens.
    void CallAfterClosing(Completion next) { afterClosing = std::move(next); }

    PopupData additionalData;

private:
    template <class T>
    void Read(std::size_t place, T& value) const {
        if (place >= additionalData.size() || !additionalData[place]) return;
        if constexpr (std::same_as<T, PopupValue>)
            value = additionalData[place];
        else if (const T* given = additionalData[place].As<T>())
            value = *given;
        else
            ReportWrongType(place, typeid(T));
    }
    void ReportWrongType(std::size_t place, const std::type_info& expected) const;
    void SetTouchable(bool on);
    float SlideDistance() const;
    void CacheOrDestroy();

    Completion openPopupCallback;
    Completion closePopupCallback;
    Completion afterClosing;
    std::vector<std::function<void()>> restoreActions;
    bool closeInitiated = false;
};
BOOST_DESCRIBE_STRUCT(BasePopup, (Component),
                      (closeOnBack, dontDestroyOnClose, ClosePopup, OnDarkLayerClicked, OpenPopupEventComplete, FadeOut,
                       ClickTrackingMethod))

}  // namespace brisklane
