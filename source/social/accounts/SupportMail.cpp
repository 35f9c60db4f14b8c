/*
 * Composes mails to support from settings, translated texts and, in one case, facts about the
 * player. `WriteToSupport` fills a template with account, progress and device, while
 * `WritePlainMail` sends only a fixed body. Both hand the result to `WriteMail`, and both read the
 * receiver from the settings at the time of the call.
 */
#include "social/accounts/SupportMail.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/Settings.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "sdk/Browser.h"
#include "social/Mail.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

struct SupportMailSettings {
    static constexpr const char* settingsId = "brisklane.support_mail";

    std::string Receiver = "players@support.brisklane.example";
    std::vector<std::string> AllReceivers{"players@support.brisklane.example", "game@support.brisklane.example"};
    std::string PlainBody = "Hello Brisklane,";
};
BOOST_DESCRIBE_STRUCT(SupportMailSettings, (), (Receiver, AllReceivers, PlainBody))

}  // namespace

bool CanWriteToSupport() { return Browser::Instance().Exists(Settings::Fetch<SupportMailSettings>()->Receiver); }

void WriteToSupport() {
    const DeviceFacts& device = Device::Facts();
    const UserData& player = Player();
    constexpr const char* installation = "";  // the game data has no token for it
    const LanguageManager& texts = LanguageManager::Instance();
    // The template names its values by position, from {0} for the user id to {8} for the note, so
    // their order must not change. The empty `installation` keeps place {7}, or the note would
    // move up. Without a template, the body is just the user id.
    const std::string body = Format(Content::Text("mails/support").value_or("{0}"), Account().UserId(),
                                    player.CurrentMatchThreeLevel.Get(), device.OperatingSystem, device.AppVersion,
                                    device.Model, boost::describe::enum_to_string(player.UserSegment.Get(), ""),
                                    player.PlayerCountry, installation, texts.GetTextFromID("strSupportMailNote"));
    WriteMail(Settings::Fetch<SupportMailSettings>()->Receiver, texts.GetTextFromID("strSupportSubject"), body);
}

void WritePlainMail(Recipients recipients) {
    const auto settings = Settings::Fetch<SupportMailSettings>();
    const LanguageManager& texts = LanguageManager::Instance();
    std::string receivers;
    for (const std::string& receiver : settings->AllReceivers) receivers += receiver + ",";
    // The subject is translated, but the body is taken from the settings as it is.
    WriteMail(recipients == Recipients::All ? receivers : settings->Receiver, texts.GetTextFromID("strSupportSubject"),
              settings->PlainBody);
}

}  // namespace brisklane

RECORD_JSON(brisklane::SupportMailSettings)
