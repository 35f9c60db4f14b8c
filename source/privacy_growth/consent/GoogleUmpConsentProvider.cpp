#include "privacy_growth/consent/GoogleUmpConsentProvider.h"

#include <algorithm>

#include "engine/core/Format.h"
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

    void MergeSettings(const UMPDebugSettings& other) {
        IsDebug = other.IsDebug;
        if (!other.TestDeviceHashID.empty()) TestDeviceHashID = other.TestDeviceHashID;
    }
};
BOOST_DESCRIBE_STRUCT(UMPDebugSettings, (), (IsDebug, TestDeviceHashID))

// The service's failures are all of one kind to the game.
template <class T>
Task<T> AnswerOf(Task<T> request, const char* name) {
    try {
        co_return co_await request;
    } catch (const std::exception& error) {
        const Log log(LogChannels::Console("consent", LogLevel(7)));
        log.ErrorFormat("Task GoogleUMP:{0} exception: {1}", name, error.what());
        throw ConsentRequestException(error.what());
    }
}

}  // namespace

bool HasGameConsent(std::string_view purposes) {
    const std::string_view read = purposes.substr(0, 10);
    const std::size_t wrong = read.find_first_not_of("01");
    if (wrong != read.npos)
        throw ArgumentException(
            Format("unexpected character '{0}' at index {1} in '{2}'", read.substr(wrong, 1), wrong, purposes));
    return read.size() > 2 && read.substr(2, 4).find('1') != read.npos;
}

GoogleUmpConsentProvider::GoogleUmpConsentProvider() {
    const auto settings = Settings::Fetch<UMPDebugSettings>();
    ConsentPlatform::Instance().InitModule(settings->IsDebug, settings->TestDeviceHashID);
}

Task<std::optional<bool>> GoogleUmpConsentProvider::LoadConsent() {
    const auto loading = AnswerOf(ConsentPlatform::Instance().LoadConsent(), "loadConsent");
    const std::optional<std::string> purposes = co_await loading;
    if (!purposes) co_return std::nullopt;
    co_return HasGameConsent(*purposes);
}

Task<bool> GoogleUmpConsentProvider::ShowConsentPopup(bool userAction) {
    const auto asking = AnswerOf(ConsentPlatform::Instance().PresentScreen(userAction), "presentScreen");
    const std::string purposes = co_await asking;
    co_return HasGameConsent(purposes);
}

}  // namespace brisklane

RECORD_JSON(brisklane::UMPDebugSettings)
