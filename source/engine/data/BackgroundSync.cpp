/*
 * Puts a finished buffer file in place of its target at once, and flushes it to the disk later on
 * a background thread. Replace can first keep the old content under a second name, then renames
 * the buffer and queues the open file. The thread syncs the queued files in order, and deletes a
 * backup once the latest content of its target has arrived. A backup that is left over therefore
 * marks content that may be incomplete, and Restore can bring the old one back. One mutex guards
 * the queue, the failed targets and both flags, but is released during the slow sync.
 */
#include "engine/data/BackgroundSync.h"

#include <algorithm>
#include <cerrno>
#include <condition_variable>
#include <cstdlib>
#include <fcntl.h>
#include <list>
#include <mutex>
#include <set>
#include <system_error>
#include <unistd.h>
#include <utility>

#include "engine/core/BackgroundThreads.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"

namespace engine {
namespace {

std::filesystem::path BackupName(std::filesystem::path target) { return target += ".before"; }

// Whoever takes an entry out of the queue must close its file, either through Sync or directly.
struct Written {
    int file;
    std::filesystem::path target;
};

// Returns 0 or an error number.
int Sync(const Written& written) {
    // Saves the error number before close can overwrite it.
    const int error = fdatasync(written.file) == 0 ? 0 : errno;
    close(written.file);
    // The rename is recorded in the folder, so the folder has to reach the disk as well.
    return error != 0 ? error : SyncFolder(written.target.parent_path());
}

class Queue {
public:
    void Replace(const Written& written, const std::filesystem::path& buffer, BackgroundSync::Backup backup) {
        std::unique_lock guard(lock);
        // Keep the old content. If an even older copy is still there, that one is just as good. If there is no old
        // content, or the file system has no hard links, sync the new content before renaming it.
        const auto makeBackup = [&written] {
            // A hard link gives the old content a second name without copying it, and that name
            // survives the rename.
            return link(written.target.c_str(), BackupName(written.target).c_str()) == 0 || errno == EEXIST;
        };
        if (backup == BackgroundSync::Backup::UntilSynced && !makeBackup() && fdatasync(written.file) != 0)
            throw std::system_error(errno, std::generic_category(), written.target.string());
        std::filesystem::rename(buffer, written.target);
        // New content gets a fresh chance, so an earlier failure no longer counts.
        failed.erase(written.target);
        // Drop older content of the same file from the queue. Add the new content at the end, so that it doesn't reach
        // the disk before files that were written earlier.
        for (auto earlier = waiting.begin(); earlier != waiting.end();) {
            const auto next = std::next(earlier);
            if (earlier->target == written.target) {
                // If A and B are waiting and A is replaced again, the queue becomes B, new A.
                close(earlier->file);
                waiting.erase(earlier);
            }
            earlier = next;
        }
        waiting.push_back(written);
        // Also starts a new thread if the last one has ended. If none can be started, the caller
        // syncs the file itself and is blocked meanwhile.
        if (!started)
            started = BackgroundThreads::Begin(BackgroundThreads::Disk, [this](std::stop_token stop) { Run(stop); });
        if (started)
            changed.notify_all();
        else
            SyncNext(guard);
    }

    void Finish() {
        std::unique_lock guard(lock);
        // An empty queue isn't enough, because SyncNext removes an entry before it syncs it.
        changed.wait(guard, [this] { return waiting.empty() && !busy; });
    }

    bool HasFailed(const std::filesystem::path& target) {
        const std::lock_guard guard(lock);
        return failed.contains(target);
    }
    bool HasAnyFailed() {
        const std::lock_guard guard(lock);
        return !failed.empty();
    }
    void ClearFailed() {
        const std::lock_guard guard(lock);
        failed.clear();
    }

private:
    void Run(std::stop_token stop) {
        // Takes the lock so that the stop can't fall between the thread's check and its sleep,
        // where the wake-up would be lost. Must be declared before `guard`, which is then released
        // first on return: the destructor waits for a running callback, and that one needs the
        // lock.
        const std::stop_callback wakeAtEnd(stop, [this] {
            const std::lock_guard guard(lock);
            changed.notify_all();
        });
        std::unique_lock guard(lock);
        for (;;) {
            changed.wait(guard, [&] { return !waiting.empty() || stop.stop_requested(); });
            // After a stop request, the thread still syncs everything that is waiting before it
            // ends.
            if (waiting.empty()) {
                started = false;
                return;
            }
            SyncNext(guard);
        }
    }
    void SyncNext(std::unique_lock<std::mutex>& guard) {
        const Written next = waiting.front();
        waiting.pop_front();
        busy = true;
        guard.unlock();
        const int error = Sync(next);
        guard.lock();
        busy = false;
        // Newer content may have been queued while the lock was released. Then the backup is still
        // needed, and the newer entry decides about success or failure.
        const bool isLatest = std::ranges::find(waiting, next.target, &Written::target) == waiting.end();
        if (isLatest && error == 0) unlink(BackupName(next.target).c_str());
        if (isLatest && error != 0) {
            failed.insert(next.target);
            LogError("Can't write {} to the disk: {}", next.target.string(), std::generic_category().message(error));
        }
        changed.notify_all();
    }

    std::mutex lock;
    std::condition_variable changed;
    std::list<Written> waiting;
    std::set<std::filesystem::path> failed;
    bool busy = false;
    bool started = false;
};

Queue& TheQueue() {
    static Queue& queue = *new Queue;
    return queue;
}
const OnProcessReset forget([] { TheQueue().ClearFailed(); });

}  // namespace

void BackgroundSync::Replace(int file, const std::filesystem::path& buffer, const std::filesystem::path& target,
                             Backup backup) {
    try {
        TheQueue().Replace({file, target}, buffer, backup);
    } catch (...) {
        // The queue hasn't taken over the file, so it would leak here.
        close(file);
        throw;
    }
}

bool BackgroundSync::WaitForBackup(const std::filesystem::path& target) {
    std::error_code error;
    if (!std::filesystem::exists(BackupName(target), error)) return false;
    Finish();  // this process may still be writing the file
    // A successful sync of the latest content has deleted the backup by now. One that remains
    // comes from a failed sync or an earlier run.
    return std::filesystem::exists(BackupName(target), error);
}

void BackgroundSync::DeleteBackup(const std::filesystem::path& target) {
    const int file = open(target.c_str(), O_RDONLY | O_CLOEXEC);
    // A missing target counts as arrived, because there is nothing to sync. After any other error,
    // the backup stays.
    const bool arrived = file < 0 ? errno == ENOENT : Sync({file, target}) == 0;
    if (arrived) unlink(BackupName(target).c_str());
}

bool BackgroundSync::Restore(const std::filesystem::path& target) {
    std::error_code error;
    std::filesystem::rename(BackupName(target), target, error);
    return !error;
}

void BackgroundSync::Finish() { TheQueue().Finish(); }
bool BackgroundSync::HasFailed(const std::filesystem::path& target) { return TheQueue().HasFailed(target); }
bool BackgroundSync::HasAnyFailed() { return TheQueue().HasAnyFailed(); }

}  // namespace engine
