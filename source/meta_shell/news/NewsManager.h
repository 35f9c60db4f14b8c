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

// A part of an article: a text, or the address of an image. Texts may be ids of the game's texts.
struct NewsItem {
    std::string ID;
    eNewsItemCategory Category = eNewsItemCategory::heading;
    std::string ItemValue;
};
BOOST_DESCRIBE_STRUCT(NewsItem, (), (ID, Category, ItemValue))

struct NewsRewardItem {
    std::string RewardType;  // "Gems" for coins, or the name of a booster
    int Quantity = 0;
};
BOOST_DESCRIBE_STRUCT(NewsRewardItem, (), (RewardType, Quantity))

// An article. It may have a gift, which can be collected once.
struct NewsTopic {
    std::string TopicID;  // also the profile's key for whether the gift was collected
    std::string TopicTitle;
    std::string TopicSubTitle;
    engine::DateTime CreatedOn;
    std::vector<NewsRewardItem> RewardList;
    std::vector<NewsItem> ItemList;

    // Returns when the article reached this player. To new players, all articles are new.
    engine::UtcTime ArrivalTime() const;
    bool IsCollected() const;
    GenericRewardData Reward() const;
    // Gives the player the gift, but only once.
    GrantedReward Collect() const;
};
BOOST_DESCRIBE_STRUCT(NewsTopic, (), (TopicID, TopicTitle, TopicSubTitle, CreatedOn, RewardList, ItemList))

// The news that comes with the game.
class NewsManager : public engine::Singleton<NewsManager> {
public:
    NewsManager();

    std::vector<NewsTopic> TopicList;
    int NewsItemCountWithRewardToCollect() const;
};

}  // namespace brisklane
