// A library that is preloaded into the game. It counts all changes to the files in a folder, and can make one of them
// fail. Environment variables:
//
//     BRISKLANE_FAULT_FOLDER  the folder
//     BRISKLANE_FAULT         "kill 17": kills the process during the 17th change. A write leaves half of its bytes
//                             "cut 17": like kill, but also cuts the power. Files that were not synced are then empty
//                             "full 17": from the 17th change on, there is no space on the disk
//                             "fail 17": only the 17th change fails
//     BRISKLANE_FAULT_COUNT   a file in which the number of changes is saved at the end
#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <dlfcn.h>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <sys/stat.h>
#include <sys/uio.h>
#include <unistd.h>

namespace {

std::atomic<int> changes = 0;

struct Plan {
    std::string folder = Setting("BRISKLANE_FAULT_FOLDER");
    char kind[8] = "none";
    int place = 0;

    Plan() { std::sscanf(Setting("BRISKLANE_FAULT"), "%7s %d", kind, &place); }
    bool Is(std::string_view wanted) const { return wanted == kind; }
    static const char* Setting(const char* name) {
        const char* value = std::getenv(name);
        return value ? value : "";
    }
};
const Plan& plan = *new Plan;  // never destroyed: the game writes until it exits

__attribute__((destructor)) void SaveCount() {
    if (FILE* file = std::fopen(Plan::Setting("BRISKLANE_FAULT_COUNT"), "w")) {
        std::fprintf(file, "%d\n", changes.load());
        std::fclose(file);
    }
}

template <class Function>
Function* Real(const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

bool IsBelow(std::string_view path) { return !plan.folder.empty() && path.starts_with(plan.folder); }
bool IsBelow(int file) {
    char path[4096];
    const ssize_t length = readlink(("/proc/self/fd/" + std::to_string(file)).c_str(), path, sizeof(path));
    return length > 0 && IsBelow({path, static_cast<std::size_t>(length)});
}

// Files with unsynced contents, which would be empty after a power cut
class Unsynced {
public:
    void Add(int file) {
        const std::lock_guard guard(lock);
        nodes.insert(NodeOf(file));
    }
    void Remove(int file) {
        const std::lock_guard guard(lock);
        nodes.erase(NodeOf(file));
    }
    // Never releases the lock, so that other threads stop at their next write, as without power.
    void Empty() {
        lock.lock();
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(plan.folder, error)) {
            struct stat facts {};
            if (stat(entry.path().c_str(), &facts) == 0 && nodes.contains(facts.st_ino) && S_ISREG(facts.st_mode))
                (void)!truncate(entry.path().c_str(), 0);
        }
    }

private:
    static ino_t NodeOf(int file) {
        struct stat facts {};
        return fstat(file, &facts) == 0 ? facts.st_ino : 0;
    }
    std::mutex lock;
    std::set<ino_t> nodes;
};
Unsynced& unsynced = *new Unsynced;

enum class Need { Space, Nothing };
// Returns true if the change must fail, with the reason in errno. `beforeDeath` makes a part of the change before the
// process is killed.
template <class Part>
bool Fails(Need need, Part beforeDeath) {
    const int number = ++changes;
    if (number == plan.place && (plan.Is("kill") || plan.Is("cut"))) {
        beforeDeath();
        if (plan.Is("cut")) unsynced.Empty();
        raise(SIGKILL);
    }
    const bool full = plan.Is("full") && need == Need::Space && number >= plan.place;
    const bool broken = plan.Is("fail") && number == plan.place;
    if (full || broken) errno = full ? ENOSPC : EIO;
    return full || broken;
}
bool Fails(Need need) {
    return Fails(need, [] {});
}

}  // namespace

extern "C" {

int open(const char* path, int flags, ...) {
    va_list rest;
    va_start(rest, flags);
    const mode_t mode = flags & O_CREAT ? va_arg(rest, mode_t) : 0;
    va_end(rest);
    if (flags & O_CREAT && IsBelow(path) && Fails(Need::Space)) return -1;
    static const auto real = Real<int(const char*, int, ...)>("open");
    return real(path, flags, mode);
}
int open64(const char* path, int flags, ...) __attribute__((alias("open")));

ssize_t write(int file, const void* bytes, std::size_t count) {
    static const auto real = Real<ssize_t(int, const void*, std::size_t)>("write");
    if (!IsBelow(file)) return real(file, bytes, count);
    unsynced.Add(file);
    if (Fails(Need::Space, [&] { real(file, bytes, count / 2); })) return -1;
    return real(file, bytes, count);
}
ssize_t writev(int file, const iovec* parts, int count) {
    static const auto real = Real<ssize_t(int, const iovec*, int)>("writev");
    if (!IsBelow(file)) return real(file, parts, count);
    unsynced.Add(file);
    if (Fails(Need::Space, [&] { real(file, parts, count / 2); })) return -1;
    return real(file, parts, count);
}

int fdatasync(int file) {
    static const auto real = Real<int(int)>("fdatasync");
    if (IsBelow(file) && Fails(Need::Space)) return -1;
    const int outcome = real(file);
    unsynced.Remove(file);
    return outcome;
}

int fsync(int file) {
    static const auto real = Real<int(int)>("fsync");
    return IsBelow(file) && Fails(Need::Space) ? -1 : real(file);
}

int link(const char* from, const char* to) {
    static const auto real = Real<int(const char*, const char*)>("link");
    return IsBelow(to) && Fails(Need::Space) ? -1 : real(from, to);
}
int rename(const char* from, const char* to) {
    static const auto real = Real<int(const char*, const char*)>("rename");
    return IsBelow(to) && Fails(Need::Nothing) ? -1 : real(from, to);
}
int unlink(const char* path) {
    static const auto real = Real<int(const char*)>("unlink");
    return IsBelow(path) && Fails(Need::Nothing) ? -1 : real(path);
}
int remove(const char* path) {
    static const auto real = Real<int(const char*)>("remove");
    return IsBelow(path) && Fails(Need::Nothing) ? -1 : real(path);
}
}
