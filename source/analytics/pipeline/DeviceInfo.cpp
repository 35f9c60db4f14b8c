/*
 * Collects facts about the hardware for analytics. FillDeviceInfo copies what the engine reports
 * and normalizes the GPU's name. The chipset takes a separate path: GetChipsetName reads it from a
 * system file and may throw, and RetrieveChipset turns an exception into a log entry, a report and
 * an empty result.
 */
#include "analytics/pipeline/DeviceInfo.h"

#include <boost/algorithm/string.hpp>
#include <fmt/core.h>

#include "analytics/AnalyticsSettings.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "sdk/AppPlatform.h"

namespace brisklane {
namespace {

struct HandledChipsetNameException : Exception {
    using Exception::Exception;
};

}  // namespace

std::string GetChipsetName() {
    constexpr const char* file = "/sys/class/dmi/id/board_name";
    const auto name = ReadFile(file);
    if (!name) throw FileNotFoundException("This machine doesn't report the name of its board", file);
    // Trims the whitespace around the name, such as a line break at the end of the file.
    return boost::trim_copy(*name);
}

std::optional<std::string> RetrieveChipset(const std::function<std::string()>& identify) {
    const Log& log = AnalyticsLogger();
    try {
        std::string name = identify();
        log.Info("Chipset: " + name);
        return name;
    } catch (...) {
        const auto error = std::current_exception();
        log.Error("Native call failed, error message: " + Message(error));
        // The original error is passed along as well, so the report isn't limited to the type and
        // message in the text.
        AppPlatform::Instance().ReportHandled(std::make_exception_ptr(HandledChipsetNameException(
            fmt::format("Native call exception of type {} was thrown and handled. Message: {}", TypeName(error),
                        Message(error)),
            error)));
        return std::nullopt;
    }
}

std::string GetTrimmedGPUName(std::string name) {
    // The classic locale makes the result independent of the language settings. In a Turkish
    // locale, "I" might not become "i".
    boost::to_lower(name, std::locale::classic());
    // Has to run after the change to lower case, so that "(TM)" matches, and before the filter,
    // which would remove only the brackets and leave "malig72mp3tm".
    boost::erase_all(name, "(tm)");
    std::erase_if(name, [](char sign) { return !(sign >= 'a' && sign <= 'z') && !(sign >= '0' && sign <= '9'); });
    return name;
}

void FillDeviceInfo(DeviceInfoParameters& parameters) {
    const DeviceFacts& facts = Device::Facts();
    parameters.CPU = facts.Cpu;
    parameters.CpuThreads = facts.CpuThreads;
    parameters.CpuFrequency = facts.CpuFrequency;
    parameters.Gpu = GetTrimmedGPUName(facts.Gpu);
    parameters.GpuRam = facts.GpuMemory;
    parameters.GpuShaderLevel = facts.GpuShaderLevel;
    parameters.GpuAPI = facts.GpuApi;
    parameters.GpuMaxTextureSize = facts.GpuMaxTextureSize;
    parameters.ScreenHeight = facts.ScreenHeight;
    parameters.ScreenWidth = facts.ScreenWidth;
    // The cast cuts off the fraction: 420.9 becomes 420.
    parameters.ScreenPpi = static_cast<int>(facts.ScreenDpi);
    parameters.SystemMemory = facts.SystemMemory;
}

}  // namespace brisklane
