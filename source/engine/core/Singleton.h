#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// What lives as long as the process: with ForgetSingletons a test starts as a new process does. The game itself never
// forgets them.
void ForgetSingletons();
// For state of the process that no Singleton keeps; a static object beside it:
//
//     const AtForgetting forget([] { screens.clear(); });
struct AtForgetting {
    explicit AtForgetting(std::function<void()> reset);
};

// One object of T for the whole process, made at the first use. Main thread.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance) {
            static const AtForgetting forget(Reset);
            all.push_back(std::make_unique<T>());
            instance = all.back().get();  // Initialize may already ask for it
            instance->Initialize();
        }
        return *instance;
    }
    // The next use starts over with a new one; those who hold the old one can go on with it.
    static void Reset() { instance = nullptr; }

protected:
    virtual ~Singleton() = default;
    virtual void Initialize() {}

private:
    static inline auto& all = *new std::vector<std::unique_ptr<T>>;  // usable until the very end
    static inline T* instance = nullptr;
};

}  // namespace engine
