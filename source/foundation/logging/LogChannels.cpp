/*
 * Keeps one shared registry of log channels and applies the configured levels as channels are
 * added. Console looks a name up first and goes through Register only if it's new. A console
 * channel then checks its level before it passes a message on to the engine's log.
 */
#include "foundation/logging/LogChannels.h"

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/Singleton.h"
#include "foundation/Settings.h"

namespace brisklane {

BOOST_DESCRIBE_STRUCT(LogChannelSettings, (), (Levels))

bool LogChannelConsole::ShouldLog(LogLevel kind) const {
    // Levels are sets of bits: a message passes if its kind shares a bit with the channel's level.
    // A level of 0 lets nothing through.
    return (static_cast<int>(level) & static_cast<int>(kind)) != 0;
}

void LogChannelConsole::Info(std::string_view text) {
    if (ShouldLog(LogLevel::Info)) LogInfo("{}: {}", name, text);
}
void LogChannelConsole::Warning(std::string_view text) {
    if (ShouldLog(LogLevel::Warning)) LogWarning("{}: {}", name, text);
}
void LogChannelConsole::Error(std::string_view text) {
    if (ShouldLog(LogLevel::Error)) LogError("{}: {}", name, text);
}
void LogChannelConsole::Exception(const std::exception_ptr& error) {
    if (ShouldLog(LogLevel::Error)) LogError("{}", Describe(error));
}

// Merges by channel: entries in `other` win, and channels it doesn't mention keep their level.
void LogChannelSettings::MergeSettings(const LogChannelSettings& other) {
    for (const auto& [channel, level] : other.Levels) Levels[channel] = level;
}

std::optional<LogLevel> LogChannelSettings::TryGetLevel(const std::string& channel) const {
    const auto found = Levels.find(channel);
    return found == Levels.end() ? std::nullopt : std::optional(found->second);
}

namespace {

struct Registry {
    std::map<std::string, std::shared_ptr<ILogChannel>> channels;
    std::shared_ptr<const LogChannelSettings> settings;
};
Registry& TheRegistry() {
    // Never deleted, so channels can still be used while other static objects are destroyed at
    // exit.
    static Registry& registry = *new Registry;
    return registry;
}
const OnProcessReset forget([] { TheRegistry() = {}; });

}  // namespace

std::shared_ptr<ILogChannel> LogChannels::Console(const std::string& name, LogLevel level) {
    const auto& channels = TheRegistry().channels;
    const auto found = channels.find(name);
    return found != channels.end() ? found->second : Register(std::make_shared<LogChannelConsole>(name, level));
}

std::shared_ptr<ILogChannel> LogChannels::Register(std::shared_ptr<ILogChannel> channel) {
    Registry& registry = TheRegistry();
    const std::string name = channel->Name();
    if (!registry.channels.try_emplace(name, channel).second) return channel;
    // Fetched at the first successful registration, then reused until the registry is reset.
    if (!registry.settings) registry.settings = Settings::Fetch<LogChannelSettings>();
    // A configured level wins over the one that was passed to Console.
    if (const auto level = registry.settings->TryGetLevel(name)) channel->SetLevel(*level);
    return channel;
}

}  // namespace brisklane

RECORD_JSON(brisklane::LogChannelSettings)
