#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class AppUpdatePopup : public BasePopup {
public:
    // A forced update can't be closed, because the game doesn't work without it.
    static void Open(const std::string& releaseNotes, bool forceUpdate);

    void InitData() override;
    void OnDownload();
    void ClosePopup(bool playSound) override;

    WeakRef<Label> textMain;
    WeakRef<SceneObject> closeButton, updateButton;
};
BOOST_DESCRIBE_STRUCT(AppUpdatePopup, (BasePopup), (textMain, closeButton, updateButton, OnDownload))

}  // namespace brisklane
