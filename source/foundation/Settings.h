// Settings that can be changed without a new build. A settings type is a described struct with an id. If the id is
// empty, the name of the struct is used:
//
//     struct ListenerSettings {
//         static constexpr const char* settingsId = "quvo.network.listener";
//         int Interval = 5;
//         void MergeSettings(const ListenerSettings& file);  // optional
//     };
//     BOOST_DESCRIBE_STRUCT(ListenerSettings, (), (Interval))   // and RECORD_JSON in its source file
#pragma once

#include <functional>
#include <memory>
#include <typeindex>

#include "engine/core/Json.h"
#include "engine/data/UnknownKeys.h"

namespace brisklane {

using namespace engine;

class Settings {
public:
    // Returns the defaults of the type, overridden by "settings/ID.json" in the content, and then by the file with the
    // same name in the data folder. The files are read only once. All callers share the same object until somebody
    // passes `reload`.
    //
    // If a file leaves out a number or a flag, it becomes 0. To avoid this, define `MergeSettings`, which decides what
    // to take from a file.
    template <class T>
    static std::shared_ptr<T> Fetch(bool reload = false) {
        std::shared_ptr<void>& cached = Cached(typeid(T));
        if (!cached || reload) {
            auto settings = std::make_shared<T>();
            const std::string id = MakeID(T::settingsId, typeid(T));
            Overlay(id, ToValue(*settings), [&settings, &id](const Value& file) {
                WarnAboutUnknownKeys(id + ".json", file, ToValue(*settings));
                if constexpr (requires { settings->MergeSettings(*settings); }) {
                    T read{};
                    ReadInto(read, file, JsonRules::Settings);
                    settings->MergeSettings(read);
                } else {
                    T overlaid = *settings;
                    ReadInto(overlaid, file, JsonRules::Overlay);
                    *settings = std::move(overlaid);
                }
            });
            cached = std::move(settings);
        }
        return std::static_pointer_cast<T>(cached);
    }

    // Ignores addresses of servers in the content until the process ends. For tests and scripts, which must not use the
    // servers of real players.
    static void IgnoreBuiltInServers();
    // The next call of `Fetch` reads the files again.
    static void Forget();

private:
    static std::shared_ptr<void>& Cached(std::type_index type);
    static std::string MakeID(const std::string& id, const std::type_info& type);
    // Calls `take` for each file that exists. The file with the highest priority comes last. Errors are logged.
    static void Overlay(const std::string& id, const Value& defaults, const std::function<void(const Value&)>& take);
};

}  // namespace brisklane
