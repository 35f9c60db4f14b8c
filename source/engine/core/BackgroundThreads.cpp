/*
 * Holds the background threads by kind and, when static objects are destroyed at exit, stops and
 * joins them in the order of the enum. Begin accepts threads of a kind until End has finished with
 * it. A thread must return once its stop token is triggered, because End waits for it without a
 * limit.
 */
#include "engine/core/BackgroundThreads.h"

#include <array>
#include <mutex>
#include <openssl/crypto.h>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

class Threads {
public:
    bool Begin(BackgroundThreads::Kind kind, std::function<void(std::stop_token)> run) {
        const std::lock_guard guard(lock);
        if (kind < stoppedKinds) return false;
        try {
            kinds[kind].emplace_back(std::move(run));
            return true;
        } catch (const std::system_error& error) {
            if (!std::exchange(isReported, true)) LogWarning("Can't start another background thread: {}", error.what());
            return false;
        }
    }

    void End() {
        std::unique_lock guard(lock);
        for (std::vector<std::jthread>& kind : kinds) {
            while (!kind.empty()) {  // a thread that is stopping may start another one
                std::vector<std::jthread> ending = std::exchange(kind, {});
                // Joining with the lock held would deadlock as soon as one of these threads calls
                // Begin.
                guard.unlock();
                // Tells all of them before the first join, so that they wind down at the same
                // time.
                for (std::jthread& thread : ending) thread.request_stop();
                ending.clear();  // joins them
                guard.lock();
            }
            // Still under the lock that saw the list empty, so no thread of this kind can slip in
            // between.
            ++stoppedKinds;
        }
    }

private:
    std::mutex lock;
    // Sized by Disk, which must therefore stay the last kind.
    std::array<std::vector<std::jthread>, BackgroundThreads::Disk + 1> kinds;
    int stoppedKinds = 0;
    bool isReported = false;
};

Threads& TheThreads() {
    static Threads& threads = *new Threads;  // never destroyed: used until the process exits
    // Initialise OpenSSL before `end`, so that OpenSSL cleans up only after the threads have stopped.
    [[maybe_unused]] static const int ciphers = OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CRYPTO_STRINGS, nullptr);
    static const struct End {
        ~End() { threads.End(); }
    } end;
    return threads;
}

}  // namespace

bool BackgroundThreads::Begin(Kind kind, std::function<void(std::stop_token)> run) {
    return TheThreads().Begin(kind, std::move(run));
}

}  // namespace engine
