/*
 * Plays levels with tools, boosters chosen beforehand, gifts and continues, and checks both the
 * board and what the player pays. `FakePlayer` stands in for the player's account: it hands the
 * level its text and records each booster spent. Most tests start with `Play`, use a tool through
 * `Use`, and compare the pieces. The bridge and the player carry state between the game and the
 * level, so boosters have to be set there before the level starts.
 */
#include <gmock/gmock.h>

#include "board/PowerupKinds.h"
#include "board/boosters/BoostProducts.h"
#include "board/boosters/Boosters.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/interfaces/PlayerState.h"
#include "board/level_flow/Continues.h"
#include "engine/core/Random.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/LiveEvents.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

// Registers itself when constructed, so it must exist before a level starts. It gives the same
// text for every level number, namely the one last set in `LevelManager::GivenText`.
struct FakePlayer : PlayerState {
    FakePlayer() { Register(); }
    int CurrentLevel() override { return 1; }
    std::optional<std::string> GetLevelText(int) override { return LevelManager::GivenText; }
    void SpendBooster(BoostType kind) override { spent.push_back(kind); }
    const ExtraMovesConfig* ExtraMoves() override { return &continues; }
    // One entry for each booster paid, in order and with repetitions, so that paying twice is
    // noticed.
    std::vector<BoostType> spent;
    ExtraMovesConfig continues;
};

// A board with a possible move but no match, so that the level doesn't change it at the start.
std::string Garden() { return LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}); }

class BoostersTest : public LevelTest {
protected:
    // Uses a tool, and returns the board before anything falls. Checks that no tool costs a move.
    std::vector<std::string> Use(BoostType kind, Coord at) {
        const int moves = level->Limit;
        level->boosters->SetActivatedBoost(kind);
        Tap(at);
        // If the tap has no effect, no such work begins and this ends at once. The board is then
        // returned unchanged, which the test with the pinwheel relies on.
        RunUntil([this] { return !level->activity->Has(Work::Tool); });
        EXPECT_EQ(level->Limit, moves);
        std::vector<std::string> left = Shown();
        Settle();
        return left;
    }
    int CountOf(ItemsTypes type) {
        // Counts through the current type, so both pieces created as powerups and those changed
        // into one are included.
        const auto items = level->GetItems();
        return static_cast<int>(std::ranges::count(items, type, &Item::currentType));
    }
    FakePlayer player;
};

TEST_F(BoostersTest, EachToolClearsItsCellsAndIsUsedUpOnce) {
    struct Case {
        BoostType kind;
        std::vector<std::string> left;
    };
    // The tools are aimed at column 2, row 1. Opposite directions must leave the same board, since
    // they differ only in the order in which cells are cleared.
    const Case cases[] = {
        {BoostType::Shovel, {"BCDEF", "CD FB", "AACDE", "BEAEF"}},
        {BoostType::ClearRowLR, {"BCDEF", "     ", "AACDE", "BEAEF"}},
        {BoostType::ClearRowRL, {"BCDEF", "     ", "AACDE", "BEAEF"}},
        {BoostType::ClearColTB, {"BC EF", "CD FB", "AA DE", "BE EF"}},
        {BoostType::ClearColBT, {"BC EF", "CD FB", "AA DE", "BE EF"}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(static_cast<int>(test.kind));
        // The player outlives the levels in this loop, so its record has to be emptied for each
        // tool.
        player.spent.clear();
        Play(Garden());
        EXPECT_EQ(Use(test.kind, {2, 1}), test.left);
        EXPECT_THAT(player.spent, ElementsAre(test.kind));
        EXPECT_EQ(level->boosters->ActivatedBoost(), BoostType::None);
        level->Object().Destroy();
    }
}

TEST_F(BoostersTest, StarsFallAroundTheTargetCell) {
    Play(LevelText({"BCDEFBC", "CDEFBCD", "BEFBCDE", "CDEFBCD", "BCDEFBC"}));
    Use(BoostType::MeteorShower, {2, 2});
    // Each star hits a different cell, and none falls outside the area.
    EXPECT_EQ(level->GetItems().size(), 35u - 12u);
    // The bottom right corner is too far from the target and still has its C, which is colour 2.
    EXPECT_EQ(level->GetItem(6, 4)->COLOR, 2);
    EXPECT_THAT(player.spent, ElementsAre(BoostType::MeteorShower));
}

TEST_F(BoostersTest, StarsFallOnlyInTheAreaDefinedByTheScene) {
    Play(LevelText({"BCDEFBC", "CDEFBCD", "BEFBCDE", "CDEFBCD", "BCDEFBC"}));
    // These are offsets from the target cell. From column 2, row 0 they lead to the cell itself,
    // to row -2 and to column -7, so only one star lands on the board.
    level->aoe = {{0, 0}, {1, -2}, {-9, 0}};
    Use(BoostType::MeteorShower, {2, 0});
    EXPECT_EQ(level->GetItems().size(), 35u - 1u);
}

TEST_F(BoostersTest, StarsStopWhenAllGoalsAreReached) {
    std::string text = LevelText({"BXXXXXC", "CXXXXXD", "BXXXXXE", "CXXXXXD", "BXXXXXp"});
    // The goal becomes a single stone, which the first star to land can fulfil. If the text to
    // replace were not found, `replace` would throw.
    text.replace(text.find("SCORE:1000000"), 13, "SOLID_BLOCK:1");
    Play(text);
    Use(BoostType::MeteorShower, {3, 2});
    const auto& squares = level->GetSquaresArray();
    // Stars that were in the air when the first one landed still fall.
    EXPECT_GT(std::ranges::count(squares, SquareTypes::SOLIDBLOCK, &Square::Type), 25 - 12);
    EXPECT_EQ(level->gameStatus(), GameState::PreWinAnimations);
}

TEST_F(BoostersTest, RecolouringWorksAroundPlainPiecesButNotPinwheels) {
    Play(LevelText({"BCDEF", "CrEFB", "AACDE", "BEAEF"}));
    // A tap on the pinwheel is refused: the board stays the same, the tool stays active and
    // nothing is paid.
    EXPECT_THAT(Use(BoostType::Random_color, {1, 1}), ElementsAre("BCDEF", "CrEFB", "AACDE", "BEAEF"));
    EXPECT_EQ(level->boosters->ActivatedBoost(), BoostType::Random_color);
    EXPECT_THAT(player.spent, ElementsAre());

    const std::vector<std::string> left = Use(BoostType::Random_color, {3, 1});
    const std::vector<std::string> before{"BCDEF", "CrEFB", "AACDE", "BEAEF"};
    for (int row = 0; row < 4; ++row)
        for (int col = 0; col < 5; ++col)
            EXPECT_EQ(left[row][col] != before[row][col], row <= 2 && col >= 2) << col << "," << row;
    EXPECT_THAT(player.spent, ElementsAre(BoostType::Random_color));
}

TEST_F(BoostersTest, HandSwapsWithoutAMatchAndCostsNoMove) {
    Play(Garden());
    level->boosters->SetActivatedBoost(BoostType::Hand);
    // B and C trade places without making a match. An ordinary swap would be undone here, but this
    // one has to stay.
    Swap({0, 0}, {1, 0});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("CBDEF", "CDEFB", "AACDE", "BEAEF"));
    EXPECT_EQ(level->Limit, 30);
    EXPECT_THAT(player.spent, ElementsAre(BoostType::Hand));
}

// Only one ingredient may be on the board. The next one enters when it has left, even if the player only uses tools.
TEST_F(BoostersTest, ToolReleasesTheNextIngredient) {
    Play(LevelText({"BCDEF", "CDEFB", "AAiDE", "BECEF"}, "TARGETS INGREDIENT1:2:1\nCollectors [2,3]\n"));
    // Removing the C in column 2, row 3 lets the ingredient above drop into the collector's cell,
    // where it leaves the board.
    Use(BoostType::Shovel, {2, 3});
    EXPECT_EQ(CountOf(ItemsTypes::INGREDIENT), 0);
    // Only now does the next one enter. Its release must not depend on a move, since a tool
    // doesn't count as one.
    Use(BoostType::Shovel, {2, 3});
    EXPECT_EQ(CountOf(ItemsTypes::INGREDIENT), 1);
}

TEST_F(BoostersTest, ToolsWithoutAnEffectAreNotUsedUp) {
    Play(LevelText({"BBCi ", "CDEFB", "AACDE", "BEAEF"}));
    level->boosters->SetActivatedBoost(BoostType::Hand);
    // Both pieces are a B, so the swap changes nothing. The tool is put away but not paid for.
    Swap({0, 0}, {1, 0});
    Settle();
    EXPECT_EQ(level->boosters->ActivatedBoost(), BoostType::None);
    level->boosters->SetActivatedBoost(BoostType::Shovel);
    // An ingredient cannot be removed, and the next cell is empty. After both taps the tool is
    // still waiting for a valid target.
    Tap({3, 0});
    Tap({4, 0});
    EXPECT_EQ(level->boosters->ActivatedBoost(), BoostType::Shovel);
    level->boosters->UnCheckBoost();
    // An infinite tool works without being paid for, yet it is still counted as used. The hand,
    // which had no effect, is missing from that count.
    level->boosters->infinite = {BoostType::Shovel};
    Use(BoostType::Shovel, {2, 0});
    EXPECT_THAT(player.spent, ElementsAre());
    EXPECT_EQ(MetaIngameDataBridge::Instance().BoostersUsed, (std::map<BoostType, int>{{BoostType::Shovel, 1}}));
}

TEST_F(BoostersTest, BoostersChosenBeforeTheLevelArePlacedOnTheBoard) {
    MetaIngameDataBridge::Instance().PreGameBoosterList = {BoostType::Rainbow, BoostType::Stripes_Explosive,
                                                           BoostType::TNTs};
    // TNT is in both lists, so it is placed but not paid for. The free booster isn't paid for
    // either.
    MetaIngameDataBridge::Instance().PreGameInfiniteBoostersList = {BoostType::TNTs};
    MetaIngameDataBridge::Instance().FreeBooster = BoostType::Propeller;
    Play(Garden());
    Run(6);
    for (ItemsTypes type : {ItemsTypes::RAINBOW, ItemsTypes::EXPLOSIVE, ItemsTypes::TNT, ItemsTypes::PROPELLER})
        EXPECT_EQ(CountOf(type), 1) << static_cast<int>(type);
    // The rocket may point either way, so both kinds are added up. Together with the bomb above it
    // comes from a single `Stripes_Explosive`, which is paid once.
    EXPECT_EQ(CountOf(ItemsTypes::HORIZONTAL_STRIPPED) + CountOf(ItemsTypes::VERTICAL_STRIPPED), 1);
    EXPECT_THAT(player.spent, ElementsAre(BoostType::Rainbow, BoostType::Stripes_Explosive));
    EXPECT_TRUE(level->activity->CanPlayerMove());
    // The list is emptied after use, or the next level would receive the same boosters again.
    EXPECT_TRUE(MetaIngameDataBridge::Instance().PreGameBoosterList.empty());
}

TEST_F(BoostersTest, SeveralRocketsUseUpOneBoosterButOtherPowerupsOneEach) {
    // Each product is set to place two pieces. The two rockets cost one booster, whereas the two
    // bombs cost one each.
    SceneObject::Create("Products").Add<BoostProducts>().boostProducts = {{BoostType::Stripes, {2}},
                                                                          {BoostType::Explosive, {2}}};
    MetaIngameDataBridge::Instance().PreGameBoosterList = {BoostType::Stripes, BoostType::Explosive};
    Play(Garden());
    Run(6);
    EXPECT_EQ(CountOf(ItemsTypes::EXPLOSIVE), 2);
    EXPECT_EQ(CountOf(ItemsTypes::HORIZONTAL_STRIPPED) + CountOf(ItemsTypes::VERTICAL_STRIPPED), 2);
    EXPECT_THAT(player.spent, ElementsAre(BoostType::Stripes, BoostType::Explosive, BoostType::Explosive));
}

TEST_F(BoostersTest, ContinueComesWithTheBoostersOfItsOffer) {
    // There is only one offer, and it also serves the second and third continue. It holds two TNT
    // for coins and one pinwheel for an ad.
    player.continues.ContinueConfigList = {
        {.BoostersWithCoins = {{BoostType::TNTs, 2}}, .BoostersWithAds = {{BoostType::Rainbow, 1}}}};
    Play(Garden());
    int tnts = 0, rainbows = 0;
    for (const bool withAd : {false, true, false}) {
        // The level is brought to the point of failing by hand. With no moves left, the three
        // extra ones are exactly what remains after the continue.
        level->Limit = 0;
        level->SetGameStatus(GameState::PreFailed);
        level->continues->Continue({.ExtraMoves = 3, .WithAd = withAd});
        RunUntil([this] { return level->gameStatus() == GameState::Playing; });
        RunFrames(3);
        EXPECT_EQ(level->Limit, 3);
        // The totals grow over the rounds, since earlier powerups stay on the board: 2, 2, 4 for
        // TNT and 0, 1, 1 for pinwheels. Adding inside the macro works because it evaluates its
        // arguments once.
        EXPECT_EQ(CountOf(ItemsTypes::TNT), tnts += withAd ? 0 : 2);
        EXPECT_EQ(CountOf(ItemsTypes::RAINBOW), rainbows += withAd ? 1 : 0);
    }
}

TEST_F(BoostersTest, GiftsArePlacedOnTheBoardAsPowerups) {
    Play(Garden());
    level->placedBoosts->SetAdRewardPowerups({BoostType::Rainbow, BoostType::TNTs});
    level->placedBoosts->AdRewardBoosts = {BoostType::Propeller};
    // The number says how often each booster in the list is placed, so one propeller in it becomes
    // three on the board.
    level->placedBoosts->SetAdRewardBoosts(3);
    EXPECT_EQ(CountOf(ItemsTypes::RAINBOW), 1);
    EXPECT_EQ(CountOf(ItemsTypes::TNT), 1);
    EXPECT_EQ(CountOf(ItemsTypes::PROPELLER), 3);
    EXPECT_THAT(player.spent, testing::IsEmpty());
}

TEST_F(BoostersTest, RocketsGetTheRequestedDirection) {
    Play(Garden());
    // The last argument is the direction, 0 for horizontal and 1 for vertical. The garden has 20
    // pieces, enough for all nine rockets.
    EXPECT_TRUE(level->placedBoosts->SetBoost(BoostType::Stripes, 5, 0));
    EXPECT_TRUE(level->placedBoosts->SetBoost(BoostType::Stripes, 4, 1));
    EXPECT_EQ(CountOf(ItemsTypes::HORIZONTAL_STRIPPED), 5);
    EXPECT_EQ(CountOf(ItemsTypes::VERTICAL_STRIPPED), 4);
    std::set<ItemsTypes> drawn;
    // With a roughly even chance, a hundred draws are all but certain to show both directions.
    for (int time = 0; time < 100; ++time) drawn.insert(RandomRocket(Random::Rules()));
    EXPECT_EQ(drawn.size(), 2U);
}

// An event that gives two powerups to every level for as long as this object is registered. Tests
// therefore create it before the level.
struct Rush : PowerRush {
    Rush() { Register(); }
    std::vector<ItemsTypes> PowerupsForLevel() override { return {ItemsTypes::TNT, ItemsTypes::RAINBOW}; }
};

// The player swaps while the board slides in. This swap reaches the last goal.
TEST_F(BoostersTest, EarlySwapWaitsForThePlaneAndCanWinTheLevel) {
    Rush rush;
    LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}, "Item Gen Cols 99\nTARGETS ITEM1:3\n");
    // The level is created directly so that the test gets control before the board is ready for
    // moves.
    level = &SceneObject::Create("LevelManager").Add<LevelManager>();
    RunUntil([this] { return !level->GetItems().empty(); });
    Run(0.3);
    // Moving the A up from row 3 completes three A in row 2, which is the whole goal.
    Swap({2, 2}, {2, 3});
    RunUntil([this] { return level->gameStatus() == GameState::NPCPlaneAnim; });
    // While the plane is flying, the swap is remembered but not yet counted as a move. It is
    // carried out afterwards and then wins the level.
    EXPECT_EQ(level->turn.moveID, 0);
    RunUntil([this] { return level->gameStatus() == GameState::PreWinAnimations; });
    EXPECT_EQ(level->turn.moveID, 1);
}

TEST_F(BoostersTest, PlaneDropsThePowerupsOfTheEventAndTheLevelGoesOn) {
    Rush rush;
    for (const bool room : {true, false}) {
        // The second board consists of rockets only, so the plane finds no plain piece to replace.
        // It must still leave and hand control back, or the level would hang.
        Play(room ? Garden() : LevelText({"vhvh"}));
        Run(6);
        EXPECT_EQ(CountOf(ItemsTypes::TNT) + CountOf(ItemsTypes::RAINBOW), room ? 2 : 0);
        EXPECT_EQ(level->gameStatus(), GameState::Playing);
        EXPECT_TRUE(level->activity->CanPlayerMove());
        level->Object().Destroy();
    }
}

}  // namespace
}  // namespace brisklane
