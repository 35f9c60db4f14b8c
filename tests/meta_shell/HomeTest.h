#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {

// A player on the home screens who has finished the tutorials.
class HomeTest : public HomePopupsTest {
protected:
    HomeTest() {
        Camera::Main()->Object().KeepAcrossScenes();
        player.FtueStagesCompleted = 100;
    }

    void LoadHome() {
        Scenes::ReplaceAll("mainui");
        RunFrames(2);
        InstallFakes();
        home = HomeScreen::Instance();
    }
    // Override this to replace features by fakes, after the scene has registered the real ones.
    virtual void InstallFakes() {}
    // Closes all popups one by one, and returns them in this order.
    std::vector<eGamePopups> CloseAllPopups() {
        std::vector<eGamePopups> seen;
        Run(2);
        for (; Top() != eGamePopups::NONE; Run(1)) {
            seen.push_back(Top());
            PopupManager::Instance()->TopPopup()->ClosePopup(false);
        }
        return seen;
    }
    SceneObject& OnHub(std::string_view path) { return *home->content->Object().Find(path); }

    WeakRef<HomeScreen> home;
};

}  // namespace brisklane
