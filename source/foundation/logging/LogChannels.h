#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "foundation/logging/Log.h"

namespace brisklane {

// Writes to the engine's log, with the channel's name in front of everything but exceptions. Skips messages that its
// level doesn't include.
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

struct LogChannelSettings {
    static constexpr const char* settingsId = "quvo.logging.channels";

    std::map<std::string, LogLevel> Levels;

    void MergeSettings(const LogChannelSettings& other);
    std::optional<LogLevel> TryGetLevel(const std::string& channel) const;
};

// All log channels by name. Main thread only.
class LogChannels {
public:
    // Returns the channel with this name. Creates it with this level if it doesn't exist yet.
    static std::shared_ptr<ILogChannel> Console(const std::string& name, LogLevel level);
    // Registers a channel, and sets its level if the settings contain one. If the name is already registered, returns
    // the given channel unchanged and doesn't register it.
    static std::shared_ptr<ILogChannel> Register(std::shared_ptr<ILogChannel> channel);
};

}  // namespace brisklane
