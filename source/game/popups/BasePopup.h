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

// The base of every popup. The manager makes it from its template and calls OnOpen; it takes touches from the moment
// its opening has ended. With an Animator ("popup" suits all) its states open and close it, without one it slides.
//
// A popup that needs data has a static Open, which takes it by its kinds, and reads it in InitData; its Start comes
// later.
//
// A popup closes itself, wherever it stands among the others. Its ×, the back key, a tap outside, its own buttons and
// whoever else wants it gone come through ClosePopup. What it changes of the screen it puts back OnClosing.
class BasePopup : public Component {
public:
    using Completion = std::function<void()>;

    eGamePopups popup = eGamePopups::NONE;
    bool closeOnBack = true;
    // Hides when it is closed, and is used again for the next request.
    bool dontDestroyOnClose = false;

    // An override asks first, or refuses; the popup's own steps call the base's, which always closes. One that is still
    // opening closes once it is open.
    virtual void ClosePopup(bool playSound);
    // A tap outside. It means the popup only when the player has had time to see it.
    void OnDarkLayerClicked();
    virtual void OnClose(Completion cb);
    virtual void OnOpen(Completion cb, PopupData data);
    virtual void OnPopupCloseComplete();
    virtual void InitData() {}
    // Called when the popup is open and on top of the stack.
    virtual void OnPopupOpenComplete() {}
    virtual void UpdateContents() {}
    // The event of which it tells has gone on to its next round.
    virtual void CloseAsOutdated() { BasePopup::ClosePopup(false); }

    // --- called by the manager
    void PutBack();
    Completion TakeFollower() { return std::exchange(follower, {}); }

    void Destroyed() override;

    // --- called by the animator's states
    void OpenPopupEventComplete();
    void FadeOut();

    // For buttons of templates.
    void ClickTrackingMethod(std::string objName);

protected:
    // The value that Open handed over. What is absent gives the default, and so does, with an error in the log, what is
    // of another kind.
    template <class T>
    T Argument() const {
        T value{};
        Read(0, value);
        return value;
    }
    // The record that Open handed over through PackArguments.
    template <class Record>
    Record UnpackArguments() const {
        Record record;
        std::size_t place = 0;
        boost::mp11::mp_for_each<ValuesOf<Record>>([&](auto member) { Read(place++, record.*member.pointer); });
        return record;
    }
    void OnSettingParent();
    // Runs once when the popup begins to leave, by whatever way, also with its scene. The latest comes first.
    void OnClosing(std::function<void()> putBack) { changes.push_back(std::move(putBack)); }
    // `next` comes once the popup has left, ahead of those who wait for their turn.
    void FollowWith(Completion next) { follower = std::move(next); }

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

    Completion openPopupCallback;
    Completion closePopupCallback;
    Completion follower;
    std::vector<std::function<void()>> changes;
    double openedAt = 0;  // in real time
    bool closeInitiated = false;
};
BOOST_DESCRIBE_STRUCT(BasePopup, (Component),
                      (closeOnBack, dontDestroyOnClose, ClosePopup, OnDarkLayerClicked, OpenPopupEventComplete, FadeOut,
                       ClickTrackingMethod))

}  // namespace brisklane
