#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/data/Bundles.h"

namespace engine {

// One load of a content key. The same key may be loaded several times. Release each handle once. Objects that were made
// from the content stay valid after that.
template <class T>
class ContentHandle {
public:
    ContentHandle() = default;
    explicit ContentHandle(Task<T> task) : task(std::make_shared<Task<T>>(std::move(task))) {}

    bool IsValid() const { return task != nullptr; }
    // All functions below throw InvalidOperationException if the handle is not valid.
    bool IsDone() const { return Loading().IsDone(); }
    bool Succeeded() const { return IsDone() && !Loading().IsFailed(); }
    std::exception_ptr Failure() const { return Loading().Error(); }
    T Result() const { return Loading().Result(); }
    const Task<T>& Loading() const {
        if (!task) throw InvalidOperationException("The content handle was released.");
        return *task;
    }
    void Release() {
        Loading();
        task.reset();
    }

private:
    std::shared_ptr<Task<T>> task;
};

// Loads content by key. It is either in the folder "remote" of the content, or in a pack that "remote/catalogue.json"
// lists and that must be downloaded.
class RemoteContent {
public:
    // Can be called several times. Never fails.
    static Task<> Initialise();
    static bool IsInitialised();

    // True if the game has the file `key` + `extension`, or if a listed pack has the key.
    static bool Contains(const std::string& key, const std::string& extension);

    // Returns how many bytes must be downloaded before the key can be loaded. Also works before Initialise. Fails if
    // the key is unknown.
    static Task<std::int64_t> DownloadSize(std::string key);

    struct Download {
        Task<> Done;
        std::int64_t Size;
        std::shared_ptr<std::atomic<std::int64_t>> Received;
        float Fraction() const;
    };
    // The download continues even if the caller drops it. Another call joins it.
    static Download DownloadKey(const std::string& key);

    // Returns the contents of the file KEY + extension. Downloads it first, if needed.
    static Task<std::string> ReadFile(std::string key, std::string extension);
};

}  // namespace engine
