// Data from the ad networks, in the format of our reports.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Json.h"

namespace brisklane {

// The types of ads. Reports use these names.
BOOST_DEFINE_ENUM_CLASS(AdUnitTypes, rewarded_video, interstitial, banner)
inline constexpr AdUnitTypes allAdUnits[] = {AdUnitTypes::rewarded_video, AdUnitTypes::interstitial,
                                             AdUnitTypes::banner};
std::string NameOf(AdUnitTypes unit);

struct AdSource {
    std::string AuctionId;
    std::string AdUnit;
    std::string AdNetwork;
    std::string InstanceName;
    std::string InstanceId;
    std::string Country;
    std::string Ab;
    std::string SegmentName;
    std::string Precision;
    std::string EncryptedCPM;

    static constexpr engine::JsonKey jsonKeys[] = {{"Ab", "ab"},
                                                   {"AdUnit", "ad_unit"},
                                                   {"AuctionId", "auction_id"},
                                                   {"ConversionValue", "conversion_value"},
                                                   {"Country", "country"},
                                                   {"LifetimeRevenue", "lifetime_revenue"},
                                                   {"AdDisplayTimeMS", "loading_ms"},
                                                   {"LoadingTimeMS", "time_ms"},
                                                   {"Revenue", "revenue"},
                                                   {"Placement", "placement"},
                                                   {"AdNetwork", "ad_network"},
                                                   {"InstanceName", "instance_name"},
                                                   {"Precision", "precision"},
                                                   {"InstanceId", "instance_id"},
                                                   {"SegmentName", "segment_name"},
                                                   {"EncryptedCPM", "encrypted_cpm"}};
};

// An ad that has been loaded.
struct AdInfo : AdSource {
    double Revenue = 0;  // dollars
    double LifetimeRevenue = 0;
    int LoadingTimeMS = 0;
};
BOOST_DESCRIBE_STRUCT(AdInfo, (),
                      (AdUnit, LoadingTimeMS, AuctionId, SegmentName, AdNetwork, InstanceName, InstanceId, Revenue,
                       Precision))

// An ad that the player has seen and that earns money.
struct ImpressionData : AdSource {
    std::string Placement;
    float Revenue = 0;  // dollars
    float LifetimeRevenue = 0;
    int ConversionValue = 0;
    int AdDisplayTimeMS = 0;  // since the request to show it
    std::string AllData;      // the original data from the ad network; not reported

    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(ImpressionData, (),
                      (Ab, AdUnit, AuctionId, ConversionValue, Country, LifetimeRevenue, AdDisplayTimeMS, Revenue,
                       Placement, AdNetwork, InstanceName, Precision, InstanceId, SegmentName, EncryptedCPM))

struct AdError {
    int ErrorCode = 0;
    std::string ErrorType;
    std::string ToString() const { return std::to_string(ErrorCode) + " : " + ErrorType; }
};

// The reward as configured in the ad network. The game ignores it and grants its own rewards.
struct AdReward {
    std::string PlacementName;
    std::string RewardName;
    int RewardAmount = 0;
    std::string ToString() const { return PlacementName + " : " + RewardName + " : " + std::to_string(RewardAmount); }
};

enum class BannerPosition { Top, Bottom };

struct BannerSize {
    std::string Name;
    int Width = 0;
    int Height = 0;
    float AspectRatio = 0;

    BannerSize(std::string name, float aspectRatio);
    BannerSize(int width, int height);  // without a name
    std::string ToString() const;

    static BannerSize Standard() { return {"BANNER", 6.4f}; }
    static BannerSize Large() { return {"LARGE", 3.5555556f}; }
    static BannerSize Rectangle() { return {"RECTANGLE", 1.2f}; }
    static BannerSize Smart();  // for the current screen size
};

}  // namespace brisklane
