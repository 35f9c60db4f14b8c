/*
 * Checks the game's formatting, validation, random and curve helpers, mostly through tables of
 * inputs and expected results walked in one loop. These calls need no game world, so they run as
 * plain tests; the last test sets the clock by hand and uses a fixture for it. Some results depend
 * on state outside the call: number formats follow the device's culture, and the screen queue
 * remembers earlier calls.
 */
#include <gtest/gtest.h>
#include <numeric>

#include "engine/core/Exception.h"
#include "engine/device/Device.h"
#include "game/utilities/Utility.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using Utility::FormatNumber, Utility::FormatTime, Utility::FormatTimeToRound;

TEST(Utility, TimesAreFormattedInTheirLargestUnits) {
    struct {
        int seconds;
        const char *withSeconds, *withoutSeconds, *twoDigits, *rounded;
    } cases[] = {
        {0, "0s", "1m", "00s", "0s"},
        {59, "59s", "1m", "59s", "59s"},
        {61, "1m 01s", "2m", "01m 01s", "1m"},
        {120, "2m 00s", "3m", "02m 00s", "2m"},
        {3661, "1h 01m", "1h 01m", "01h 01m", "1h"},
        {7199, "1h 59m", "1h 59m", "01h 59m", "1h"},
        {90061, "1d 01h", "1d 01h", "1d 01h", "1d"},
    };
    for (const auto& [seconds, withSeconds, withoutSeconds, twoDigits, rounded] : cases) {
        EXPECT_EQ(FormatTime(std::int64_t{seconds}, true), withSeconds);
        // Without seconds, the result is one minute more than the full minutes, so 0 gives 1m and
        // 120 gives 3m. From one hour on, the flag makes no difference.
        EXPECT_EQ(FormatTime(std::int64_t{seconds}, false), withoutSeconds);
        EXPECT_EQ(FormatTime(seconds), twoDigits);
        EXPECT_EQ(FormatTimeToRound(seconds), rounded);
    }
}

TEST(Utility, DurationsAreFormattedInTwoNeighbouringUnits) {
    // A month counts as 30 days and a year as 12 such months, so 31104000 seconds, or 360 days, is
    // 1y. The second unit must be the direct neighbour of the first: 3605 is just 1h, because its
    // minutes are 0 and the 5 seconds are dropped.
    struct {
        std::int64_t seconds;
        bool isShort;
        const char* text;
    } cases[] = {{0, true, "0s"},
                 {65, true, "1m 5s"},
                 {3600, true, "1h"},
                 {3605, true, "1h"},
                 {3725, true, "1h 2m"},
                 {7260, false, "2 hours 1 min"},
                 {86400 * 31, true, "1m 1d"},
                 {31104000, true, "1y"},
                 {0, false, "0 sec"}};
    for (const auto& [seconds, isShort, text] : cases)
        EXPECT_EQ(Util::ConvertSecondsToReadableTime(seconds, isShort, false), text);
    EXPECT_EQ(Util::ConvertSecondsToReadableTime(3725, true, true), "0y 0m 0d 1h 2m 5s ");
}

TEST(Utility, LargeNumbersAreShortened) {
    // The old culture is kept here and put back at the end, because tests that run later share it.
    const std::string culture = std::exchange(engine::Device::Facts().Culture, "en-US");
    EXPECT_EQ(FormatNumber(999, 1), "999");
    EXPECT_EQ(FormatNumber(1500, 1), "1.5K");
    EXPECT_EQ(FormatNumber(2'500'000, 2), "2.50M");
    EXPECT_EQ(FormatNumber(std::int64_t{3'000'000'000}, 0), "3B");
    EXPECT_EQ(FormatNumber(1500, 3), "1500");
    EXPECT_EQ(FormatNumber(1250.0f, 1), "1.3K");
    engine::Device::Facts().Culture = "de-DE";
    EXPECT_EQ(FormatNumber(1500, 1), "1,5K");
    engine::Device::Facts().Culture = culture;
}

TEST(Utility, EmailAddressesAreValidated) {
    for (const char* good : {"a@bc.de", "jo.e-d_1@mail-host.example.com", "jürgen@ab.de"})
        EXPECT_TRUE(Utility::IsValidEmail(good)) << good;
    for (const char* bad : {"", "@", "a@b.de", "a@bc", "a@bc.d", "a@bc.d3", "a@@bc.de", ".a@bc.de", "a.@bc.de",
                            "a@bc..de", "a@-bc.de", "a b@bc.de", "a.b", "a@bc.abcdefghij"})
        EXPECT_FALSE(Utility::IsValidEmail(bad)) << bad;
    // The text is 99,999 times the letter a and then an exclamation mark, long enough to expose a
    // matcher that recurses or backtracks for each character.
    EXPECT_FALSE(Utility::IsValidEmail(fmt::format("{:a>100000}", '!')));
}

TEST(Utility, LastThreeScreensAreKept) {
    for (const char* screen : {"A", "B", "C", "D"}) Utility::AddScreensInQueue(screen);
    EXPECT_EQ(Utility::GetQueuedScreens(), "B,C,D");
    EXPECT_EQ(Utility::GetPreviousScreen(), "C");
}

TEST(Utility, VersionsAreComparedNumberByNumber) {
    // A missing part counts as 0, and a part that isn't a number gives the result 0.
    struct {
        const char *first, *second;
        int result;
    } cases[] = {
        {"1.2.10", "1.2.9", 1}, {"1.2", "1.2.0", 0}, {"1.2", "1.2.1", -1}, {"1.x.3", "1.2.3", 0}, {"", "1", 0}};
    for (const auto& [first, second, result] : cases)
        EXPECT_EQ(Util::IsVersionLater(first, second), result) << first << " " << second;
}

TEST(Utility, RandomChoiceFollowsWeights) {
    EXPECT_FALSE(Util::IsEventProbable(0));
    EXPECT_TRUE(Util::IsEventProbable(100));

    const int weights[] = {0, 3, 0, 1};
    std::vector<int> counts(4);
    for (int index : Util::SelectItemsFromProbabilitiesList(weights, 4000)) ++counts[index];
    // A drawn 0 always selects the first index, even if its weight is 0.
    EXPECT_NEAR(counts[0], 1000, 150);
    // With 4000 draws and a chance of 3 in 4, the standard deviation is about 27, so a margin of
    // 150 is practically never exceeded by chance.
    EXPECT_NEAR(counts[1], 3000, 150);

    std::vector<int> list(20);
    std::iota(list.begin(), list.end(), 0);
    std::vector<int> shuffled = list;
    Util::ShuffleList(shuffled);
    EXPECT_NE(shuffled, list);
    // Sorting brings the start list back only if shuffling neither lost nor doubled an item.
    std::ranges::sort(shuffled);
    EXPECT_EQ(shuffled, list);
}

TEST(Utility, CurvedPathsBendToTheSide) {
    const engine::CubicPath wave = Util::GetBezierPath({0, 0}, {8, 0}, 25);
    EXPECT_EQ(wave[1], (engine::Vec2{2, 4}));
    EXPECT_EQ(wave[2], (engine::Vec2{6, -4}));
    EXPECT_EQ(Util::GetBezierPathOnesideCurve({0, 0}, {8, 0}, 25, true)[2], (engine::Vec2{6, -4}));
    EXPECT_NEAR(Util::SlerpC({0, 0}, {2, 0}, 0.5f).y, -1, 1e-5);
}

class UtilityClock : public kit::WorldTest {};

TEST_F(UtilityClock, FirstWeekContainsTheFirstOfJanuary) {
    using namespace std::chrono;
    // 2026 starts on a Thursday.
    for (auto [date, week] :
         {std::pair(2026y / January / 4, 1), {2026y / January / 5, 2}, {2026y / December / 31, 53}}) {
        // Weeks start on Monday: January 1 to 4, Thursday to Sunday, is week 1, and Monday the 5th
        // begins week 2.
        engine::Clock::UseManualTime(sys_days(date) + 12h);
        EXPECT_EQ(Utility::GetCurrentWeekOfYear(), week);
    }
    engine::Clock::UseManualTime(sys_days(2026y / July / 1) + 3h);
    // The offset is 8 hours even in July, so 3:00 UTC is 19:00 on the day before, not 20:00 as
    // with daylight saving time.
    EXPECT_EQ(Utility::PstNow(), engine::LocalTime(local_days(2026y / June / 30) + 19h));
}

}  // namespace
}  // namespace brisklane
