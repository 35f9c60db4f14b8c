/*
 * Keeps the labels of the lives and the coins in step with the player's data. Start subscribes to
 * both change events and then fills the labels once, so they are right before the first change
 * arrives. A tap on the lives leads to the refill popup if there is something to refill.
 */
#include "meta_shell/TopBar.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "level_screens/LivesRefillPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(TopBar);

void TopBar::Start() {
    LocalDataManager::Instance().UserData.MainUIUpdateCallback.Add(this, &TopBar::UpdateCoins);
    if (LivesManager::Instance()) LivesManager::Instance()->LivesUIUpdate.Add(this, &TopBar::UpdateLives);
    UpdateCoins();
    UpdateLives();
}

void TopBar::UpdateCoins() { ShowCoins(LocalDataManager::Instance().UserData.CoinsCount); }
// Changes the label but not the balance. The next UpdateCoins replaces a lower count shown here
// with the real one.
void TopBar::ShowCoins(int count) { coinsText->text = std::to_string(count); }

void TopBar::UpdateLives() {
    const LivesManager* lives = LivesManager::Instance().Get();
    if (!lives) return;
    livesText->text = lives->IsInfiniteActive() ? "∞" : std::to_string(lives->LivesCount());
    // Infinite time comes first, then a full stock, and otherwise the time from LivesTimeLeft.
    livesTimeText->text = lives->IsInfiniteActive() ? lives->InfiniteTimeLeft()
                          : lives->IsLivesFull()    ? LanguageManager::Instance().GetTextFromID("strFull")
                                                    : lives->LivesTimeLeft();
}

void TopBar::OnLivesButton() {
    const LivesManager* lives = LivesManager::Instance().Get();
    if (!lives || lives->IsInfiniteActive() || lives->IsLivesFull()) return;
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    LivesRefillPopup::Open();
}

}  // namespace brisklane
