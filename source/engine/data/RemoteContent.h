#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/data/Bundles.h"

namespace engine {

// One load of a thing by its key. Several loads of the same key live side by side; each is released once, which leaves
// what was made from it alone.
template <class T>
class ContentHandle {
public:
    ContentHandle() = default;
    explicit ContentHandle(Task<T> task) : task(std::make_shared<Task<T>>(std::move(task))) {}

    bool IsValid() const { return task != nullptr; }
    // These need a valid handle.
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

// Content that is asked for by key: it ships with the game (the folder "remote" of the content), or comes in a pack
// that "remote/catalogue.json" names.
class RemoteContent {
public:
    // Any number of callers may ask; it is done once. Ends whatever the outcome.
    static Task<> Initialise();
    static bool IsInitialised();

    // Bytes still to come before the key can be loaded; works before Initialise too. Fails for an unknown key.
    static Task<std::int64_t> DownloadSize(std::string key);

    struct Download {
        Task<> Done;
        std::int64_t Size;
        std::shared_ptr<std::atomic<std::int64_t>> Received;
        float Fraction() const;
    };
    // It goes on when it is given up, so that asking again finds what has come since.
    static Download DownloadKey(const std::string& key);

    // The file KEY + extension, downloaded first where needed. Pictures and templates are made of it where they live.
    static Task<std::string> ReadFile(std::string key, std::string extension);
};

}  // namespace engine
