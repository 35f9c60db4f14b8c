/*
 * Defines the street sale's document and lets its record be read from JSON.
 */
#include "store/street_sale/StreetSaleConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StreetSaleConfigData)

namespace brisklane {

OwnDocument<StreetSaleConfigData> streetSaleConfig("STREET_SALE_CONFIG");

}  // namespace brisklane
