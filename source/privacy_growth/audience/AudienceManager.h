#pragma once

#include <map>
#include <string>

#include "engine/core/Singleton.h"

namespace brisklane {

// What may be known of the player for choosing what they are offered, by name. The file "audience/cache" keeps it, so
// that the first requests of the next run have it, too.
class AudienceManager : public engine::Singleton<AudienceManager> {
public:
    using Parameters = std::map<std::string, std::string>;
    AudienceManager();

    void SetUserAge(int age);  // and with it whether the player counts as a child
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
