/*
 * Sets up JSON conversion for the deletion request and its reply.
 */
#include "privacy_growth/consent/DataProtection.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::DeleteDataRequest)
RECORD_JSON(brisklane::DataProcessingResponse)
