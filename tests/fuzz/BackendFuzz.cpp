/*
 * Feeds arbitrary bytes to the readers of backend answers, cloud profiles and the stored identity.
 * Input that can't be read is fine; a crash isn't, nor is data that changes when it is written and
 * read again.
 */
#include <filesystem>

#include "backend/identity/AuthErrors.h"
#include "backend/identity/AuthStorage.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/wire/CompetitionRecords.h"
#include "backend/wire/ProfileBody.h"
#include "backend/wire/TeamRecords.h"
#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "tests/fuzz/Fuzz.h"

using namespace brisklane;

namespace {

// Readable data must stay the same when it is written and read again.
template <class Record>
void Read(std::string_view input) {
    try {
        const std::string written = ToJson(FromJson<Record>(input));
        // Compares the two written texts and not the input, whose spacing may differ. Only the
        // game's own Exception is accepted; other types escape.
        if (ToJson(FromJson<Record>(written)) != written) std::abort();
    } catch (const Exception&) {
    }
}

}  // namespace

FUZZ(BackendAnswers, "tests/fuzz/seeds/BackendAnswers") {
    Read<AuthStoredIdentity>(input);
    Read<SearchTeamResponseData>(input);
    Read<UserTeamResponseData>(input);
    Read<TeamMembersResponseData>(input);
    Read<LivesRequestResponse>(input);
    Read<std::vector<JoinRequestData>>(input);
    Read<LeaderboardResponseData>(input);
    Read<std::vector<TeamLeaderboardResponseItem>>(input);
    Read<LeagueResponse>(input);
    Read<std::vector<LeagueMemberData>>(input);
    Read<StarsTournamentResponse>(input);
}

FUZZ(CloudProfile, "tests/fuzz/seeds/CloudProfile") {
    const std::optional<DataContainer> profile = ReadProfileBody(std::string(input));
    if (!profile) return;
    // The result is ignored, as the comparison only has to cope with the profile.
    CompareProfiles(*profile, {{{"CoinsCount", "7"}}}, "device", "ann", ProgressOwner::Player);
    if (ReadProfileBody(WriteProfileBody(*profile))->DataItemList != profile->DataItemList) std::abort();
}

FUZZ(StoredIdentity, "tests/fuzz/seeds/StoredIdentity") {
    const std::filesystem::path folder = DataFolder::Root() / "auth/default";
    // Removes what an earlier input left, so each run depends on its own bytes alone.
    std::filesystem::remove_all(folder);
    ReplaceFile(folder / "identity", input);
    AuthStorage(Log(), {}).FetchIdentity().User.ToString();
}
