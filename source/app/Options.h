#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

// Formats a time as --now expects it, such as "2026-03-01T07:59:00Z".
std::string FormatUtcTime(engine::UtcTime moment);

struct Options {
    bool help = false;
    bool version = false;
    bool headless = false;
    int width = 720;
    int height = 1280;
    bool sized = false;  // --size was given
    std::string scene = "presplash";
    std::string script;  // path, or "-" for the standard input
    std::string level;   // path of a level text
    std::optional<std::filesystem::path> data;
    std::string services;               // runs only a game server, such as at "127.0.0.1:8480"
    bool tell = false;                  // prints each request to that server
    std::string control;                // a command for that server
    std::string publish;                // folder with game data to publish
    std::vector<std::string> takeBack;  // published files to withdraw
    std::string variant = "default";
    std::string check;              // folder with documents and levels to check
    std::optional<int> age;         // of a new player; 0 starts with the first questions
    std::vector<DataItem> profile;  // further values in a new player's profile
    std::string link;
    std::string language;  // empty: the system's
    std::optional<std::uint32_t> seed;
    std::optional<engine::UtcTime> now;
    std::string given;  // all options as they were given

    // True if a player is at the screen. False for scripts, even if they open a window.
    bool IsInteractive() const {
        return !headless && script.empty() && services.empty() && control.empty() && publish.empty() &&
               takeBack.empty() && check.empty();
    }

    // Throws a `FormatException` with a message for the user.
    static Options Read(int count, const char* const* arguments);
    static std::string Help();
    // Returns the version and the date of this build.
    static std::string Version();
};

}  // namespace brisklane
