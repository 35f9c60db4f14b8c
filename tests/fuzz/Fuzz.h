#pragma once

#include <map>
#include <string>
#include <string_view>

// A reader of stored or received data, for the fuzzer to throw anything at. It may refuse its input with an
// engine::Exception; whatever else happens is a fault. The seeds are a folder of good inputs, from the root.
//
//     FUZZ(Bundle, "tests/fuzz/seeds/Bundle") { Bundles::Unpack(input); }
#define FUZZ(name, seeds)                                                                                       \
    static void Read##name(std::string_view input);                                                             \
    static const bool is##name##Known = FuzzTarget::All().emplace(#name, FuzzTarget{seeds, Read##name}).second; \
    static void Read##name(std::string_view input)

struct FuzzTarget {
    const char* seeds;
    void (*read)(std::string_view input);

    static std::map<std::string, FuzzTarget>& All() {
        static std::map<std::string, FuzzTarget> all;
        return all;
    }
};
