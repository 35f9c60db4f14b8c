/*
 * Applies RECORD_JSON to the update and announcement documents, outside the namespace.
 */
#include "game/config/records/AppNoticeData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::AppUpdateData)
RECORD_JSON(brisklane::AppAnnouncementData)
