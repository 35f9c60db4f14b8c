/*
 * Feeds arbitrary text to the readers of consent records, attribution links and campaign links.
 * Only the last target checks a result: the link that EmbedDeeplinkData builds from the input must
 * yield campaign data again.
 */
#include "engine/core/Json.h"
#include "privacy_growth/attribution/AttributionLink.h"
#include "privacy_growth/campaigns/CrossPromoLinks.h"
#include "privacy_growth/consent/ConsentData.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

FUZZ(ConsentRecord, "tests/fuzz/seeds/ConsentRecord") {
    const auto record = FromJson<ConsentData>(input);
    record.IsCoppaUser();
}

FUZZ(AttributionLink, "tests/fuzz/seeds/AttributionLink") { ResolveAttributionData(input, {}); }

FUZZ(CampaignLink, "tests/fuzz/seeds/AttributionLink") {
    const std::string link(input);
    TryGetXPDataFromDeepLinkUrl(link);
    if (!TryGetXPDataFromDeepLinkUrl(EmbedDeeplinkData(link, {}))) std::abort();
}
