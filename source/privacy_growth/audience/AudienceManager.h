#pragma once

#include <map>
#include <string>

#include "engine/core/Singleton.h"

namespace brisklane {

// The player's properties that decide what the player is offered. They are saved in the file "audience/cache", so that
// the first requests after a restart can contain them.
class AudienceManager : public engine::Singleton<AudienceManager> {
public:
    using Parameters = std::map<std::string, std::string>;
    AudienceManager();

    void SetUserAge(int age);  // also sets whether the player counts as a child
    void SetUserIsCoppa(bool isCoppa);
    void SetUserIsPayer(bool isPayer);
    void SetUserPlatform(const std::string& platform) { Set("platform", platform); }
    void SetUserLanguage(const std::string& languageCode) { Set("language", languageCode); }
    void SetGameVersion(const std::string& gameVersion) { Set("gameVersion", gameVersion); }
    const Parameters& GetAudienceParams() const { return parameters; }

private:
    void Set(const char* key, const std::string& value);

    Parameters parameters;
};

}  // namespace brisklane
