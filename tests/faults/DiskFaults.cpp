// Loaded into a game before its libraries: counts what it changes below a folder, and lets the disk fail there.
//
//     BRISKLANE_FAULT_FOLDER  the folder
//     BRISKLANE_FAULT         "kill 17": the process dies within the 17th change, a write leaves half of its bytes
//                             "full 17": from the 17th on there is no room for anything new
//                             "fail 17": the 17th alone fails
//     BRISKLANE_FAULT_COUNT   a file in which the number of changes stands at the end
#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <dlfcn.h>
#include <fcntl.h>
#include <string>
#include <string_view>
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
const Plan& plan = *new Plan;  // the game writes to the very end

__attribute__((destructor)) void TellCount() {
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

enum class Need { Room, Nothing };
// True when the change has to fail, with its reason in errno. `beforeDeath` does a part of it.
template <class Part>
bool Fails(Need need, Part beforeDeath) {
    const int number = ++changes;
    if (number == plan.place && plan.Is("kill")) {
        beforeDeath();
        raise(SIGKILL);
    }
    const bool full = plan.Is("full") && need == Need::Room && number >= plan.place;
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
    if (flags & O_CREAT && IsBelow(path) && Fails(Need::Room)) return -1;
    static const auto real = Real<int(const char*, int, ...)>("open");
    return real(path, flags, mode);
}
int open64(const char* path, int flags, ...) __attribute__((alias("open")));

ssize_t write(int file, const void* bytes, std::size_t count) {
    static const auto real = Real<ssize_t(int, const void*, std::size_t)>("write");
    if (IsBelow(file) && Fails(Need::Room, [&] { real(file, bytes, count / 2); })) return -1;
    return real(file, bytes, count);
}
ssize_t writev(int file, const iovec* parts, int count) {
    static const auto real = Real<ssize_t(int, const iovec*, int)>("writev");
    if (IsBelow(file) && Fails(Need::Room, [&] { real(file, parts, count / 2); })) return -1;
    return real(file, parts, count);
}

int fdatasync(int file) {
    static const auto real = Real<int(int)>("fdatasync");
    return IsBelow(file) && Fails(Need::Room) ? -1 : real(file);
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
