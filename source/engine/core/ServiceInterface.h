#pragma once

#include <typeinfo>
#include <vector>

#include "engine/core/Singleton.h"

namespace engine {

// A service interface that this program uses. A test checks that the running game implements all of them.
struct UsedService {
    const std::type_info& type;
    bool (*exists)();
    static std::vector<UsedService>& All() {
        static std::vector<UsedService> all;
        return all;
    }
};

// An interface through which a lower layer calls a higher one. The lower layer declares the functions, with neutral
// defaults. The higher layer overrides them and calls Register. Its object is used until it is destroyed or another one
// is registered.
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
        static const OnProcessReset forget([] { current = nullptr; });  // a reset doesn't destroy singletons
        current = this;
    }

private:
    static inline ServiceInterface* current = nullptr;
    static inline const bool listed = (UsedService::All().push_back({typeid(Service), &Exists}), true);
};

}  // namespace engine
