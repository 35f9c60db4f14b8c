/*
 * Drives the gardener's controller and its skeleton through simulated time and checks which state
 * and animation loop result. SetState returns how many seconds the new state takes, or 0 if it is
 * refused, so the tests hand that value to Run to wait for the end.
 */
#include "engine/scene/SceneObject.h"
#include "level_screens/InGameCharacterController.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using enum CharacterState;

class CharacterTest : public kit::WorldTest {
protected:
    void SetUp() override {
        SceneObject& object = SceneObject::Create("Gardener");
        figure = &object.Add<Skeleton>();
        figure->figure = "gardener";
        gardener = &object.Add<InGameCharacterController>();
        gardener->animator = figure;
        Run(0.1);
    }
    Skeleton* figure = nullptr;
    InGameCharacterController* gardener = nullptr;
};

TEST_F(CharacterTest, FinishesAReactionBeforeTheNextOne) {
    const float length = gardener->SetState(ComboReaction);
    EXPECT_GT(length, 0.5f);
    EXPECT_EQ(gardener->SetState(BoosterUsedReaction), 0);
    Run(length + 0.1);
    EXPECT_EQ(gardener->State(), Idle);

    gardener->SetState(LessMoveTimeReaction);
    gardener->SetPreviousState(LessMoveTimeReaction);
    EXPECT_EQ(gardener->SetState(BoosterUsedReaction), 0);
    EXPECT_EQ(figure->Current(), "worry loop");
}

TEST_F(CharacterTest, StaysAwayUntilCalledBack) {
    gardener->SetState(DervoOut);
    Run(5);
    EXPECT_EQ(gardener->State(), DervoOut);
    gardener->SetState(Idle);
    // DervoIn ends in the loop that belongs to the previous state, so BonusReaction must lead to
    // "victory loop".
    gardener->SetPreviousState(BonusReaction);
    Run(gardener->SetState(DervoIn) + 0.1);
    EXPECT_EQ(figure->Current(), "victory loop");
}

TEST_F(CharacterTest, GuestStaysUntilTheBoosterEnds) {
    // Three seconds past the returned length the state must still hold, because only the end of
    // the booster may finish it.
    Run(gardener->SetState(ShovelBoosterAction) + 3);
    EXPECT_EQ(gardener->State(), ShovelBoosterAction);
    EXPECT_EQ(figure->Current(), "zabel loop");
}

// On a board without room for the gardener, the plane of the Power Rush would wait for her forever.
TEST_F(CharacterTest, DoesNotDelayTheGameWhileHidden) {
    SceneObject& window = SceneObject::Create("Window");
    // The figure moves to an object of its own, so that hiding it leaves the controller's object
    // active and updating.
    gardener->animator = &window.Add<Skeleton>();
    gardener->SetState(DervoOut);
    window.SetActive(false);
    Run(0.1);
    EXPECT_EQ(gardener->State(), Idle);
    EXPECT_EQ(gardener->SetState(ThunderRushAction), 0);
    EXPECT_EQ(gardener->State(), Idle);
}

}  // namespace
}  // namespace brisklane
