#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// What lives as long as the process: with ResetSingletons a test starts as a new process does. The game itself never
// forgets them.
void ResetSingletons();
// For state of the process that no Singleton keeps; a static object beside it:
//
//     const OnProcessReset forget([] { screens.clear(); });
struct OnProcessReset {
    explicit OnProcessReset(std::function<void()> reset);
};

// One object of T for the whole process, made at the first use. Main thread.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance) {
            static const OnProcessReset forget(Reset);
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
