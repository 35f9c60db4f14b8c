#include "progression/season_pass/BattlePassIcon.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "progression/CollectBar.h"
#include "progression/FlyIntoIcon.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassIcon);

namespace {

// Stops a tutorial about a season that is over.
void StopTutorial() {
    constexpr eUnforcedFtueEvent lessons[] = {eUnforcedFtueEvent::OnBattlePassIntro1,
                                              eUnforcedFtueEvent::OnBattlePassIntro2};
    if (!std::ranges::count(lessons, HomeTutorial::Get().CurrentTutorial())) return;
    HomeTutorial::Get().StopTutorial();
    for (const auto lesson : lessons) Player().UnforcedFtueEventComplete(lesson);
}

}  // namespace

void BattlePassIcon::Initialize() {
    HomePopups<HomeTurn::SeasonPass>::Register();
    EventItems<ItemEvent::SeasonPass>::Register();
    Pass().RoundChanged.Add(this, &BattlePassIcon::OnRoundChanged);
    PassSale::Instance().Sold.Add(WeakRef<WeakRefTarget>(this), [this] { UpdateIcon(false); });  // adds more rewards
    Object().SetActive(false);
}

void BattlePassIcon::Init() {
    Pass().LoadBundle().WhenDone([self = WeakRef(this)] {
        if (self) self->CheckPass();
    });
}

void BattlePassIcon::CheckPass() {
    isNew = Pass().CheckActivePass();
    // If the player has just completed a level, its tickets fly in first.
    if (!MetaIngameDataBridge::Instance().LevelCompleted || Count() == 0) Pass().UpdateCollectedTarget();
    UpdateIcon(isNew);
}

// Called when the season changes while the player is at the hub.
void BattlePassIcon::OnRoundChanged() {
    StopTutorial();
    while (picture->ChildCount() > 0) picture->Child(0).Destroy();  // the new season has its own image
    Init();
    PopupManager::WhenFree(*this, ShowEndOfSeason);
}

// --- tickets from a completed level

int BattlePassIcon::Count() {
    const bool takes = Pass().IsBattlePassActive() && !Pass().IsPiggyFull();
    return takes ? std::max(0, Pass().PendingCollectedTarget.Get()) : 0;
}

Sprite BattlePassIcon::Picture() { return Pass().TicketIcon(); }

void BattlePassIcon::Collect(SceneObject& start, std::function<void()> landed) {
    FlyIntoIcon(Picture(), Count(), start, Object(), *bar, [self = WeakRef(this), landed = std::move(landed)] {
        if (self) self->CollectTickets();
        landed();
    });
}

void BattlePassIcon::CollectTickets() {
    bar->GrowTo(Pass().CollectedTarget() + Pass().PendingCollectedTarget);
    if (Pass().UpdateCollectedTarget() > 0) CallLater(1, [this] { UpdateIcon(true); });
}

bool BattlePassIcon::OpenPending(const HomeArrival& arrival) {
    const bool hasEnded = ShowEndOfSeason();
    if (!Pass().IsBattlePassActive()) {
        // The season's bundle may still be loading. Add the tickets now, because those of the next level replace them.
        Pass().UpdateCollectedTarget();
        return false;
    }
    if (Count() > 0) CollectTickets();  // they haven't flown in yet
    if (isNew) {
        // Don't announce the season after a lost level, nor again at each start until the player wins.
        if ((arrival.isLaunch || arrival.levelWon) && Pass().AnnouncedSeason.Get() != Pass().EventId()) {
            Pass().AnnouncedSeason = Pass().EventId();
            OpenPassPopup(eGamePopups::BATTLE_PASS_START_POPUP);
        }
        return !hasEnded && HomeTutorial::Get().StartTutorial(eUnforcedFtueEvent::OnBattlePassIntro1, 0);
    }
    // The tutorial opens the pass to show a waiting free reward. Don't start it while another popup is open.
    if (Pass().free.pending.Items().empty() || PopupManager::Instance()->IsPopupOpenedOrOpening() ||
        !HomeTutorial::Get().StartTutorial(eUnforcedFtueEvent::OnBattlePassIntro2, 0.1))
        return false;
    BattlePassPopup::Open();
    return true;
}

// --- appearance

void BattlePassIcon::UpdateIcon(bool tierOpened) {
    Object().SetActive(Pass().IsBattlePassActive());
    if (!Pass().IsBattlePassActive()) return;
    const int rewards = Pass().PendingRewardToCollect();
    ShowImage(rewards > 0);
    countObj->SetActive(rewards > 0);
    countText->text = std::to_string(rewards);
    showsOpen = tierOpened && !Pass().IsPiggyFull();
    const bool isLocked = rewards == 0 && !Pass().IsPremiumPassActivated();  // the piggy bank, without the pass
    const char* state = Pass().IsPiggyCollected()  ? "strPassFinished"
                        : Pass().IsPiggyFull()     ? isLocked ? "strPassBankFull" : "strPassClaim"
                        : showsOpen && rewards > 0 ? "strPassOpen"
                                                   : nullptr;
    stateText->Object().SetActive(state);
    bar->Object().SetActive(!state);
    if (state) stateText->text = LanguageManager::Instance().GetTextFromID(state);
    bar->Show(Pass().CollectedTarget(), Pass().Target());
    if (!Pass().IsPiggyFull()) RewardedAds::Get().LoadRewardedAd(AdPlacement::BattlePassTicketDoubler);
}

// The doubler may end while the player is at the hub.
Routine BattlePassIcon::FollowDoubler() {
    for (;;) {
        tag2x->SetActive(Pass().IsTicketDoublerActivated());
        co_await Seconds(1);
    }
}

void BattlePassIcon::ShowImage(bool hasRewards) {
    if (picture->ChildCount() == 0) CreateFromPassBundle("HomeSkeletalIcon", *picture);
    const char* clip = Pass().IsPiggyFull() ? "piggybank_bonus" : hasRewards ? "beckon" : "pulse";
    auto* clips = picture->GetInChildren<ClipPlayer>();
    if (!clips || clips->autoPlay == clip) return;
    clips->autoPlay = clip;  // also plays when the icon is shown again
    clips->Play(clip);
}

void BattlePassIcon::OnTapped() {
    if (Pass().IsPiggyCollected())
        TextFeedbackManager::ShowToast("strBattlePassFinishInfo");
    else
        BattlePassPopup::Open(showsOpen);
}

}  // namespace brisklane
