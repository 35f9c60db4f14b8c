/*
 * Adds the "ads" command to the console. Without further words it prints the state of the ad
 * library, the placements and the recent events. Otherwise it hands an action and a placement to
 * the test suite, after storing the banner there if one is given.
 */
#include <cstdio>
#include <sstream>

#include "app/CommandConsole.h"
#include "store/ads/test_suite/AdTestSuite.h"

namespace brisklane {

namespace {

void PrintAds() {
    const AdTestSuite& suite = AdTestSuite::Instance();
    std::puts(suite.DescribeLibrary().c_str());
    std::puts(AdManager::Instance().Player().ToString().c_str());
    for (const AdTestSuite::Ad& ad : AdTestSuite::Ads())
        std::printf("%s %s: %s\n", NameOf(ad.unit).c_str(), ad.placement.c_str(), suite.Describe(ad).c_str());
    for (const std::string& line : suite.RecentEvents()) std::printf("- %s\n", line.c_str());
}

}  // namespace

void CommandConsole::AddAdCommands() {
    commands["ads"] = {"[Load|Show|Cancel|Cap|Hide|Destroy|Check PLACEMENT [BANNER]]",
                       "lists ads and their placements, or tests one placement", [](const std::string& rest) {
                           if (rest.empty()) return PrintAds();
                           std::istringstream words(rest);
                           std::string action, placement, banner;
                           words >> action >> placement >> std::ws;
                           // The rest of the line is the banner, so it may contain spaces. If
                           // nothing is left, getline fails and the banner from an earlier command
                           // is kept.
                           if (std::getline(words, banner)) AdTestSuite::Instance().banner = banner;
                           AdTestSuite::Instance().Do(action, placement);
                       }};
}

}  // namespace brisklane
