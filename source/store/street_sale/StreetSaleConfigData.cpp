#include "store/street_sale/StreetSaleConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StreetSaleConfigData)
