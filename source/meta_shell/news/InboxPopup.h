#pragma once

#include <map>
#include <optional>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneSingleton.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/BaseScreen.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class NewsItemPanel;

// Shows the news, and the lives that teammates have given. It is drawn over the home screens and below the popups. Its
// object is active in the scene, and hides itself.
class InboxPopup : public SceneInstance<InboxPopup, Duplicate::DestroyOldObject, BaseScreen> {
public:
    void OnScreenSelected() override {}
    void Open() { Object().SetActive(true); }
    void Close();
    // Returns the number of gifts and lives that can be collected.
    static int WaitingCount();

    void ToggleNewsDelegate(bool isOn);
    void CheckForFreeLivesButton(bool isOn);
    void GetFreeLivesDelegate();
    void ClaimLivesDelegate();

    WeakRef<SceneObject> basePanel, noInternetPanel;
    WeakRef<SceneObject> newsPanel, livesPanel;
    WeakRef<SceneObject> newsListContents;
    Template newsItemPanelPrefab;
    WeakRef<SceneObject> lifeCountIndicator, newsCountIndicator;  // each contains a label
    WeakRef<SceneObject> noNewsText, noLivesText, freeLivesBttn, claimLivesBttn;

    void Enabled() override;
    void Disabled() override;
    void Update() override;

private:
    void Initialize() override { Object().SetActive(false); }
    void UpdateLivesIndicator();
    void UpdateNewsIndicator();
    void UpdateNewsPanel();

    std::map<std::string, WeakRef<NewsItemPanel>> newsItems;  // by topic
    std::optional<AwayFromHub> cover;
};
BOOST_DESCRIBE_STRUCT(InboxPopup, (BaseScreen),
                      (basePanel, noInternetPanel, newsPanel, livesPanel, newsListContents, newsItemPanelPrefab,
                       lifeCountIndicator, newsCountIndicator, noNewsText, noLivesText, freeLivesBttn, claimLivesBttn,
                       Close, ToggleNewsDelegate, CheckForFreeLivesButton, GetFreeLivesDelegate, ClaimLivesDelegate))

class InboxIcon : public HomeIcon {
public:
    void OnTapped();

    WeakRef<SceneObject> badge;

    void Wake() override;
    void Init() override;
};
BOOST_DESCRIBE_STRUCT(InboxIcon, (HomeIcon), (badge, OnTapped))

}  // namespace brisklane
