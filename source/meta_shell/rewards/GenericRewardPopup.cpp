/*
 * Shows a reward next to a character whose animation fits the mood, and takes the gardener off the
 * hub meanwhile. InitData sets everything up, and the rows are built once the popup has opened.
 * The next button appears after the last row; OnNext starts the exit animation and the flights
 * together, and the popup closes when Collected is called.
 */
#include "meta_shell/rewards/GenericRewardPopup.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/interfaces/HomeScreens.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/home/MetaCharacterController.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericRewardPopup);

namespace {

constexpr float untilGardenerLeaves = 0.2f;

// Open fills this by position, so the order of the fields matters. The mood travels as an int.
struct Contents {
    GrantedReward reward;
    std::string title;
    int mood = 0;
    std::function<void()> closed;
    GenericRewardData bonus;
    std::string placement;  // of the ad for the bonus
};
BOOST_DESCRIBE_STRUCT(Contents, (), (reward, title, mood, closed, bonus, placement))

}  // namespace

void GenericRewardPopup::Open(Content content, PopupOptions options) {
    PopupManager::Open(
        content.popup,
        PackArguments(Contents{content.reward, content.title, static_cast<int>(content.mood), std::move(content.closed),
                               content.bonus.reward, content.bonus.placement}),
        options);
}

const PopupSample sample({eGamePopups::GENERIC_REWARD_POPUP, eGamePopups::QUEST_REWARD_POPUP}, [](eGamePopups popup) {
    GenericRewardPopup::Open({.reward = RewardPopup::Sample(),
                              .title = LanguageManager::Instance().GetTextFromID("strDailyGift"),
                              .popup = popup});
});

void GenericRewardPopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    reward = given.reward;
    closed = given.closed;
    CallAfterClosing(closed);
    bannerTxt->text = given.title;
    // The mood is the index: Cheers plays name 0 and Greets name 1. If the template lists too few
    // names, at() throws.
    dervoCharacter->Play(characterAnimNames.at(static_cast<std::size_t>(given.mood)), true);
    if (confetti) confetti->SetActive(given.mood == static_cast<int>(Mood::Cheers));
    HideHubGardener();
    SetReward(reward, {given.bonus, given.placement});
    nextBtn->Object().SetActive(false);  // shown when all rows are there
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

// Hides the gardener at the hub, because she is also part of this popup.
void GenericRewardPopup::HideHubGardener() {
    const WeakRef own = MetaCharacterController::Instance();
    // An active character of the controller comes first; otherwise the gardener of the murals is
    // taken, if there is one.
    SceneObject* gardener = own && own->Object().IsActiveSelf() ? &own->Object() : Murals::Get().Gardener();
    // If she is already hidden, hubGardener stays empty, so closing this popup doesn't show
    // someone it never hid.
    if (!gardener || !gardener->IsActiveSelf()) return;
    hubGardener = gardener;
    hubGardener->SetActive(false);
    // Brings her back even if the popup closes without OnNext. After OnNext this is a second call,
    // which changes nothing.
    OnClosing([this] { ShowHubGardener(); });
}

void GenericRewardPopup::ShowHubGardener() const {
    if (hubGardener) hubGardener->SetActive(true);
}

void GenericRewardPopup::OnPopupOpenComplete() { StartRoutine(Build()); }

Routine GenericRewardPopup::Build() {
    co_await BuildRows();
    // Only now, so that CollectRows never runs while rows are still being added.
    nextBtn->Object().SetActive(true);
}

void GenericRewardPopup::OnNext() {
    // A second tap would start CollectRows again and let the same rows fly twice.
    nextBtn->interactable = false;
    RemoveUnearnedBonus();
    Object().Need<Animator>().SetTrigger("Exit");
    // She returns shortly after the exit animation has started, without waiting for the rows to
    // land.
    CallLater(untilGardenerLeaves, [this] { ShowHubGardener(); });
    StartRoutine(CollectRows());
}

void GenericRewardPopup::Collected() { ClosePopup(true); }

}  // namespace brisklane
