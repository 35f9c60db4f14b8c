/*
 * Runs the rows of a reward popup from setup to landing. SetReward decides which items there are,
 * BuildRows adds them one by one and then offers the bonus, and CollectRows lets them fly. Before
 * that, the subclass calls RemoveUnearnedBonus. All steps rely on one order: the first
 * items.size() rows are the reward, and those after them are the bonus.
 */
#include "meta_shell/rewards/RewardPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/motion/Flights.h"
#include "game/interfaces/Ads.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

constexpr int maxPerLine = 4;
constexpr Vec2 cell{235, 270};
// A few rewards are drawn larger, so that they don't look lost on the stage.
constexpr float sizeOfOne = 1.75f;
constexpr float sizeOfTwo = 1.35f;

// Rounds the number of lines up and shares the rest among the lines that are left. Seven rows need
// two lines: (7 + 1) / 2 = 4 in the upper one, then 3. Five give 3 and 2, and zero gives no
// places.
std::vector<Vec2> RewardPositions(int count) {
    const int lines = (count + maxPerLine - 1) / maxPerLine;
    std::vector<Vec2> places;
    for (int line = 0; line < lines; ++line) {
        // If not all lines have the same length, the upper ones are longer.
        const int inLine = (count - static_cast<int>(places.size()) + lines - line - 1) / (lines - line);
        // Centres each line: three in a line stand at x = -235, 0 and 235. Two lines stand at y =
        // 135 and -135.
        for (int i = 0; i < inLine; ++i)
            places.push_back(Vec2{static_cast<float>(i) - static_cast<float>(inLine - 1) / 2,
                                  static_cast<float>(lines - 1) / 2 - static_cast<float>(line)} *
                             cell);
    }
    return places;
}

GrantedReward RewardPopup::Sample() {
    return GrantReward({.CoinReward = 1500,
                        .Boosters = {{BoostType::Shovel, 2}, {BoostType::Hand, 1}},
                        .InfiniteBoosters = {{BoostType::Rainbow, 1800}},
                        .InfiniteLivesDuration = 3600});
}

void RewardPopup::SetReward(const GrantedReward& reward, RewardBonus offered) {
    items = reward.Items();
    bonus = std::move(offered);
    // Without a placement or a ready video, bonusItems stays empty, and then BuildRows neither
    // adds bonus rows nor offers the ad.
    if (!bonus.placement.empty() && RewardedAds::Get().IsRewardedVideoAvailable(bonus.placement))
        bonusItems = RewardItems(bonus.reward);
    adBtn->SetActive(false);
}

// --- the rows

Routine RewardPopup::BuildRows() {
    const std::size_t count = items.size() + bonusItems.size();
    rewardParent->SetScale(count == 1 ? sizeOfOne : count == 2 ? sizeOfTwo : 1);
    for (const RewardItem& item : items) {
        AddRow(item, false);
        co_await RealSeconds(waitTime);
    }
    for (const RewardItem& item : bonusItems) {
        AddRow(item, true);
        co_await RealSeconds(waitTime);
    }
    // Comes last because Unlock goes through the finished rows of the bonus.
    if (!bonusItems.empty()) OfferBonus();
}

void RewardPopup::AddRow(const RewardItem& item, bool isBonus) {
    // Counts the bonus from the start, so rows that are already there needn't move when it is
    // added.
    const std::vector<Vec2> places = RewardPositions(static_cast<int>(items.size() + bonusItems.size()));
    SceneObject& made = *row.Create(rewardParent.Get());
    auto& shown = made.Need<RewardRow>();
    shown.Show(item, isBonus ? "{0}" : BoosterCount());
    shown.SetLocked(isBonus);
    // The size before the push is the index of the new row, and so of its place.
    ShowRow(made, places[rows.size()]);
    rows.push_back(&shown);
}

void RewardPopup::ShowRow(SceneObject& made, Vec2 place) { made.SetPosition(place); }

void RewardPopup::RemoveUnearnedBonus() {
    // The offer ends in either case, so the ad can't be started while the rows leave.
    ad.End();
    if (bonusEarned) return;
    for (std::size_t i = items.size(); i < rows.size(); ++i) rows[i]->Object().SetActive(false);
    // The minimum keeps resize from adding empty references if fewer rows than items have been
    // made.
    rows.resize(std::min(rows.size(), items.size()));
}

Routine RewardPopup::CollectRows() {
    // The popup is held weakly, since the last flight may land after it has gone.
    const Flights flights([self = WeakRef(this)] {
        if (self) self->Collected();
    });
    for (const WeakRef<RewardRow> shown : rows) {
        // The flight starts from the icon, so the row is hidden only afterwards.
        FlyReward(shown->Item(), shown->icon->Object(), flights.Add());
        shown->Object().SetActive(false);
        co_await RealSeconds(waitTimeBetweenItems);
    }
}

// --- the bonus

void RewardPopup::OfferBonus() {
    // Takes a copy of the reward and holds the popup weakly: a player who has watched the ad gets
    // the bonus even if the popup is gone, and only the unlocking of the rows is skipped.
    const auto earned = [self = WeakRef(this), reward = bonus.reward] {
        {
            const SaveTransaction watched;
            Player().VideoRewardBoxAdSeen();
            const GrantedReward given = GrantReward(reward);
            if (self) self->Unlock(given);
        }
        CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "ad_watch_reward_box", 0);
    };
    ad.Make({.placement = bonus.placement,
             .screen = "GenericBoxRewardPopup",
             .reported = "rewardboxpopup",
             .earned = earned,
             .show = [this](bool isThere) { adBtn->SetActive(isThere); }});
}

void RewardPopup::Unlock(const GrantedReward& earned) {
    bonusEarned = true;
    ad.End();
    // With three items, row 3 shows the bonus item 0. The granted items must therefore come in the
    // same order as those offered in SetReward.
    for (std::size_t i = items.size(); i < rows.size(); ++i) {
        rows[i]->Show(earned.Items()[i - items.size()]);
        rows[i]->SetLocked(false);
    }
}

}  // namespace brisklane
