/*
 * Clears what belongs to a player and takes the game back to its first scene. Deleting and
 * restarting are separate steps, so an account can also be changed without wiping the device's
 * data.
 */
#include "social/accounts/AccountReset.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/IRefreshData.h"
#include "game/interfaces/Consent.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/OpenOrders.h"

namespace brisklane {

void RestartGame() {
    const WeakRef profiles = CloudProfileDataManager::Instance();
    if (profiles) profiles->LocalProgressDiscarded();
    // Must come before the scenes are replaced, as it calls objects found in the present ones.
    for (IRefreshData* one : Scenes::FindAll<IRefreshData>(true)) one->OnRefreshData();
    Scenes::ReplaceAll("splash");
}

void DeletePlayerData() {
    CustomDataManager::Instance()->Delete();
    OpenOrders::DeleteOtherPreferences();
    // Saves after the preferences are deleted, so that their removal is written too.
    Preferences::Save();
    Consent::Get().Reset();
    LocalDataManager::Instance().Init();
    if (const WeakRef profiles = CloudProfileDataManager::Instance()) profiles->ProfileReplaced();
    CurrentPlayer::Instance().Delete();
}

}  // namespace brisklane
