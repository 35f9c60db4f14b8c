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
    // The event of which it tells has gone on to its next round.
    virtual void CloseAsOutdated() { CloseOnceOnTop(false); }

    // --- called by the animator's states
    void OpenPopupEventComplete();
    void FadeOut();

    // For buttons of templates.
    void ClickTrackingMethod(std::string objName);

protected:
    // The value that Open handed over. What is absent gives the default, and so does, with an error in the log, what is
    // of another kind.
    template <class T>
    T Given() const {
        T value{};
        Read(0, value);
        return value;
    }
    // The record that Open handed over through InOrder.
    template <class Record>
    Record GivenInOrder() const {
        Record record;
        std::size_t place = 0;
        boost::mp11::mp_for_each<ValuesOf<Record>>([&](auto member) { Read(place++, record.*member.pointer); });
        return record;
    }
    void OnSettingParent();
    // For a popup that closes by itself. Others may have been opened over it, and closing always takes the one on top:
    // this waits for them.
    void CloseOnceOnTop(bool playSound, Completion closed = {});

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
            ReportKind(place, typeid(T));
    }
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
