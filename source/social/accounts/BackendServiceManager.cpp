/*
 * Gives the rest of the game one place to ask about the connection, the account and the country's
 * name. Most answers are passed on from the session or the account links and aren't cached here,
 * so they may change between two calls.
 */
#include "social/accounts/BackendServiceManager.h"

#include <algorithm>
#include <boost/algorithm/string.hpp>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/Languages.h"

namespace brisklane {

bool BackendServiceManager::IsInternetReachable() const {
    return engine::Device::InternetReachability() != engine::Reachability::None;
}

bool BackendServiceManager::IsAuthenticated() const { return Session().Authenticated(); }

bool BackendServiceManager::IsAnonymous() const { return Session().IsAnonymous(); }

bool BackendServiceManager::IsProfileLoaded() const { return Session().isProfileLoaded; }

bool BackendServiceManager::HasRealSignIn() const { return !Session().SignInClient().empty(); }

const std::string& BackendServiceManager::UserId() const { return Session().userID; }

bool BackendServiceManager::HasProvider(std::string_view provider) const {
    // Other ids, even valid ones of further providers, give false.
    for (const AuthProvider& one : {AuthProvider::Facebook, AuthProvider::Apple, AuthProvider::GoogleSignIn})
        if (provider == one.ID) return AccountLinks().HasProvider(one);
    return false;
}

std::string BackendServiceManager::LoadedExperimentName() const {
    return engine::Preferences::GetText("experiment", "default");
}
std::string BackendServiceManager::LoadedVariantName() const { return Session().LoadedVariantName(); }

// CountryCSV has a line for each country: its code, then its name in each language, separated by commas.
std::string BackendServiceManager::GetCountryName(std::string_view code) const {
    // The added line break lets the first country be found like the others. Searching for break,
    // code and comma matches whole codes at the start of a line only. A missing table ends in the
    // fallback name.
    const std::string table = "\n" + engine::Content::Text("countries/CountryCSV").value_or("");
    const std::size_t line = table.find("\n" + std::string(code) + ",");
    if (code.empty() || line == table.npos) return "Country";
    std::vector<std::string> names;
    // Skips the line break, the code and the comma. For `DE` in `\nDE,Germany,Deutschland`, `line`
    // is 0 and `first` is 4, where `Germany` begins.
    const std::size_t first = line + code.size() + 2;
    // On a last line without a break `find` gives `npos`; the length is then huge, and `substr`
    // cuts it to the end of the text.
    boost::split(names, table.substr(first, table.find('\n', first) - first), boost::is_any_of(","));
    // The position in `languages` is used as the column, so both must keep the same order.
    const auto language = std::ranges::find(languages, LanguageManager::Instance().CurrentLanguage(), &Language::name);
    const auto column = static_cast<std::size_t>(language - languages.begin());
    // A language beyond the last column gets the first name. `names` has at least one entry, since
    // splitting an empty text still gives one.
    return names[column < names.size() ? column : 0];
}

Task<std::string> BackendServiceManager::DeviceAuthetication() { return AccountLinks().GuestAuthentication(); }

Task<bool> BackendServiceManager::DeleteProfile() {
    // Don't remove the links to sign-in providers here: they go with the account, and must stay if the backend refuses.
    const bool deleted = AWAIT(AccountLinks().DeleteUser());
    LogInfo("DeleProfileCallback{}", ToText(deleted));
    co_return deleted;
}

}  // namespace brisklane
