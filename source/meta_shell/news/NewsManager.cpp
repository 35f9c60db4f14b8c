#include "meta_shell/news/NewsManager.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Content.h"
#include "engine/core/DateTimeJson.h"
#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

struct NewsDocument {
    std::vector<NewsTopic> Topics;
};
BOOST_DESCRIBE_STRUCT(NewsDocument, (), (Topics))

UtcTime NewsTopic::ArrivalTime() const {
    Saved<PastTime> firstRead("NewsFirstAsked");
    if (!firstRead.Get()) firstRead = PastTime(Clock::UtcNow());
    return std::max(CreatedOn.at, *firstRead.Get());
}

bool NewsTopic::IsCollected() const { return Saved<bool>(TopicID.c_str()); }

GenericRewardData NewsTopic::Reward() const {
    GenericRewardData reward;
    for (const auto& [type, quantity] : RewardList) {
        if (type == "Gems")
            reward.CoinReward += quantity;
        else
            reward.Boosters.push_back({GetBoostTypeFromStr(type), quantity});
    }
    return reward;
}

GrantedReward NewsTopic::Collect() const {
    if (IsCollected()) return {};
    const GenericRewardData reward = Reward();
    const SaveTransaction once;
    Saved<bool>(TopicID.c_str()) = true;
    const GrantedReward given = GrantReward(reward);
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "news_and_inbox", 0);
    return given;
}

NewsManager::NewsManager() {
    const std::optional<std::string> text = Content::Text("news/topics");
    CatchAndLog("reading the news", [&] {
        if (text) TopicList = FromJson<NewsDocument>(*text).Topics;
    });
}

int NewsManager::NewsItemCountWithRewardToCollect() const {
    return static_cast<int>(std::ranges::count_if(
        TopicList, [](const NewsTopic& topic) { return !topic.RewardList.empty() && !topic.IsCollected(); }));
}

}  // namespace brisklane

RECORD_JSON(brisklane::NewsDocument)
