#include <gtest/gtest.h>

#include "app/ServicesAlone.h"
#include "engine/core/Content.h"
#include "engine/data/Files.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using namespace brisklane;

using PublishTest = kit::WorldTest;

// It would keep every player at that level.
TEST_F(PublishTest, ALevelThatCannotBeReadIsRefusedByName) {
    Options options;
    options.data = data.folder;
    options.publish = data.folder / "new";
    const std::filesystem::path level = data.folder / "new/levels/1.txt";
    const std::string whole = *ReadFile(Content::Root() / "levels/1.txt");
    for (const std::string& broken : {std::string(), whole.substr(0, whole.size() / 2), std::string("<html></html>")}) {
        ReplaceFile(level, broken);
        try {
            Publish(options);
            ADD_FAILURE() << "published: " << broken;
        } catch (const Exception& error) {
            EXPECT_NE(std::string(error.what()).find("1.txt"), std::string::npos);
        }
    }
    ReplaceFile(level, whole);
    Publish(options);
}
