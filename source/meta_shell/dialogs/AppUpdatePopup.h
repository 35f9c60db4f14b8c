#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Tells of a newer version of the game and leads to the store.
class AppUpdatePopup : public BasePopup {
public:
    // A forced update never closes: the game can't go on without it.
    static void Open(const std::string& releaseNotes, bool forceUpdate);

    void InitData() override;
    void OnDownload();
    void ClosePopup(bool playSound) override;

    WeakRef<Label> textMain;
    WeakRef<SceneObject> closeButton;
};
BOOST_DESCRIBE_STRUCT(AppUpdatePopup, (BasePopup), (textMain, closeButton, OnDownload))

}  // namespace brisklane
