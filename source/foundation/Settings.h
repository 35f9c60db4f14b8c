// Tunable values of the services. A settings type is a record with an id, which may be empty: then its name counts.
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

namespace brisklane {

using namespace engine;

class Settings {
public:
    // The defaults of the type, overlaid by "settings/ID.json" of the content and then by the file of that name in the
    // data folder. Read once: all callers share one object, until someone asks to reload.
    //
    // A file overlays numbers and flags even where it leaves them out: they become zero. A type with MergeSettings
    // decides by itself what it takes.
    template <class T>
    static std::shared_ptr<T> Fetch(bool reload = false) {
        std::shared_ptr<void>& cached = Cached(typeid(T));
        if (!cached || reload) {
            auto settings = std::make_shared<T>();
            Overlay(MakeID(T::settingsId, typeid(T)), [&settings](const Value& file) {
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

    // They are read anew when they are asked for next.
    static void Forget();

private:
    static std::shared_ptr<void>& Cached(std::type_index type);
    static std::string MakeID(const std::string& id, const std::type_info& type);
    // Hands over each file that there is, the stronger one last. Whatever is wrong with one is logged.
    static void Overlay(const std::string& id, const std::function<void(const Value&)>& take);
};

}  // namespace brisklane
