/*
 * Sets up the JSON conversion of the account requests here, so that their header doesn't need
 * `Records.h`.
 */
#include "backend/wire/AccountRecords.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::PlayerNameChangeRequestData)
RECORD_JSON(brisklane::GDPRDeleteDataRequest)
RECORD_JSON(brisklane::CreateSocialProfileRequestData)
RECORD_JSON(brisklane::LinkSocialIDRequestData)
RECORD_JSON(brisklane::SocialBefriendRequestData)
RECORD_JSON(brisklane::UnlinkSocialIDRequestData)
