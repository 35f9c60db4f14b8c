#pragma once

#include <boost/describe/enum.hpp>
#include <concepts>
#include <exception>
#include <fmt/core.h>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace brisklane {

using namespace engine;

// Some modules, such as network, accounts, ads and analytics, write to log channels of their own, which can be switched
// off one by one. All others use engine/core/Log.h. The channels write to that log, too.

// A bit mask: a channel only writes messages whose bit is set in its level.
enum class LogLevel : int { None = 0, Error = 1, Warning = 2, Info = 4, Debug = 8, All = -1 };
BOOST_DESCRIBE_ENUM(LogLevel, None, Error, Warning, Info, Debug, All)

class ILogChannel {
public:
    virtual ~ILogChannel() = default;
    virtual std::string Name() const = 0;
    virtual LogLevel Level() const = 0;
    virtual void SetLevel(LogLevel level) = 0;
    virtual void Info(std::string_view text) = 0;
    virtual void Warning(std::string_view text) = 0;
    virtual void Error(std::string_view text) = 0;
    virtual void Exception(const std::exception_ptr& error) = 0;
};

// A handle to a log channel. Without a channel, it writes nothing.
class Log {
public:
    Log();
    explicit Log(std::shared_ptr<ILogChannel> channel);
    static const Log& Null();

    ILogChannel& Channel() const { return *channel; }

    void Info(std::string_view text) const { channel->Info(text); }
    void Warning(std::string_view text) const { channel->Warning(text); }
    void Error(std::string_view text) const { channel->Error(text); }
    void Exception(const std::exception_ptr& error) const { channel->Exception(error); }

    template <class... Args>
    void InfoFormat(fmt::format_string<Args...> pattern, Args&&... args) const {
        Info(Fill(pattern, args...));
    }
    template <class... Args>
    void WarningFormat(fmt::format_string<Args...> pattern, Args&&... args) const {
        Warning(Fill(pattern, args...));
    }
    template <class... Args>
    void ErrorFormat(fmt::format_string<Args...> pattern, Args&&... args) const {
        Error(Fill(pattern, args...));
    }

private:
    // Writes flags as "True" or "False", like `Format`.
    template <class T>
    static decltype(auto) Shown(const T& value) {
        if constexpr (std::same_as<T, bool>)
            return ToText(value);
        else
            return (value);
    }
    template <class... Args>
    static std::string Fill(fmt::string_view pattern, const Args&... args) {
        return fmt::format(fmt::runtime(pattern), Shown(args)...);
    }

    std::shared_ptr<ILogChannel> channel;
};

}  // namespace brisklane
