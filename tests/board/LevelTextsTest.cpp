/*
 * Checks the level texts in the content folders by parsing and playing them. The file names are
 * collected when the tests are registered, so a new text file gets its own test without a change
 * here. A separate test goes through the same files and looks at the image and sound of each goal.
 */
#include <algorithm>
#include <filesystem>
#include <gmock/gmock.h>
#include <map>
#include <set>

#include "board/level_text/LevelConfig.h"
#include "board/panel/GoalIcon.h"
#include "engine/data/Files.h"
#include "engine/scene/Scenes.h"
#include "game/sound/SoundBase.h"
#include "playtest/LevelCheck.h"
#include "playtest/PlaytestResult.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

std::vector<std::string> ShippedLevels() {
    std::vector<std::string> names;
    for (const char* folder : {"levels", "stages"})
        for (const auto& entry : std::filesystem::directory_iterator(kit::ProjectRoot() / "content" / folder))
            if (entry.path().extension() == ".txt")
                names.push_back(fmt::format("{}/{}", folder, entry.path().stem().string()));
    // The order of a directory listing is unspecified. Sorting keeps the order of the tests
    // stable.
    std::ranges::sort(names);
    return names;
}

class LevelTextsTest : public kit::WorldTest, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(, LevelTextsTest, testing::ValuesIn(ShippedLevels()), [](const auto& test) {
    std::string name = test.param;
    // GoogleTest allows only letters, digits and underscores in these names, so levels/12 becomes
    // levels_12.
    std::ranges::replace(name, '/', '_');
    return name;
});

TEST_P(LevelTextsTest, EndsWithoutAWarning) {
    const auto text = engine::ReadFile(kit::ProjectRoot() / "content" / (GetParam() + ".txt")).value();
    LevelConfig level;
    level.ProcessGameDataFromString(text, 1);
    EXPECT_THAT(CheckLevelText(text, LevelNumberOf(GetParam())), testing::IsEmpty());
    // The parser itself accepts wider boards than this.
    EXPECT_LE(level.maxCols, 9);

    // Fixed seeds make each playthrough repeatable.
    for (std::uint32_t seed : {1, 2, 3}) {
        const PlaytestResult result = PlayLevel(text, LevelNumberOf(GetParam()), seed);
        EXPECT_TRUE(result.ended) << "with seed " << seed;
        // A win must give at least one star. A loss may give none.
        EXPECT_TRUE(result.stars >= 1 || !result.won) << "with seed " << seed;
    }
    EXPECT_THAT(log.Warnings(), testing::IsEmpty());
}

using Goals = kit::WorldTest;

TEST_F(Goals, AllGoalsOfALevelHaveAnImageAndSoundDifferent) {
    Scenes::Load("SoundBase");
    std::map<TargetType, std::string> sounds;
    for (const TargetCollectSnd& sound : SoundBase::Instance()->targetCollectSounds)
        sounds[sound.targetType] = sound.clip.Name();
    for (const std::string& name : ShippedLevels()) {
        LevelConfig level;
        level.ProcessGameDataFromString(engine::ReadFile(kit::ProjectRoot() / "content" / (name + ".txt")).value(), 1);
        std::set<std::string> heard;
        for (const TargetData& target : level.targets) {
            // Goals without a sound of their own use the one of ITEM1. The lookup with contains
            // also keeps operator[] from adding empty names.
            heard.insert(sounds[sounds.contains(target.type) ? target.type : TargetType::ITEM1]);
            EXPECT_TRUE(GetTargetSprite(target.type, level)) << name;
        }
        // Fewer sounds than goals means that two goals sound alike, for example because both fall
        // back to ITEM1.
        EXPECT_EQ(heard.size(), level.targets.size()) << name;
    }
}

}  // namespace
}  // namespace brisklane
