/*
 * Compares the free bytes and free file entries of a disk with a reserve that callers can scale.
 */
#include "server/framework/DiskSpace.h"

#include <algorithm>
#include <sys/statvfs.h>

namespace server {

constexpr std::uintmax_t mostReservedBytes = 1 << 30;

bool IsDiskNearlyFull(const std::filesystem::path& folder, std::uintmax_t reusable, double reserves) {
    struct statvfs disk {};
    // A failed query counts as enough space, so it never causes a refusal.
    if (statvfs(folder.c_str(), &disk) != 0) return false;
    // A disk of 5 GB reserves 0.5 GB.
    const auto reserved = static_cast<double>(std::min(mostReservedBytes, disk.f_blocks * disk.f_frsize / 10));
    // Many small files can also use up the number of files.
    return static_cast<double>(disk.f_bavail * disk.f_frsize + reusable) < reserves * reserved ||
           static_cast<double>(disk.f_favail) < reserves * static_cast<double>(disk.f_files / 100);
}

}  // namespace server
