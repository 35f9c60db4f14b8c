#include "meta_shell/MainUI.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/MetaIngameDataBridge.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(MainUI);

Event<> MainUI::OnStartUpOver;

void MainUI::Initialize() {
    const auto playMusic = [] { MusicBase::Instance()->Play(MusicBase::Instance()->ExternalBg, true); };
    if (MusicBase::Instance())
        playMusic();
    else
        MusicBase::Init(playMusic);
    if (!LivesManager::Instance()) SceneObject::Create("LivesManager").Add<LivesManager>();
    LoadingPanel->SetActive(false);
    ActivateFadeLayer();
}

void MainUI::Start() {
    if (!Scenes::IsLoaded("Loading")) Scenes::LoadInBackground("Loading");
    StartRoutine(Arrive());
}

Routine MainUI::Arrive() {
    co_await NextFrame();
    if (!std::exchange(MetaIngameDataBridge.LoadingMetaFromGame, false)) OnStartUpOver();
    DeactivateFadeLayer();
    if (!LocalDataManager::Instance().UserData.IsFtueRunning() && DailyLoginPopup::IsDue()) DailyLoginPopup::Open();
    AppAnnouncementPopup::OpenIfNew();
}

void MainUI::ActivateFadeLayer() { fadeLayer->catchesTouches = true; }
void MainUI::DeactivateFadeLayer() { fadeLayer->catchesTouches = false; }

}  // namespace brisklane
