#pragma once

#include <map>
#include <string>
#include <string_view>

// Defines a target for the fuzzer: a function that reads stored or received data. It may reject its input with an
// engine::Exception. Anything else that goes wrong is a bug. `seeds` is a folder of valid inputs, relative to the
// project's root.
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
