#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Singleton.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

enum class eNewsItemCategory { heading, paragraph, imageURL };
BOOST_DESCRIBE_ENUM(eNewsItemCategory, heading, paragraph, imageURL)

// Part of an article: a text, or the address of a picture. Texts may be ids of the game's tables.
struct NewsItem {
    std::string ID;
    eNewsItemCategory Category = eNewsItemCategory::heading;
    std::string ItemValue;
};
BOOST_DESCRIBE_STRUCT(NewsItem, (), (ID, Category, ItemValue))

struct NewsRewardItem {
    std::string RewardType;  // "Gems" for coins, else a booster's name
    int Quantity = 0;
};
BOOST_DESCRIBE_STRUCT(NewsRewardItem, (), (RewardType, Quantity))

// An article, perhaps with a gift that is collected once.
struct NewsTopic {
    std::string TopicID;  // also the key in the player's profile that keeps whether its gift was collected
    std::string TopicTitle;
    std::string TopicSubTitle;
    engine::DateTime CreatedOn;
    std::vector<NewsRewardItem> RewardList;
    std::vector<NewsItem> ItemList;

    // When it reached this player: what greets a new one is new.
    engine::Moment ArrivalTime() const;
    bool IsCollected() const;
    GenericRewardData Reward() const;
    // Gives the gift to the player, once.
    GrantedReward Collect() const;
};
BOOST_DESCRIBE_STRUCT(NewsTopic, (), (TopicID, TopicTitle, TopicSubTitle, CreatedOn, RewardList, ItemList))

// The news that the game ships with.
class NewsManager : public engine::Singleton<NewsManager> {
public:
    NewsManager();

    std::vector<NewsTopic> TopicList;
    int NewsItemCountWithRewardToCollect() const;
};

}  // namespace brisklane
