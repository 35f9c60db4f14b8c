// The data formats for campaigns that advertise the publisher's other games: those of the campaign server, of store
// links and of files on the device.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Json.h"

namespace brisklane {

using namespace engine;

struct GetCampaignsRequest {
    bool IsTesting = false;
    std::optional<std::string> Language;
    std::optional<std::map<std::string, std::string>> Metrics;

    static constexpr JsonKey jsonKeys[] = {{"IsTesting", "test"}, {"Language", "language"}, {"Metrics", "metrics"}};
};
BOOST_DESCRIBE_STRUCT(GetCampaignsRequest, (), (IsTesting, Language, Metrics))

// The maximum number of impressions within an interval. 0 means that there is no limit.
struct CappingData {
    std::int32_t Count = 0;
    std::int64_t Interval = 0;  // nanoseconds

    std::int64_t IntervalInMilliseconds() const { return Interval / 1'000'000; }
    bool operator==(const CappingData&) const = default;
};

struct CapConfiguration {
    CappingData ImpressionCap;
    CappingData FrequencyCap;

    static constexpr JsonKey jsonKeys[] = {{"ImpressionCap", "impressionCap"}, {"FrequencyCap", "frequencyCap"}};
};
BOOST_DESCRIBE_STRUCT(CapConfiguration, (), (ImpressionCap, FrequencyCap))

struct CreativeLocalization {
    std::string TitleText, DescriptionText, BottomText, ActionButtonText;

    static constexpr JsonKey jsonKeys[] = {
        {"TitleText", "title"}, {"DescriptionText", "body"}, {"BottomText", "bottom"}, {"ActionButtonText", "button"}};
};
BOOST_DESCRIBE_STRUCT(CreativeLocalization, (), (TitleText, DescriptionText, BottomText, ActionButtonText))

struct Creative {
    std::string Id;
    std::string Source;  // an address, or the path of a built-in file if `Embedded` is true
    bool Embedded = false;
    std::string StoreURL;
    CreativeLocalization Localization;

    // All other files are videos.
    bool IsImage() const;

    static constexpr JsonKey jsonKeys[] = {{"Id", "id"},
                                           {"Source", "source"},
                                           {"Embedded", "sourceEmbedded"},
                                           {"StoreURL", "actionLink"},
                                           {"Localization", "popuploc"}};
};
BOOST_DESCRIBE_STRUCT(Creative, (), (Id, Source, Embedded, StoreURL, Localization))

struct Campaign {
    std::string Id;
    std::string Placement;
    bool IsInControlGroup = false;  // reported, but never shown
    std::int32_t Priority = 0;      // lower numbers come first
    std::string TargetAppId;
    CappingData ImpressionCap;
    CappingData FrequencyCap;
    DateTime EndDate;
    std::vector<std::string> ExcludedCampaigns;  // these aren't shown while this campaign is running
    std::optional<brisklane::Creative> Creative;
    std::string ImpressionUUID;  // the id of its latest impression

    static constexpr JsonKey jsonKeys[] = {{"Id", "id"},
                                           {"Placement", "placement"},
                                           {"IsInControlGroup", "inControlGroup"},
                                           {"Priority", "priority"},
                                           {"TargetAppId", "targetGameId"},
                                           {"ImpressionCap", "impressionCap"},
                                           {"FrequencyCap", "frequencyCap"},
                                           {"EndDate", "endDate"},
                                           {"ExcludedCampaigns", "excludedCampaigns"},
                                           {"Creative", "creative"},
                                           {"ImpressionUUID", "impressionUUID"}};
};
BOOST_DESCRIBE_STRUCT(Campaign, (),
                      (Id, Placement, IsInControlGroup, Priority, TargetAppId, ImpressionCap, FrequencyCap, EndDate,
                       ExcludedCampaigns, Creative, ImpressionUUID))

struct GetCampaignsResponse {
    CapConfiguration GlobalCapConfig;
    std::optional<std::vector<Campaign>> Campaigns;

    static constexpr JsonKey jsonKeys[] = {{"GlobalCapConfig", "globalConf"}, {"Campaigns", "campaigns"}};
};
BOOST_DESCRIBE_STRUCT(GetCampaignsResponse, (), (GlobalCapConfig, Campaigns))

// An impression, saved on the device for the caps.
struct CapImpression {
    std::string CampaignId;
    DateTime Date;

    static constexpr JsonKey jsonKeys[] = {{"CampaignId", "campaignId"}, {"Date", "date"}};
};
BOOST_DESCRIBE_STRUCT(CapImpression, (), (CampaignId, Date))

// Part of a store link, so that the other game knows where its player came from.
struct DeepLinkData {
    std::optional<std::string> ImpressionId, SourceAppId, CampaignId, VendorId;

    static constexpr JsonKey jsonKeys[] = {{"ImpressionId", "impression_id"},
                                           {"SourceAppId", "source_game"},
                                           {"CampaignId", "campaign_id"},
                                           {"VendorId", "vendor_id"}};
    bool operator==(const DeepLinkData&) const = default;
};
BOOST_DESCRIBE_STRUCT(DeepLinkData, (), (ImpressionId, SourceAppId, CampaignId, VendorId))

}  // namespace brisklane

template <>
struct engine::JsonConverter<brisklane::CappingData> {
    static Value Write(const brisklane::CappingData& cap);
    static brisklane::CappingData Read(const Value& value);
};
