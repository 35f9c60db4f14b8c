/*
 * Plays the flights of a won level's rewards and reports when they are over. OnOpen takes the
 * results out of the bridge and sets the gift box back to its state before the level. Collect then
 * waits for the rewards, waits for the event items, closes the popup and calls `collected`.
 * Nothing is granted here: `shown` merely catches up with the profile, one landed star at a time.
 */
#include "meta_shell/home/StarCollectionNew.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/records/RewardsData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/EventItems.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/StarGiftBox.h"

namespace brisklane {

DESCRIBE_COMPONENT(StarCollectionNew);

namespace {

constexpr double waitTimeBetweenItems = 0.1;  // seconds
constexpr float countFades = 1;

// A group of flights, and a flag that is set when all of them have landed. The flag is shared, because the popup may be
// destroyed before that.
struct Landing {
    // Declared before `flights`, whose callback copies this pointer during initialization.
    std::shared_ptr<bool> all = std::make_shared<bool>(false);
    Flights flights{[all = all] { *all = true; }};
};

// Without items, the start object is hidden and no flight is added to the group.
template <class Items>
void CollectEventItems(Items& items, Image& start, const Flights& flights) {
    const int count = items.Count();
    start.Object().SetActive(count > 0);
    if (count <= 0) return;
    start.sprite = items.Picture();
    auto& number = start.Object().NeedInChildren<Label>();
    number.text = fmt::format("+{}", count);
    Tween::Fade(number.Object(), 0, countFades);
    items.Collect(start.Object(), flights.Add());
    // Disable only the image. Deactivating the object would also hide the label, which is still
    // fading.
    start.SetEnabled(false);
}

int BoxSize() { return Rewards().StarBoxStarCount; }

}  // namespace

// The callback travels as the popup's argument, and Collect reads it back at the end.
void StarCollectionNew::Open(std::function<void()> collected) {
    PopupManager::Open(eGamePopups::STARS_COLLECTION, {std::move(collected)});
}

void StarCollectionNew::OnOpen(Completion cb, PopupData data) {
    additionalData = std::move(data);
    OnSettingParent();
    if (cb) cb();

    // Taking the stars out of the bridge also changes StarGiftBox::UpdateUserData, which from now
    // on shows the full progress from the profile. The reduced progress exists only in `shown`.
    const int stars = std::exchange(MetaIngameDataBridge::Instance().StarsEarned, 0);
    const GrantedReward reward = std::exchange(MetaIngameDataBridge::Instance().LevelReward, {});
    shown = StarBoxProgress::Before({Player().StarsCollected, Player().StackedStarBoxes}, stars, BoxSize());
    StarGiftBox::Instance()->Show(shown.stars, shown.boxes);
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
    StartRoutine(Collect(stars, reward));
}

void StarCollectionNew::OnClose(Completion cb) {
    Object().Destroy();
    if (cb) cb();
}

Routine StarCollectionNew::Collect(int stars, GrantedReward reward) {
    coinObj->SetActive(reward.Of(RewardKind::Coins).Amount > 0);
    supplyObj->SetActive(reward.Of(RewardKind::Supplies).Amount > 0);  // the league gives no supplies
    co_await FlyRewards(stars, reward);
    co_await FlyEventItems();
    // Close before the callback, because on arrival at the hub it opens the next popups.
    ClosePopup(false);
    if (const auto collected = Argument<std::function<void()>>()) collected();
}

// Hide each image as soon as its copies fly. Otherwise, the player would see one too many.
Routine StarCollectionNew::FlyRewards(int stars, GrantedReward reward) {
    TopHudManager& bar = *TopHudManager::Instance();
    SceneObject& above = PopupManager::Instance()->Object();
    std::optional<Landing> landing(std::in_place);
    // Keep the flag separately, because the group is dropped below, before the wait.
    const auto all = landing->all;
    // The stars may land after the popup or the box is gone, so both callbacks hold weak
    // references.
    const auto starLanded = [self = WeakRef(this)] {
        if (self) self->StarCollected();
    };
    // Once the last star has landed, the box shows the profile's own numbers again, whatever was
    // counted on the way.
    const auto allStarsLanded = [box = WeakRef(StarGiftBox::Instance())] {
        if (box) box->UpdateUserData();
    };
    TopHudManager::PlayGenericCollectItem(*starObj, landing->flights.Add(allStarsLanded), above,
                                          starObj->WorldPosition(), StarGiftBox::Instance()->StarTarget(), stars,
                                          starLanded);
    starObj->SetActive(false);
    co_await Seconds(waitTimeBetweenItems);
    bar.Counter(RewardKind::Supplies)
        .Collect(reward.Of(RewardKind::Supplies), *supplyObj, landing->flights.Add(), &above);
    supplyObj->SetActive(false);
    co_await Seconds(waitTimeBetweenItems);
    bar.Counter(RewardKind::Coins).Collect(reward.Of(RewardKind::Coins), *coinObj, landing->flights.Add(), &above);
    coinObj->SetActive(false);
    landing.reset();
    AWAIT(Until([all] { return *all; }));
}

Routine StarCollectionNew::FlyEventItems() {
    std::optional<Landing> landing(std::in_place);
    const auto all = landing->all;
    CollectEventItems(EventItems<ItemEvent::SeasonPass>::Get(), *battlePassObj, landing->flights);
    CollectEventItems(EventItems<ItemEvent::WeeklyQuest>::Get(), *questObj, landing->flights);
    landing.reset();
    // If there were no event items, the flag may already be set, and the popup can close without
    // waiting.
    if (!*all) AWAIT(Until([all] { return *all; }));
}

// Each star picks the sound variant by its number, starting at 0. With boxes of 10 and 9 stars
// shown, the next one leaves 0 stars and one more box, and that increase triggers the celebration.
void StarCollectionNew::StarCollected() {
    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::starBoxCollect, landedStars++));
    const int boxes = shown.boxes;
    shown.AddStar(BoxSize());
    StarGiftBox::Instance()->Show(shown.stars, shown.boxes);
    StarGiftBox::Instance()->StarBoxStarCollected(shown.boxes > boxes);
}

}  // namespace brisklane
