#pragma once

#include <functional>

namespace engine {

// Resets everything that lives as long as the process, so that a test starts like a new one. The game never calls this.
void ResetSingletons();
// Resets state that isn't in a Singleton. Define a static object next to that state:
//
//     const OnProcessReset forget([] { screens.clear(); });
struct OnProcessReset {
    explicit OnProcessReset(std::function<void()> reset);
};
// Keeps a pointer to an object that is never destroyed, so that it doesn't count as leaked.
void KeepUntilExit(const void* object);

// One object of type T for the whole process, created when it is first used. Main thread only.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance) {
            static const OnProcessReset forget(Reset);
            instance = new T;  // Initialize may already call Instance
            KeepUntilExit(instance);
            instance->Initialize();
        }
        return *instance;
    }
    // The next use creates a new object. The old one is not destroyed, because others may still use it.
    static void Reset() { instance = nullptr; }

protected:
    virtual ~Singleton() = default;
    virtual void Initialize() {}

private:
    static inline T* instance = nullptr;
};

}  // namespace engine
