/*
 * Describes the document of special offers: a list in which each offer has its texts, images,
 * timing, audience and packs. BOOST_DESCRIBE_STRUCT lists the fields of each struct for code that
 * handles them by name, so a new field must be added there too. The offers manager walks the list,
 * copies the offer it chooses and refers to it in the profile by its Id.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct LangKeyValue {
    std::string Language;
    std::string StringList;
};
BOOST_DESCRIBE_STRUCT(LangKeyValue, (), (Language, StringList))

struct UserOfferSegment {
    int MinLevel = 0;
    int MaxLevel = 0;
    std::string SpenderBrackets;  // empty for everybody
    bool ExcludeNations = false;
    std::vector<std::string> Countries;
    std::string UserSegment;  // empty or "NONE" for everybody
};
BOOST_DESCRIBE_STRUCT(UserOfferSegment, (),
                      (MinLevel, MaxLevel, SpenderBrackets, ExcludeNations, Countries, UserSegment))

struct OfferPack {
    GenericRewardData PackItems;
    std::string StrikeProductIDAndroid;  // the popup crosses out its price; empty for none
    std::string StrikeProductIDIos;
    std::string ProductIDAndroid;
    std::string ProductIDIos;
    std::string InternalProductId;
    std::string DefaultPrice;
    std::vector<LangKeyValue> BannerText;
};
BOOST_DESCRIBE_STRUCT(OfferPack, (),
                      (PackItems, StrikeProductIDAndroid, StrikeProductIDIos, ProductIDAndroid, ProductIDIos,
                       InternalProductId, DefaultPrice, BannerText))

struct OfferConfigData {
    // Must be unique, because lookups take the first match. The profile stores it, so renaming an
    // offer cuts it off from its saved state.
    std::string Id;
    std::vector<LangKeyValue> Title;
    std::vector<LangKeyValue> FooterText;
    std::string IconSkinName;
    std::string BgImageUrl;
    std::string ShopPanelImageUrl;
    std::string OfferType;  // "UNIVERSAL", "PLAYER_SPECIFIC" or "ONE_TIME_SURFACE"
    // Must name an offer of the same OfferType, or the follow-up never starts.
    std::string FollowUpOfferOnPurchase;
    std::string FollowUpOfferOnExpiry;
    std::string PopupLayout;
    std::string StartTime;  // universal offers: milliseconds since 1970 on the Pacific clock
    std::string EndTime;
    std::int64_t Duration = 0;  // seconds, like the cooldowns
    std::int64_t CooldownTimeOnPurchase = 0;
    std::int64_t CooldownTimeOnExpiry = 0;
    // The type needs its namespace here because the member has the same name.
    brisklane::UserOfferSegment UserOfferSegment;
    // Once bought, the Id stays in the profile and the offer isn't picked again.
    bool OneTimePurchase = false;
    std::vector<std::string> PlacementAutoSurfacing;
    // The manager takes product and contents from the first pack. An offer without packs is
    // invalid.
    std::vector<OfferPack> OfferPacks;
};
BOOST_DESCRIBE_STRUCT(OfferConfigData, (),
                      (Id, Title, FooterText, IconSkinName, BgImageUrl, ShopPanelImageUrl, OfferType,
                       FollowUpOfferOnPurchase, FollowUpOfferOnExpiry, PopupLayout, StartTime, EndTime, Duration,
                       CooldownTimeOnPurchase, CooldownTimeOnExpiry, UserOfferSegment, OneTimePurchase,
                       PlacementAutoSurfacing, OfferPacks))

// In order of priority.
struct OffersConfig {
    std::vector<OfferConfigData> OffersList;
};
BOOST_DESCRIBE_STRUCT(OffersConfig, (), (OffersList))

extern OwnDocument<OffersConfig> offersConfig;

}  // namespace brisklane
