/*
 * Connects the device's consent service to the provider interface. Both questions pass through
 * `WaitForResult`, which adds cancellation and turns failures into one exception type.
 * `HasGameConsent` then reduces the reply, a text of "0" and "1", to a single yes or no. The
 * constructor initialises the service from the settings, so it has run before this provider sends
 * a request.
 */
#include "privacy_growth/consent/GoogleUmpConsentProvider.h"

#include "engine/core/Records.h"
#include "foundation/Settings.h"
#include "foundation/logging/LogChannels.h"
#include "sdk/ConsentPlatform.h"

namespace brisklane {

namespace {

struct UMPDebugSettings {
    static constexpr const char* settingsId = "quvo.google-ump.debug";

    bool IsDebug = false;
    std::string TestDeviceHashID;

    // An empty device id keeps the earlier one, but `IsDebug` is replaced even by false.
    void MergeSettings(const UMPDebugSettings& other) {
        IsDebug = other.IsDebug;
        if (!other.TestDeviceHashID.empty()) TestDeviceHashID = other.TestDeviceHashID;
    }
};
BOOST_DESCRIBE_STRUCT(UMPDebugSettings, (), (IsDebug, TestDeviceHashID))

// The service can't be cancelled, so the game only stops waiting. Errors are thrown as `ConsentRequestException`.
template <class T>
Task<T> WaitForResult(Task<T> request, const char* name, std::stop_token stop) {
    const Log log(LogChannels::Console("consent", LogLevel(7)));
    const TaskSource<T> result;
    // Runs at once if the stop was requested earlier. It refers to `log`, which must therefore be
    // declared before it and outlive it.
    const std::stop_callback onStop(stop, [&log, name, result] {
        log.WarningFormat("Trying to cancel GoogleUMP:{} call", name);
        TaskSource<T>(result).SetCancelled();  // a copy, because this callback is destroyed when the wait ends
    });
    request.WhenDone([request, result] {
        if (request.IsFailed())
            result.SetException(request.Error());
        else
            result.SetResult(request.Result());
    });
    try {
        co_return AWAIT(result.GetTask());
    } catch (const std::exception& error) {
        log.ErrorFormat("Task GoogleUMP:{} exception: {}", name, error.what());
        // After a stop the original exception goes on, so that callers can tell cancellation from
        // a failed service.
        if (stop.stop_requested()) throw;
        throw ConsentRequestException(error.what());
    }
}

}  // namespace

bool HasGameConsent(std::string_view purposes) {
    const std::string_view read = purposes.substr(0, 10);
    const std::size_t wrong = read.find_first_not_of("01");
    if (wrong != read.npos)
        throw ArgumentException(
            fmt::format("unexpected character '{}' at index {} in '{}'", read.substr(wrong, 1), wrong, purposes));
    // "0010000000" gives "1000", so true; "1100001111" gives "0000", so false. The size check
    // comes first because `substr` throws if the text is shorter than two characters.
    return read.size() > 2 && read.substr(2, 4).find('1') != read.npos;
}

GoogleUmpConsentProvider::GoogleUmpConsentProvider() {
    const auto settings = Settings::Fetch<UMPDebugSettings>();
    ConsentPlatform::Instance().InitModule(settings->IsDebug, settings->TestDeviceHashID);
}

Task<std::optional<bool>> GoogleUmpConsentProvider::LoadConsent(std::stop_token stop) {
    const std::optional<std::string> purposes =
        AWAIT(WaitForResult(ConsentPlatform::Instance().LoadConsent(), "loadConsent", std::move(stop)));
    // No text means no answer yet, which differs from a refusal.
    if (!purposes) co_return std::nullopt;
    co_return HasGameConsent(*purposes);
}

Task<bool> GoogleUmpConsentProvider::ShowConsentPopup(bool userAction, std::stop_token stop) {
    const std::string purposes =
        AWAIT(WaitForResult(ConsentPlatform::Instance().PresentScreen(userAction), "presentScreen", std::move(stop)));
    co_return HasGameConsent(purposes);
}

}  // namespace brisklane

RECORD_JSON(brisklane::UMPDebugSettings)
