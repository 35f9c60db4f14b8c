/*
 * Pins the JSON text that backend records turn into, and what is accepted when replies are read.
 * `Sent` gives a record's text, which is compared character by character, so the order and
 * spelling of members count. The later tests go the other way through `FromJson`, or both ways for
 * the profile body, and separate odd input that is tolerated from input that must throw
 * `JsonError`.
 */
#include <gtest/gtest.h>

#include "backend/wire/AccountRecords.h"
#include "backend/wire/CompetitionRecords.h"
#include "backend/wire/ProfileBody.h"
#include "backend/wire/TeamRecords.h"
#include "engine/core/Json.h"

using namespace brisklane;

namespace {

std::string Sent(const auto& record) { return engine::ToJson(record); }

}  // namespace

TEST(Wire, AccountRequestsContainEveryMember) {
    EXPECT_EQ(Sent(PlayerNameChangeRequestData{"Zoë \"Z\"", "ZZ"}), R"({"name":"Zoë \"Z\"","countryCode":"ZZ"})");
    // Only `aaid` is set. An empty string is sent as it is, while its unset neighbours are sent as
    // null and not left out.
    EXPECT_EQ(Sent(GDPRDeleteDataRequest{.aaid = ""}), R"({"gaid":null,"aaid":"","idfa":null})");
    EXPECT_EQ(Sent(CreateSocialProfileRequestData{""}), R"({"name":"","metadata":null})");
    EXPECT_EQ(Sent(LinkSocialIDRequestData{"7", facebookProvider}), R"({"id":"7","provider":1})");
    EXPECT_EQ(Sent(SocialBefriendRequestData{std::vector<std::string>(), 1}), R"({"ids":[],"provider":1})");
    EXPECT_EQ(Sent(UnlinkSocialIDRequestData{1}), R"({"provider":1})");
}

TEST(Wire, TeamAndCompetitionRequestsContainEveryMember) {
    const std::vector<KeyValue> metadata = {{"badge", "b3"}, {"desc", "Hello"}, {"requiredLevel", "20"}};
    const std::string metadataText =
        R"([{"key":"badge","value":"b3"},{"key":"desc","value":"Hello"},{"key":"requiredLevel","value":"20"}])";
    EXPECT_EQ(Sent(CreateTeamRequestData{"Alpha", true, metadata}),
              R"({"name":"Alpha","public":true,"metadata":)" + metadataText + "}");
    EXPECT_EQ(Sent(EditTeamRequestData{false, metadata}), R"({"public":false,"metadata":)" + metadataText + "}");
    EXPECT_EQ(Sent(JoinRequestReponseRequestData{"u1", true}), R"({"requesterId":"u1","accept":true})");
    // A date is written with seven decimals however many it was read with, so .1 becomes .1000000.
    EXPECT_EQ(Sent(ClaimLifeRequestData{"u1", engine::DateTime::Read("2024-03-05T12:00:00.1Z")}),
              R"({"gifterId":"u1","gifted":"2024-03-05T12:00:00.1000000Z"})");
    EXPECT_EQ(Sent(LeaderboardPostRequestData{"Zoë", "", 12, 30}),
              R"({"name":"Zoë","teamId":"","level":12,"stars":30,"metadata":null})");
    EXPECT_EQ(Sent(LeaguePostScoreRequest{3, "t", "h"}), R"({"stars":3,"scoredAt":"t","gamedataHash":"h"})");
    EXPECT_EQ(Sent(StarsTournamentPostScoreRequest{12, 3, "Zoë", "t"}),
              R"({"level":12,"stars":3,"name":"Zoë","scoredAt":"t"})");
    EXPECT_EQ(Sent(BattlePassPostRequest{"h", "t1"}), R"({"gamedataHash":"h","transactionId":"t1","testMode":false})");
}

TEST(Wire, RepliesMayHaveMissingAndUnknownMembers) {
    // The unknown `new` is skipped, and null leaves an optional member empty. When a name occurs
    // twice the later value wins, so `stars` is 2. Names are case-sensitive, so `Public` does not
    // set `isPublic`.
    const auto own = engine::FromJson<UserTeamResponseData>(
        R"({"new":[{"a":1}],"team":{"name":"Alpha","Public":true,"members":[{"id":"u1","role":null},{"stars":1,"stars":2}],
            "metadata":[{"key":"badge","value":"a"},{"key":"badge","value":"b"}]},"gifting":null})");
    ASSERT_TRUE(own.team);
    EXPECT_FALSE(own.gifting);
    EXPECT_FALSE(own.team->isPublic);
    EXPECT_EQ(own.team->members[1].stars, 2);
    EXPECT_FALSE(own.team->members[0].role);
    // Equal metadata keys behave the other way round: the lookup returns the first one.
    EXPECT_EQ(own.team->GetMetaDataValue("badge"), "a");
    EXPECT_FALSE(own.team->HadMetaDataKey("Badge"));
    EXPECT_FALSE(TeamLeaderboardResponseItem().HadMetaDataKey("badge"));
    // This is -(2^53 + 1), which a double cannot hold. It arrives intact only if whole numbers
    // never pass through floating point.
    EXPECT_EQ(engine::FromJson<LeagueResponse>(R"({"seed":-9007199254740993})").seed, -9007199254740993);

    // Members may be missing, but a value of the wrong kind is an error, as is null for a member
    // that cannot be empty.
    for (const char* wrong :
         {R"({"team":{"memberCount":"5"}})", R"({"team":{"memberCount":null}})", R"({"team":{"public":null}})",
          R"({"team":[]})", R"({"gifting":{"nextRequest":null}})", R"({"gifting":{"nextRequest":5}})", "[]", ""})
        EXPECT_THROW(engine::FromJson<UserTeamResponseData>(wrong), engine::JsonError) << wrong;
}

TEST(Wire, ProfileIsSentAsATextInAnObject) {
    const DataContainer profile{{{"CoinsCount", "2000"}, {"CurrentMatchThreeLevel", std::nullopt}}};
    const std::string body = R"({"profile":"{\"DataItemList\":[{\"DataKey\":\"CoinsCount\",\"DataValue\":\"2000\"},)"
                             R"({\"DataKey\":\"CurrentMatchThreeLevel\",\"DataValue\":null}]}"})";
    EXPECT_EQ(WriteProfileBody(profile), body);
    // Dropping the opening brace of `body` makes room for an unknown member in front, which the
    // reader must skip.
    EXPECT_EQ(ReadProfileBody(R"({"version":3,)" + body.substr(1))->DataItemList, profile.DataItemList);
    // Null means that there is no profile, both as the whole body and inside the text. A missing
    // `profile` member is an error instead.
    EXPECT_FALSE(ReadProfileBody("null"));
    EXPECT_FALSE(ReadProfileBody(R"({"profile":"null"})"));
    for (const char* wrong : {"", "{}", R"({"profile":null})", R"({"profile":{}})", R"({"profile":"x"})", "[]"})
        EXPECT_THROW(ReadProfileBody(wrong), engine::JsonError) << wrong;
}
