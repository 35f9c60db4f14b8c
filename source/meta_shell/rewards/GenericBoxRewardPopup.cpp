/*
 * Shows a reward that comes out of a chest, in steps that code and animator take in turn. Open
 * packs the content and InitData unpacks it. RewardInit builds the rows and then enables the tap
 * button; OnTap triggers "BannerExit", StayStateComplete sends the rows flying, Collected triggers
 * "Exit", and CloseRewardPopup closes.
 */
#include "meta_shell/rewards/GenericBoxRewardPopup.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericBoxRewardPopup);

namespace {

// The popup's arguments, with the bonus split into two fields. Open fills them by position, so a
// change of their order must be made there too.
struct Contents {
    GrantedReward reward;
    std::function<void()> closed;
    GenericRewardData bonus;
    std::string placement;  // of the ad for the bonus
    WeakRef<SceneObject> chest;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (reward, closed, bonus, placement, chest))

constexpr float secondsToMove = 0.25f;  // as long as the animator's state "Continue"

eGamePopups PopupOf(RewardChest chest) {
    return chest == RewardChest::Gold     ? eGamePopups::GOLD_CHEST_BOX_REWARD
           : chest == RewardChest::Silver ? eGamePopups::SILVER_CHEST_BOX_REWARD
                                          : eGamePopups::BRONZE_CHEST_BOX_REWARD;
}

}  // namespace

void GenericBoxRewardPopup::Open(RewardChest chest, Content content, PopupOptions options) {
    Open(PopupOf(chest), std::move(content), options);
}

void GenericBoxRewardPopup::Open(eGamePopups popup, Content content, PopupOptions options) {
    PopupManager::Open(popup,
                       PackArguments(Contents{content.reward, std::move(content.closed), content.bonus.reward,
                                              content.bonus.placement, content.chest}),
                       options);
}

const PopupSample sample({eGamePopups::BRONZE_CHEST_BOX_REWARD, eGamePopups::SILVER_CHEST_BOX_REWARD,
                          eGamePopups::GOLD_CHEST_BOX_REWARD},
                         [](eGamePopups popup) { GenericBoxRewardPopup::Open(popup, {RewardPopup::Sample()}); });

void GenericBoxRewardPopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    CallAfterClosing(given.closed);
    SetReward(given.reward, {given.bonus, given.placement});
    // Stays hidden until Build has made all rows; an earlier tap would start the exit while rows
    // are still being added.
    tapButton->SetActive(false);
    SoundBase::PlayOneShot(&SoundBase::RewardBoxOpen);
    if (given.chest) Continue(given.chest);
}

void GenericBoxRewardPopup::Continue(const WeakRef<SceneObject>& chest) {
    Object().Need<Animator>().Play("Continue");
    // The box is the parent of the spawn point, so the point from which rows start moves and
    // scales along with it.
    SceneObject& box = *spawnP->Parent();
    // Must be read before the box jumps onto the other chest, because the tween brings it back
    // here.
    const Vec2 place = box.Position();
    box.SetWorldPosition(chest->WorldPosition());
    // Makes the box look as wide as the chest it replaces: a chest 150 wide and a box 300 wide
    // give a scale of 0.5, which then grows to 1.
    box.SetScale(chest->LocalRect().size.x / box.Child(0).LocalRect().size.x);
    Tween::Move(box, place, secondsToMove, {.ease = Ease::InQuad, .unscaled = true});
    Tween::Scale(box, {1, 1}, secondsToMove, {.unscaled = true});
    // Like all popups, this one appears in the next frame.
    CallLater(0, [chest] {
        // Hiding it right away would leave a frame without either chest. The reference is weak, as
        // the chest may be gone by then.
        if (chest) chest->SetActive(false);
    });
}

void GenericBoxRewardPopup::SoundBoxOpen() { SoundBase::PlayOneShot(&SoundBase::giftBoxOpen); }
void GenericBoxRewardPopup::RewardInit() { StartRoutine(Build()); }

Routine GenericBoxRewardPopup::Build() {
    co_await BuildRows();
    // The last row is still on its way when BuildRows ends, so this waits for as long as its tween
    // takes.
    co_await RealSeconds(timeToReachPanel);
    tapButton->SetActive(true);
}

void GenericBoxRewardPopup::ShowRow(SceneObject& made, Vec2 place) {
    // The world position puts the row at the spawn point whatever its parent is; the tween then
    // leads it to its place in the grid.
    made.SetWorldPosition(spawnP->WorldPosition());
    made.SetScale(0.2f);
    Tween::Move(made, place, timeToReachPanel, {.ease = Ease::OutBack, .unscaled = true});
    Tween::Scale(made, {1, 1}, timeToReachPanel, {.ease = Ease::OutBack, .unscaled = true});
}

void GenericBoxRewardPopup::OnTap() {
    tapButton->SetActive(false);
    // Must come before CollectRows, or a bonus that was not earned would fly away with the rest.
    RemoveUnearnedBonus();
    Object().Need<Animator>().SetTrigger("BannerExit");
}

void GenericBoxRewardPopup::StayStateComplete() { StartRoutine(CollectRows()); }
void GenericBoxRewardPopup::Collected() { Object().Need<Animator>().SetTrigger("Exit"); }

void GenericBoxRewardPopup::CloseRewardPopup() { ClosePopup(true); }

}  // namespace brisklane
