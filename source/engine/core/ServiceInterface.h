#pragma once

#include <typeinfo>
#include <vector>

#include "engine/core/Singleton.h"

namespace engine {

// The services that somebody in this program asks: a test sees to it that the running game answers them all.
struct AskedService {
    const std::type_info& type;
    bool (*exists)();
    static std::vector<AskedService>& All() {
        static std::vector<AskedService> all;
        return all;
    }
};

// What a room asks of the rooms above it. The lower room declares the questions, with answers that suit while nobody
// is there; the higher one derives from them and calls Register. It answers until its end or the next registration.
//
//     class Weather : public ServiceInterface<Weather> { public: virtual bool Rains() { return false; } };
//     if (Weather::Get().Rains()) ...
template <class Service>
class ServiceInterface {
public:
    static Service& Get() {
        static_cast<void>(&listed);
        static Service neutral;
        return current ? *static_cast<Service*>(current) : neutral;
    }
    static bool Exists() { return current != nullptr; }

    ServiceInterface() = default;
    ServiceInterface(const ServiceInterface&) = delete;
    ServiceInterface& operator=(const ServiceInterface&) = delete;
    virtual ~ServiceInterface() {
        if (current == this) current = nullptr;
    }

protected:
    void Register() {
        static const OnProcessReset forget([] { current = nullptr; });  // singletons live on unseen
        current = this;
    }

private:
    static inline ServiceInterface* current = nullptr;
    static inline const bool listed = (AskedService::All().push_back({typeid(Service), &Exists}), true);
};

}  // namespace engine
