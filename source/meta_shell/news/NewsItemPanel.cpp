/*
 * Builds the view of one article from templates and handles its gift. FillDetail copies the
 * article and creates the text, image and reward rows; it adds to what is there, so it is meant to
 * run once per panel. Later calls of UpdatePanel only renew the age. Collecting goes through the
 * article, which keeps the collected state in the profile, and the panel then switches to its
 * collected look.
 */
#include "meta_shell/news/NewsItemPanel.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/ScrollView.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/RewardRow.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "meta_shell/news/ImageCache.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(NewsItemPanel);

namespace {

std::string TextOf(const std::string& idOrText) { return LanguageManager::Instance().GetTextFromID(idOrText); }

}  // namespace

void NewsItemPanel::FillDetail(const NewsTopic& info) {
    // The other methods work on this copy, so it must be set before UpdatePanel and AddItem run.
    topic = info;
    headingTxt->text = TextOf(topic.TopicTitle);
    descriptionTxt->text = TextOf(topic.TopicSubTitle);
    UpdatePanel();
    for (const NewsItem& item : topic.ItemList) AddItem(item);

    for (const RewardItem& item : RewardItems(topic.Reward()))
        row.Create(rewardsPanel.Get())->Need<RewardRow>().Show(item);
    // Counts the rows just created. An article without rewards shows the letter icon and hides the
    // whole gift panel.
    const bool isGift = rewardsPanel->ChildCount() > 0;
    letterIconObj->SetActive(!isGift);
    giftIconObj->SetActive(isGift);
    rewardPanel->SetActive(isGift);
    // The article's blocks were appended after the gift panel, so it moves to the last place, such
    // as index 3 of 4 children.
    rewardPanel->SetSiblingIndex(newsContents->ChildCount() - 1);
    ShowCollected(topic.IsCollected());
}

void NewsItemPanel::UpdatePanel() {
    // Whole seconds, rounded down: 59.9 seconds count as 59.
    const auto age = std::chrono::floor<std::chrono::seconds>(Clock::UtcNow() - topic.ArrivalTime());
    timerTxt->text =
        LanguageManager::Instance().GetFormattedText("strChatMessageTimer", Utility::FormatTime(age.count(), false));
}

void NewsItemPanel::AddItem(const NewsItem& item) {
    // The picture template is the fallback for any category other than the first two.
    const Template& block = item.Category == eNewsItemCategory::heading     ? heading
                            : item.Category == eNewsItemCategory::paragraph ? paragraph
                                                                            : picture;
    LogInfo("{}", boost::describe::enum_to_string(item.Category, ""));
    SceneObject& made = *block.Create(newsContents.Get());
    made.name = item.ID;
    // A picture template must contain an image, and the other two a label. The image loads in the
    // background and doesn't hold up the rest of the article.
    if (item.Category == eNewsItemCategory::imageURL)
        ImageCache::LoadImage(made.NeedInChildren<Image>(true), item.ItemValue);
    else
        made.NeedInChildren<Label>(true).text = TextOf(item.ItemValue);
}

// The tick and the collected notice replace the rows and the button; the two sets are never shown
// together.
void NewsItemPanel::ShowCollected(bool collected) {
    giftTick->SetActive(collected);
    rewardsCollectedPanel->SetActive(collected);
    rewardsPanel->SetActive(!collected);
    collectBtn->SetActive(!collected);
}

void NewsItemPanel::OnToggle(bool open) {
    newsContents->SetActive(open);
    // The contents are activated first, so that the list scrolls to the opened article. Closing
    // doesn't scroll.
    if (auto* list = Object().GetInParents<ScrollView>(); list && open) list->Reveal(Object());
}

void NewsItemPanel::OnCollect() {
    // Empty if the gift was collected before, and then nothing flies.
    const GrantedReward gift = topic.Collect();
    // Pairs items with rows by position, so the rows from FillDetail must match the granted items
    // in order and number. `row` is a counter here and hides the template of that name.
    for (std::size_t row = 0; const RewardItem& item : gift.Items())
        FlyReward(item, rewardsPanel->Child(row++).Need<RewardRow>().icon->Object(), {});
    // The copy plays the animation, because the next line hides the original rows.
    CopyObject(*rewardsPanel).Need<Animator>().SetTrigger("Collect");
    ShowCollected(true);
}

}  // namespace brisklane
