#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

// As --now takes it: "2026-03-01T07:59:00Z".
std::string WriteMoment(engine::Moment moment);

// What the command line asks for.
struct Options {
    bool help = false;
    bool headless = false;
    int width = 720;
    int height = 1280;
    bool sized = false;  // by the command line
    std::string scene = "presplash";
    std::string script;  // "-" is the standard input
    std::string level;   // a file with a level text
    std::optional<std::filesystem::path> data;
    std::string services;               // "127.0.0.1:8480": the maker's services alone, there
    bool tell = false;                  // of each exchange with them
    std::string publish;                // a folder with game data, for the services
    std::vector<std::string> takeBack;  // of what was published
    std::string variant = "default";
    std::string check;              // a folder with levels
    std::optional<int> age;         // of a new player who has answered the first questions; 0: they are asked
    std::vector<DataItem> profile;  // what else the profile of a new player says
    std::string link;               // that opens the game
    std::string language;           // in place of the system's
    std::optional<std::uint32_t> seed;
    std::optional<engine::Moment> now;

    // For a player, not for a script.
    bool OpensWindow() const {
        return !headless && script.empty() && services.empty() && publish.empty() && takeBack.empty() && check.empty();
    }

    // Throws a FormatException that says what is wrong.
    static Options Read(int count, const char* const* arguments);
    static std::string Help();
};

}  // namespace brisklane
