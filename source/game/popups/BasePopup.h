#pragma once

#include <boost/describe/class.hpp>
#include <functional>

#include "engine/scene/Component.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

using namespace engine;

// The base of every popup. The manager makes it from its template and calls OnOpen; it takes touches from the moment
// its opening has ended. With an Animator ("popup" suits all) its states open and close it, without one it slides.
//
// A popup that needs data has a static Open, which takes it by its kinds, and reads it in InitData; its Start comes
// later. Whoever closes a popup closes the one on top.
class BasePopup : public Component {
public:
    using Completion = std::function<void()>;

    eGamePopups popup = eGamePopups::NONE;
    bool closeOnBack = true;
    // Hides when it is closed, and is used again for the next request.
    bool dontDestroyOnClose = false;

    virtual void ClosePopup(bool playSound);
    virtual void OnDarkLayerClicked();
    virtual void OnClose(Completion cb);
    virtual void OnOpen(Completion cb, PopupData data);
    virtual void OnPopupCloseComplete();
    virtual void InitData() {}
    // Open and on top of the stack.
    virtual void OnPopupOpenComplete() {}
    virtual void UpdateContents() {}

    // --- called by the animator's states
    void OpenPopupEventComplete();
    void FadeOut();

    // For buttons of templates.
    void ClickTrackingMethod(std::string objName);

protected:
    // The value at a place of the data; `fallback` when it is absent, and, with an error in the log, when it is of
    // another kind.
    template <class T>
    T Given(std::size_t place, T fallback = {}) const {
        if (place >= additionalData.size() || !additionalData[place]) return fallback;
        if (const T* value = additionalData[place].As<T>()) return *value;
        ReportKind(place, typeid(T));
        return fallback;
    }
    void OnSettingParent();
    // For a popup that closes by itself. Others may have been opened over it, and closing always takes the one on top:
    // this waits for them.
    void CloseOnceOnTop(bool playSound, Completion closed = {});

    PopupData additionalData;

private:
    void ReportKind(std::size_t place, const std::type_info& expected) const;
    void SetTouchable(bool on);
    float SlideDistance() const;
    void Leave();
    Routine WaitAndClose(bool playSound, Completion closed);

    Completion openPopupCallback;
    Completion closePopupCallback;
    bool closeInitiated = false;
};
BOOST_DESCRIBE_STRUCT(BasePopup, (Component),
                      (closeOnBack, dontDestroyOnClose, ClosePopup, OnDarkLayerClicked, OpenPopupEventComplete, FadeOut,
                       ClickTrackingMethod))

}  // namespace brisklane
