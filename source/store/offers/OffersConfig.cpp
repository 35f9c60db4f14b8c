#include "store/offers/OffersConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::OffersConfig)
