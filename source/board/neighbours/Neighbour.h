#pragma once

namespace brisklane {

// A service that a higher floor offers to the level: the floor above derives from it and registers itself. Until then,
// and after its end, a neutral one answers, so that a level runs on its own.
template <class Service>
class Neighbour {
public:
    static Service& Get() {
        static Service neutral;
        return current ? *current : neutral;
    }
    static bool Exists() { return current != nullptr; }

    virtual ~Neighbour() {
        if (current == this) current = nullptr;
    }

protected:
    void Register() { current = static_cast<Service*>(this); }

private:
    static inline Service* current = nullptr;
};

}  // namespace brisklane
