// Adds data about an impression to links that lead to another game's store page, and reads such data from links that
// lead to this game.
#pragma once

#include <optional>
#include <string>

#include "engine/core/Value.h"
#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

// Keeps other data that the link already passes on.
std::string EmbedDeeplinkData(const std::string& url, const DeepLinkData& data);
// Returns `std::nullopt` if the link contains no such data or is invalid.
std::optional<DeepLinkData> TryGetXPDataFromDeepLinkUrl(const std::string& url);
std::optional<DeepLinkData> TryGetXPDataFromDeepLinkDictionary(const Value::Map& parameters);

}  // namespace brisklane
