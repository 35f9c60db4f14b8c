#include <cmath>
#include <ctime>
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <map>

#include "engine/core/Records.h"

namespace engine {
namespace {

enum class Colour { Red = 1, Blue = 5 };
BOOST_DESCRIBE_ENUM(Colour, Red, Blue)

struct Part {
    std::string Name = "unnamed";
    std::optional<int> Count;

    bool operator==(const Part&) const = default;
};
BOOST_DESCRIBE_STRUCT(Part, (), (Name, Count))

struct Base {
    int Lives = 5;
};
BOOST_DESCRIBE_STRUCT(Base, (), (Lives))

struct Sample : Base {
    static constexpr JsonKey jsonKeys[] = {{"isPublic", "public"}};

    bool isPublic = true;
    Colour Tint = Colour::Red;
    std::int64_t Seed = 7;
    std::uint64_t Mask = 1;
    float Speed = 1.5f;
    Part Inner;
    std::shared_ptr<const Part> Spare;
    std::vector<std::vector<int>> Rows = {{1}};
    std::map<Colour, std::string> Names;
};
BOOST_DESCRIBE_STRUCT(Sample, (Base), (isPublic, Tint, Seed, Mask, Speed, Inner, Spare, Rows, Names))

TEST(Records, StructsAreWrittenInOrderAndReadBackExactly) {
    Sample sample;
    sample.Seed = INT64_MIN;
    sample.Mask = UINT64_MAX;
    sample.Speed = 0.1f;
    sample.Inner = {"Zürich \"x\"\n\x01", 3};
    sample.Rows = {{1, 2}, {}};
    sample.Names[Colour::Blue] = "sky";

    const std::string text = ToJson(sample);
    EXPECT_EQ(text, R"({"Lives":5,"public":true,"Tint":1,"Seed":-9223372036854775808,"Mask":18446744073709551615,)"
                    R"("Speed":0.1,"Inner":{"Name":"Zürich \"x\"\n\u0001","Count":3},"Spare":null,)"
                    R"("Rows":[[1,2],[]],"Names":{"Blue":"sky"}})");
    auto back = FromJson<Sample>(text);
    EXPECT_EQ(ToJson(back), text);
    EXPECT_EQ(back.Mask, UINT64_MAX);
}

TEST(Records, RulesDecideTheValueOfMissingMembers) {
    auto general = FromJson<Sample>(R"({"Unknown":[{}],"Tint":"Blue","Inner":{}})");
    EXPECT_EQ(general.Lives, 5);
    EXPECT_EQ(general.Tint, Colour::Blue);
    EXPECT_EQ(general.Inner.Name, "unnamed");

    auto fields = FromJson<Sample>(R"({"Tint":5})", JsonRules::FieldNames);
    EXPECT_EQ(fields.Tint, Colour::Blue);
    EXPECT_EQ(fields.Lives, 0);
    EXPECT_FALSE(fields.isPublic);
    EXPECT_EQ(fields.Inner.Name, "");
    EXPECT_TRUE(fields.Rows.empty());
    EXPECT_THROW(FromJson<Sample>(R"({"Tint":"Blue"})", JsonRules::FieldNames), JsonError);

    Sample target;
    ReadInto(target, ParseJson(R"({"Seed":9})"), JsonRules::Overlay);
    EXPECT_EQ(target.Seed, 9);
    EXPECT_EQ(target.Lives, 0);
    EXPECT_EQ(target.Rows.size(), 1u);
    EXPECT_EQ(target.Inner.Name, "unnamed");
}

TEST(Records, ErrorsNameThePathOfTheWrongValue) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Inner":{"Count":"3"}})", "Inner.Count: "},
        {R"({"Rows":[[1],[2,true]]})", "Rows[1][1]: "},
        {R"({"Lives":2147483648})", "Lives: "},
        {R"({"Lives":1.5})", "Lives: "},
        {R"({"Lives":null})", "Lives: "},
        {R"({"Mask":-1})", "Mask: "},
        {R"({"public":1})", "isPublic: "},
        {R"({"Tint":"Green"})", "Tint: "},
        {R"({"Names":{"Green":"x"}})", "Names.Green: "},
        {R"([])", "expected an object"},
    };
    for (auto [text, start] : cases) {
        try {
            FromJson<Sample>(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_EQ(std::string(error.what()).substr(0, std::string(start).size()), start) << error.what();
        }
    }
}

TEST(Json, RejectsInvalidTextsAndDeepNesting) {
    for (const std::string& text : {std::string(), std::string("{} x"), std::string("{\"a\":}"),
                                    std::string("\"\xff\""), std::string(100'000, '[')}) {
        EXPECT_THROW(ParseJson(text), JsonError) << text.substr(0, 20);
    }
}

TEST(Json, KeepsTheOrderOfKeysAndTheTypesOfNumbers) {
    Value::Map map{{"b", 1}, {"a", 2.0f}, {"c", std::nan("")}};
    map.Set("b", "again");
    EXPECT_EQ(WriteJson(map), R"({"b":"again","a":2.0,"c":null})");
    EXPECT_EQ(WriteJson(ParseJson(R"({"x":1,"y":[],"x":{"z":2}})"), JsonLayout::Indented),
              "{\n  \"x\": {\n    \"z\": 2\n  },\n  \"y\": []\n}");
}

TEST(Json, LargeObjectsTakeLinearTime) {
    constexpr int count = 100'000;
    std::string text = "{";
    for (int key = 0; key < count; ++key) text += fmt::format("\"{}\":{},", key, key);
    text += "\"7\":\"again\"}";
    const std::clock_t start = std::clock();  // the time of this process, which a busy machine doesn't prolong
    Value read = ParseJson(text);
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10) << "each key is compared with all others";

    auto& map = *read.As<Value::Map>();
    EXPECT_TRUE(map.Erase("5"));
    EXPECT_FALSE(map.Erase("5"));
    map.Set("5", "new");
    const Value::Map copy = map;
    for (const Value::Map* one : {&std::as_const(map), &copy}) {
        EXPECT_EQ(one->size(), static_cast<std::size_t>(count));
        EXPECT_EQ(*one->Find("7"), Value("again"));
        EXPECT_EQ(*one->Find("99999"), Value(99'999));
        EXPECT_EQ((one->end() - 1)->key, "5");
        EXPECT_EQ((one->begin() + 5)->key, "6");
    }
}

}  // namespace
}  // namespace engine
