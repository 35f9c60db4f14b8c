#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "foundation/logging/Log.h"

namespace brisklane {

// Writes to the engine's log what its mask lets through, with its name in front.
class LogChannelConsole : public ILogChannel {
public:
    LogChannelConsole(std::string name, LogLevel level) : name(std::move(name)), level(level) {}

    std::string Name() const override { return name; }
    LogLevel Level() const override { return level; }
    void SetLevel(LogLevel value) override { level = value; }
    void Info(std::string_view text) override;
    void Warning(std::string_view text) override;
    void Error(std::string_view text) override;
    void Exception(const std::exception_ptr& error) override;

private:
    bool ShouldLog(LogLevel kind) const;
    std::string name;
    LogLevel level;
};

// Masks by channel name, for changing them without a new build.
struct LogChannelSettings {
    static constexpr const char* settingsId = "quvo.logging.channels";

    std::map<std::string, LogLevel> Levels;

    void MergeSettings(const LogChannelSettings& other);
    std::optional<LogLevel> TryGetLevel(const std::string& channel) const;
};

// The channels of the process by name; main thread.
class LogChannels {
public:
    // The level counts only when the channel is new.
    static std::shared_ptr<ILogChannel> Console(const std::string& name, LogLevel level);
    // Gives the channel the level that the settings name for it. The first of a name stays: a later one is answered
    // as it is, unregistered.
    static std::shared_ptr<ILogChannel> Register(std::shared_ptr<ILogChannel> channel);
};

}  // namespace brisklane
