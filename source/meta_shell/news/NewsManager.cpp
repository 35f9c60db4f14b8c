/*
 * Reads the articles that ship as game content and keeps track of their gifts. The manager parses
 * the document once, when it is constructed, and the articles themselves then answer questions
 * about age, reward and collection. Whether a gift was taken lives in the profile under the
 * article's id, not in the article, so copies of an article agree. A separate check of the file
 * logs mistakes in its contents.
 */
#include "meta_shell/news/NewsManager.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>
#include <set>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/Suggest.h"
#include "game/config/DocumentErrors.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The root of the JSON file. It is outside the unnamed namespace, because the macro at the end
// refers to it by its qualified name.
struct NewsDocument {
    std::vector<NewsTopic> Topics;
};
BOOST_DESCRIBE_STRUCT(NewsDocument, (), (Topics))

namespace {

// Returns an empty text if the gift is valid. The accepted names are "Gems" and those of the
// booster kinds, compared exactly.
std::string FindError(const NewsRewardItem& gift) {
    std::vector<std::string_view> names{"Gems"};
    for (const BoostKind& kind : BoostKinds()) names.push_back(boost::describe::enum_to_string(kind.Type, "?"));
    if (std::ranges::count(names, gift.RewardType) == 0)
        return fmt::format("there is no gift \"{}\"; {}", gift.RewardType, Suggest(gift.RewardType, names));
    return gift.Quantity < 1 ? fmt::format("Quantity is {}, but must be at least 1", gift.Quantity) : "";
}

std::string FindError(const NewsItem& item) {
    const bool isImage = item.Category == eNewsItemCategory::imageURL;
    return isImage && !item.ItemValue.starts_with("https://") ? "the address of an image must begin with https://" : "";
}

const FileCheck check("news/topics.json", [](const std::string& text) {
    const auto news = FromJson<NewsDocument>(text);
    std::set<std::string> ids;
    // Paths count from 0, as in the JSON: a mistake in the third item of the second article is
    // reported at Topics.1.ItemList.2.
    for (std::size_t number = 0; const NewsTopic& topic : news.Topics) {
        const std::string path = fmt::format("Topics.{}", number++);
        const auto checkAll = [&path](const char* list, const auto& items) {
            for (std::size_t index = 0; const auto& item : items) {
                // The type of the item selects the overload of FindError, so one lambda serves
                // both lists.
                const std::string error = FindError(item);
                if (!error.empty()) LogWarning("{}.{}.{}: {}", path, list, index, error);
                ++index;
            }
        };
        checkAll("RewardList", topic.RewardList);
        checkAll("ItemList", topic.ItemList);
        // The ids are profile keys and also identify panels in the inbox. A shared id would make
        // two articles share one collected state.
        if (topic.TopicID.empty() || !ids.insert(topic.TopicID).second)
            LogWarning("{}.TopicID: each article needs its own id", path);
        if (topic.ItemList.empty()) LogWarning("{}.ItemList: the article is empty", path);
    }
    return ToValue(news);
});

}  // namespace

UtcTime NewsTopic::ArrivalTime() const {
    // The first call stores the current time, and later calls reuse it. If that was day 10, an
    // article from day 3 arrived on day 10, and one from day 20 on day 20.
    Saved<PastTime> firstRead("NewsFirstAsked");
    if (!firstRead.Get()) firstRead = PastTime(Clock::UtcNow());
    return std::max(CreatedOn.at, *firstRead.Get());
}

// Changing the id of a published article makes its gift collectable again.
bool NewsTopic::IsCollected() const { return Saved<bool>(TopicID.c_str()); }

GenericRewardData NewsTopic::Reward() const {
    GenericRewardData reward;
    for (const auto& [type, quantity] : RewardList) {
        // Coins add up, so entries of 50 and 20 give 70. Each booster entry is kept separately,
        // even if the type repeats.
        if (type == "Gems")
            reward.CoinReward += quantity;
        else
            reward.Boosters.push_back({GetBoostTypeFromStr(type), quantity});
    }
    return reward;
}

GrantedReward NewsTopic::Collect() const {
    // This check makes a second call harmless: it grants and logs nothing.
    if (IsCollected()) return {};
    const GenericRewardData reward = Reward();
    // Covers the mark and the grant together, so that neither is meant to be saved without the
    // other.
    const SaveTransaction once;
    Saved<bool>(TopicID.c_str()) = true;
    const GrantedReward given = GrantReward(reward);
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "news_and_inbox", 0);
    return given;
}

NewsManager::NewsManager() {
    const std::optional<std::string> text = Content::Text("news/topics");
    // If the text is missing or can't be parsed, the list stays empty and the game goes on without
    // news.
    CatchAndLog("reading the news", [&] {
        if (text) TopicList = FromJson<NewsDocument>(*text).Topics;
    });
}

int NewsManager::NewsItemCountWithRewardToCollect() const {
    // Articles without rewards are never marked as collected, so they have to be left out
    // explicitly.
    return static_cast<int>(std::ranges::count_if(
        TopicList, [](const NewsTopic& topic) { return !topic.RewardList.empty() && !topic.IsCollected(); }));
}

}  // namespace brisklane

RECORD_JSON(brisklane::NewsDocument)
