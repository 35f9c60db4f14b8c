/*
 * Defines report events that are plain structs instead of EventParameters. Three parts work
 * together: the members hold the values, jsonKeys pairs member names with the names used in JSON,
 * and BOOST_DESCRIBE_STRUCT makes the members listable at compile time. Keep the three in step
 * when you add or rename a member.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>

#include "engine/core/Json.h"

// Events whose parameters are the members of a struct, in the order of BOOST_DESCRIBE_STRUCT.
namespace brisklane {

struct AssetLoadedData {
    std::string Name;
    std::string Type;
    std::string Result;
    int TimeMs = 0;
    int SizeKb = 0;

    // Pairs each member name, written as text, with its JSON name; the two can differ in more than
    // case, as SizeKb becomes size. The compiler doesn't notice when a renamed member no longer
    // matches its text here.
    static constexpr engine::JsonKey jsonKeys[] = {
        {"Name", "name"}, {"Type", "type"}, {"SizeKb", "size"}, {"TimeMs", "time_ms"}, {"Result", "result"}};
};
BOOST_DESCRIBE_STRUCT(AssetLoadedData, (), (Name, Type, SizeKb, TimeMs, Result))

// The common part of events about ads for other games of the publisher.
struct XPromoData {
    std::string CampaignID;
    std::string ImpressionUUID;

    // One table serves the four derived structs, so it also names members that XPromoData itself
    // lacks and that a derived struct has only in part.
    static constexpr engine::JsonKey jsonKeys[] = {{"CampaignID", "campaign_id"},
                                                   {"ImpressionUUID", "impression_uuid"},
                                                   {"CreativeID", "creative_id"},
                                                   {"Placement", "placement"},
                                                   {"Trigger", "trigger"},
                                                   {"TargetAppID", "target_app_id"},
                                                   {"Action", "action"},
                                                   {"VideoLength", "video_length"},
                                                   {"WatchedTime", "watched"},
                                                   {"AssetLoaded", "asset_loaded"},
                                                   {"ControlGroup", "control_group"},
                                                   {"SourceAppId", "source_app_id"},
                                                   {"SourceDeviceType", "source_device_type"},
                                                   {"SourceDeviceId", "source_device_id"}};
};

struct XPromoImpressionData : XPromoData {
    std::string CreativeID;
    std::string Placement;
    std::optional<std::string> Trigger;
    std::string TargetAppID;
};
// The base list is empty, so the inherited CampaignID and ImpressionUUID are listed with the
// struct's own members, which also lets them stand anywhere in the order.
BOOST_DESCRIBE_STRUCT(XPromoImpressionData, (),
                      (CampaignID, CreativeID, ImpressionUUID, Placement, TargetAppID, Trigger))

struct XPromoClickData : XPromoData {
    std::string Action;  // "goToStore" or "closeAd"
    std::string CreativeID;
    std::string Placement;
    std::optional<std::string> Trigger;
    std::string TargetAppID;
    int VideoLength = 0;
    int WatchedTime = 0;
};
BOOST_DESCRIBE_STRUCT(XPromoClickData, (),
                      (Action, CampaignID, CreativeID, ImpressionUUID, Placement, TargetAppID, Trigger, VideoLength,
                       WatchedTime))

// A campaign was selected for a placement.
struct XPromoCampaignData : XPromoData {
    std::string CreativeID;
    std::string Placement;
    std::string AssetLoaded;
    std::string TargetAppID;
    bool ControlGroup = false;
};
BOOST_DESCRIBE_STRUCT(XPromoCampaignData, (),
                      (CampaignID, CreativeID, ImpressionUUID, Placement, TargetAppID, AssetLoaded, ControlGroup))

// The player has come from an ad in another game.
struct XPromoCompleteData : XPromoData {
    std::string SourceAppId;
    std::string SourceDeviceId;
    // Starts as "gaid", so a sender that sets only the two source IDs still reports a type.
    std::string SourceDeviceType = "gaid";
};
BOOST_DESCRIBE_STRUCT(XPromoCompleteData, (),
                      (SourceAppId, CampaignID, ImpressionUUID, SourceDeviceType, SourceDeviceId))

}  // namespace brisklane
