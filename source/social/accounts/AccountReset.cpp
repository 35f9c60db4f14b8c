#include "social/accounts/AccountReset.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/IRefreshData.h"
#include "game/neighbours/Consent.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/WhoPlays.h"

namespace brisklane {

void StartAnew() {
    const Ref profiles = CloudProfileDataManager::Instance();
    if (profiles) profiles->LocalProgressGivenUp();
    for (IRefreshData* one : Scenes::FindAll<IRefreshData>(true)) one->OnRefreshData();
    Scenes::LoadAlone("splash");
}

void ForgetPlayer() {
    CustomDataManager::Instance()->Delete();
    Preferences::DeleteAll();
    Preferences::Save();
    Consent::Get().Reset();
    LocalDataManager::Instance().Init();
    if (const Ref profiles = CloudProfileDataManager::Instance()) profiles->ProfileReplaced();
    WhoPlays::Instance().Delete();
}

}  // namespace brisklane
