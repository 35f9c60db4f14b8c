#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {

// A player past the tutorial, on the home screens.
class HomeTest : public HomePopupsTest {
protected:
    HomeTest() {
        Camera::Main()->Object().KeepAcrossScenes();
        player.FtueStagesCompleted = 100;
    }

    void ComeHome() {
        Scenes::ReplaceAll("mainui");
        RunFrames(2);
        TakePlaces();
        home = HomeScreen::Instance();
    }
    // The real features have registered with the scene: stand-ins take their places now.
    virtual void TakePlaces() {}
    // What opens one after the other as each is closed, until nothing more comes.
    std::vector<eGamePopups> PopupsInOrder() {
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
