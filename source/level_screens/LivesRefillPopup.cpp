#include "level_screens/LivesRefillPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(LivesRefillPopup);

namespace {

int Cost() { return LoadedGameConfigurations::Instance().miscellaneousConfigs->MaxLivesCost; }

}  // namespace

void LivesRefillPopup::Open(PopupOptions options) { PopupManager::Open(eGamePopups::LIVES_REFILL, {}, options); }

void LivesRefillPopup::Start() { costText->text = std::to_string(Cost()); }

void LivesRefillPopup::Update() {
    if (LivesManager::Instance()) timeText->text = LivesManager::Instance()->LivesTimeLeft();
}

void LivesRefillPopup::OnRefill() {
    if (!LocalDataManager::Instance().UserData.AddCoins(-Cost(), false, true))
        return PopupManager::Open(eGamePopups::SHOP_INGAME, {}, {.forceOpen = true});
    LivesManager::Instance()->CompleteLives();
    ClosePopup(true);
}

}  // namespace brisklane
