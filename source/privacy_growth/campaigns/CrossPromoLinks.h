// Store links that tell the other game which showing has led to it, and such links that lead to this one.
#pragma once

#include <optional>
#include <string>

#include "engine/core/Value.h"
#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

// What the link passes through to the game behind it already stays.
std::string EmbedDeeplinkData(const std::string& url, const DeepLinkData& data);
// None for any link without such data, however broken.
std::optional<DeepLinkData> TryGetXPDataFromDeepLinkUrl(const std::string& url);
std::optional<DeepLinkData> TryGetXPDataFromDeepLinkDictionary(const Value::Map& parameters);

}  // namespace brisklane
