/*
 * Passes command lines to Options::Read and compares the message of the FormatException. ErrorOf
 * returns an empty text if the options are accepted, so the tests can expect success in the same
 * way.
 */
#include <gtest/gtest.h>
#include <string>
#include <vector>

#include "app/Options.h"
#include "engine/core/Exception.h"

namespace brisklane {
namespace {

std::string ErrorOf(std::vector<const char*> arguments) {
    // Takes the place of the program's name, which comes first in the arguments of main.
    arguments.insert(arguments.begin(), "brisklane");
    try {
        Options::Read(static_cast<int>(arguments.size()), arguments.data());
        return "";
    } catch (const engine::FormatException& error) {
        return error.what();
    }
}

TEST(OptionsTest, ErrorsNameTheOption) {
    EXPECT_EQ(ErrorOf({"--seed", "99999999999"}), "--seed: \"99999999999\" is not between 0 and 2147483647");
    EXPECT_EQ(ErrorOf({"--now", "yesterday"}),
              "--now: \"yesterday\" is not a valid time, such as 2026-03-01T07:59:00Z");
    EXPECT_EQ(ErrorOf({"--language", "xx"}), "--language: expected en, fr, de, it, es, pt, not xx");
    // A language with a region is accepted, although the list in the message above has only "de".
    EXPECT_EQ(ErrorOf({"--language", "de_AT"}), "");
}

// An empty variable in a shell script must not open the game instead.
TEST(OptionsTest, EmptyValuesAreRefused) { EXPECT_EQ(ErrorOf({"--publish", ""}), "--publish needs a value: FOLDER"); }

}  // namespace
}  // namespace brisklane
