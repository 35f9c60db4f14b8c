/*
 * Shows one configured announcement with its texts, image and gift. The gift is granted before the
 * popup is queued, and the granted items travel with the announcement in the popup's arguments,
 * from which InitData fills the view. Collecting therefore only animates what the player already
 * owns and then closes the popup.
 */
#include "meta_shell/news/AppAnnouncementPopup.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/InLanguage.h"
#include "meta_shell/news/ImageCache.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(AppAnnouncementPopup);

namespace {

// What Open packs and InitData unpacks. Both must use this same type.
struct Contents {
    AppAnnouncementData data;
    GrantedReward gift;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (data, gift))

std::string TextIn(const std::vector<LangStringList>& texts) {
    // Without a fitting language there is no entry, and the label becomes empty.
    const LangStringList* text = InLanguage(texts, &LangStringList::Language);
    return text ? text->Text : "";
}

}  // namespace

void AppAnnouncementPopup::OpenIfNew() {
    const AppAnnouncementData& data = *LoadedGameConfigurations::Instance().appAnnouncementData;
    Saved<std::string> seen("AppAnnouncementVersion");
    if (!data.ShowPopup || seen.Get() == data.Version) return;
    // Spans both the grant inside Open and the mark in `seen`, so that the gift and the note that
    // it was given belong to one transaction.
    const SaveTransaction once;
    const bool isTutorialRunning = Player().IsFtueRunning();
    if (!isTutorialRunning) Open(data);
    // During the tutorial nothing opens. The version is then marked as seen only if the message is
    // for old users; otherwise `seen` stays as it is and a later call tries again.
    if (!isTutorialRunning || data.ShowOldUserOnly) seen = data.Version;
}

void AppAnnouncementPopup::Open(const AppAnnouncementData& data, PopupOptions options) {
    // GrantReward runs while the arguments are built, so each call of Open grants the gift again.
    // OpenIfNew is what limits it to once per version.
    PopupManager::Open(eGamePopups::APP_ANNOUNCEMENT_POPUP, PackArguments(Contents{data, GrantReward(data.Rewards)}),
                       options);
}

const PopupSample sample({eGamePopups::APP_ANNOUNCEMENT_POPUP}, [](auto) {
    AppAnnouncementPopup::Open(*LoadedGameConfigurations::Instance().appAnnouncementData);
});

void AppAnnouncementPopup::InitData() {
    const auto [data, gift] = UnpackArguments<Contents>();
    headerTxt->text = TextIn(data.Titles);
    mainTxt->text = TextIn(data.Messages);
    for (const RewardItem& item : gift.Items()) row.Create(rewardParent.Get())->Need<RewardRow>().Show(item, "x{0}");

    // The rows were created just above, so the child count tells whether there is a gift. Exactly
    // one of the two buttons is shown.
    const bool isGift = rewardParent->ChildCount() > 0;
    rewardParent->SetActive(isGift);
    collectBtn->Object().SetActive(isGift);
    continueBtn->Object().SetActive(!isGift);
    infoImg->Object().SetActive(!data.ImageURL.empty());
    if (data.ImageURL.empty()) return;
    const Task<bool> showing = ImageCache::LoadImage(*infoImg, data.ImageURL);
    // The popup may be gone when the download ends, so the callback holds a weak reference and
    // checks it. A failed download hides the image.
    showing.WhenDone([image = infoImg, showing] {
        if (image && !showing.Result()) image->Object().SetActive(false);
    });
}

void AppAnnouncementPopup::OnCollect() {
    // A second tap would start a second routine and fly the rewards twice.
    collectBtn->interactable = false;
    StartRoutine(Collect());
}

Routine AppAnnouncementPopup::Collect() {
    // Starts one flight after another. With three rows and a wait of 0.1, the popup closes about
    // 0.3 seconds after the tap.
    for (std::size_t i = 0; i < rewardParent->ChildCount(); ++i) {
        const auto& shown = rewardParent->Child(i).Need<RewardRow>();
        FlyReward(shown.Item(), shown.icon->Object(), {});
        co_await RealSeconds(waitTimeBetweenItems);
    }
    // Calls the base class directly, because the override below does nothing when
    // `closeButtonVisible` is false.
    BasePopup::ClosePopup(true);
}

void AppAnnouncementPopup::OnContinue() { BasePopup::ClosePopup(true); }

// Blocks closing from outside if the popup has no close button. The collect and continue buttons
// bypass this check.
void AppAnnouncementPopup::ClosePopup(bool playSound) {
    if (closeButtonVisible) BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
