/*
 * Defines the shared offers document, whose entries are read by field name.
 */
#include "store/offers/OffersConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::OffersConfig)

namespace brisklane {

OwnDocument<OffersConfig> offersConfig("OFFERS_CONFIG", engine::JsonRules::FieldNames);

}  // namespace brisklane
