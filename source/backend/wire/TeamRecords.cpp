/*
 * Sets up the JSON conversion of the team records, requests before replies. What matters is the
 * type of a whole body, so bare lists appear as vectors, and parts such as `TeamMemberData` aren't
 * named.
 */
#include "backend/wire/TeamRecords.h"

#include "engine/core/Records.h"

using namespace brisklane;

RECORD_JSON(CreateTeamRequestData)
RECORD_JSON(EditTeamRequestData)
RECORD_JSON(JoinRequestReponseRequestData)
RECORD_JSON(ClaimLifeRequestData)
RECORD_JSON(ReplaceUserRequestData)
RECORD_JSON(FormerGuestRequestData)
RECORD_JSON(TeamChestStarsRequestData)

RECORD_JSON(TeamResponseData)
RECORD_JSON(UserTeamResponseData)
RECORD_JSON(SearchTeamResponseData)
RECORD_JSON(TeamMembersResponseData)
RECORD_JSON(std::vector<JoinRequestData>)
RECORD_JSON(LivesRequestResponse)
RECORD_JSON(std::vector<GiftedLivesData>)
