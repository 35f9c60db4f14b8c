/*
 * Expands RECORD_JSON in one source file for structs that are posted whole as event parameters.
 */
#include "analytics/events/ReportRecords.h"

#include "engine/core/Records.h"
#include "foundation/startup/BootstrapReports.h"

using namespace brisklane;

RECORD_JSON(AssetLoadedData)
RECORD_JSON(BootstrapStepAnalyticsData)
RECORD_JSON(XPromoImpressionData)
RECORD_JSON(XPromoClickData)
RECORD_JSON(XPromoCampaignData)
RECORD_JSON(XPromoCompleteData)
