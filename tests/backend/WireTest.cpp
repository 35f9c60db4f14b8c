#include <gtest/gtest.h>

#include "backend/wire/AccountRecords.h"
#include "backend/wire/DateTime.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"

using namespace brisklane;

namespace {

std::string Sent(const auto& record) { return engine::ToJson(record); }

}  // namespace

TEST(Wire, AccountBodiesCarryEveryMember) {
    EXPECT_EQ(Sent(PlayerNameChangeRequestData{"Zoë \"Z\"", "ZZ"}), R"({"name":"Zoë \"Z\"","countryCode":"ZZ"})");
    EXPECT_EQ(Sent(GDPRDeleteDataRequest{.aaid = ""}), R"({"gaid":null,"aaid":"","idfa":null})");
    EXPECT_EQ(Sent(CreateSocialProfileRequestData{""}), R"({"name":"","metadata":null})");
    EXPECT_EQ(Sent(LinkSocialIDRequestData{"7", facebookProvider}), R"({"id":"7","provider":1})");
    EXPECT_EQ(Sent(SocialBefriendRequestData{std::vector<std::string>(), 1}), R"({"ids":[],"provider":1})");
    EXPECT_EQ(Sent(UnlinkSocialIDRequestData{1}), R"({"provider":1})");
}

TEST(Wire, MomentsKeepTheirInstantAndTheirForm) {
    engine::Clock::SetZone(std::chrono::minutes(60));
    const struct {
        const char *text, *written;
        bool sameAsNoon;
    } cases[] = {
        {"2024-03-05T12:00:00Z", "2024-03-05T12:00:00Z", true},
        {"2024-03-05T12:00:00", "2024-03-05T12:00:00", true},
        {"2024-03-05T14:00:00+02:00", "2024-03-05T13:00:00+01:00", true},
        {"2024-03-05T08:30:00.0-03:30", "2024-03-05T13:00:00+01:00", true},
        {"2024-03-05T12:00:00.1Z", "2024-03-05T12:00:00.1000000Z", false},
        {"2024-03-05T12:00:00.00000019Z", "2024-03-05T12:00:00.0000001Z", false},
        {"2024-02-29", "2024-02-29T00:00:00", false},
        {"2024-02", "2024-02-01T00:00:00", false},
        {"0001", "0001-01-01T00:00:00", false},
    };
    const DateTime noon = DateTime::Read("2024-03-05T12:00:00Z");
    for (const auto& one : cases) {
        const DateTime read = DateTime::Read(one.text);
        EXPECT_EQ(read.ToText(), one.written);
        EXPECT_EQ(read.at == noon.at, one.sameAsNoon) << one.text;
    }
    EXPECT_EQ(DateTime().ToText(), "0001-01-01T00:00:00");

    for (const char* wrong :
         {"", "2023-02-29", "2024-3-5", "2024-03-05T", "2024-03-05T24:00:00Z", "2024-03-05 12:00:00",
          "2024-03-05T12:00:00.Z", "2024-03-05T12:00:00Z ", "2024-03-05T12:00:00+0200", "0000"})
        EXPECT_THROW(DateTime::Read(wrong), engine::JsonError) << wrong;
    engine::Clock::SetZone(std::nullopt);
}
