#include <gmock/gmock.h>

#include "engine/core/Json.h"

using namespace engine;

// People who edit content only see these messages.
TEST(JsonSource, ErrorsNameTheLineAndARemedy) {
    const std::pair<const char*, const char*> cases[] = {
        {"{\"a\": 1,\n\"b\": 2,\n}", "a.json:3: remove the comma before this }"},
        {"{\"a\": [1,\n2,\n]}", "a.json:3: remove the comma before this ]"},
        {"{\"a\": 1\n\"b\": 2}", "a.json:2: a comma is missing before this text"},
        {"{\"a\"\n\"b\"}", "a.json:2: a colon is missing before this value"},
        {"{\"a\": \"x,\n\"b\": 2}", "a.json:1: a quote is missing at the end of this line"},
        {"{\"a\": 4,99}", "a.json:1: write numbers without commas, such as 1500 or 4.99"},
        {"{\"a\": x}", "a.json:1: put texts in quotes, and write a quote inside a text as \\\""},
        {"{\"a\": 1,\n\"b\": {\"a\": 2, \"a\": 2}}", "a.json:2: \"a\" is already in line 2. Remove one of them"},
        {"{\"a\": [1,\n", "a.json:2: the file ends too early: it is empty, or a } or ] is missing"},
        {"{\"a\": [1}", "a.json:1: syntax error while parsing array - unexpected '}'; expected ']'"},
    };
    for (const auto& [text, expected] : cases) {
        try {
            const JsonSource source("a.json", text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), expected) << text;
        }
    }
}

TEST(JsonSource, FindsTheLineOfAnError) {
    const JsonSource source("a.json", R"({
        "Packs": [
            {"Id": "small", "Cost": 5},
            {"Id": "large",
             "Cost": 9}
        ]})");
    EXPECT_EQ(source.Locate("Packs.1.Cost: too high"), "a.json:5: Packs.1.Cost: too high");
    EXPECT_EQ(source.Locate("Packs[1]: there is no Name"), "a.json:4: Packs[1]: there is no Name");
    EXPECT_EQ(source.Locate("nobody buys large; did you mean small?"),
              "a.json:4: nobody buys large; did you mean small?");
    EXPECT_EQ(source.Locate("it is empty"), "a.json: it is empty");
}
