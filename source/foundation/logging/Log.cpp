/*
 * Supplies the silent channel behind a default `Log`, so that its methods can use `channel`
 * without checking for null.
 */
#include "foundation/logging/Log.h"

namespace brisklane {
namespace {

// Its level stays `None` whatever is set, because `SetLevel` ignores its argument.
class LogChannelNull : public ILogChannel {
    std::string Name() const override { return "null"; }
    LogLevel Level() const override { return LogLevel::None; }
    void SetLevel(LogLevel) override {}
    void Info(std::string_view) override {}
    void Warning(std::string_view) override {}
    void Error(std::string_view) override {}
    void Exception(const std::exception_ptr&) override {}
};

}  // namespace

Log::Log() : Log(Null()) {}
Log::Log(std::shared_ptr<ILogChannel> channel) : channel(std::move(channel)) {}

const Log& Log::Null() {
    // Never deleted, so it can be used during shutdown. Default handles share its one channel.
    static const Log& null = *new Log(std::make_shared<LogChannelNull>());
    return null;
}

}  // namespace brisklane
