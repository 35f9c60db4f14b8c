#pragma once

#include <filesystem>

namespace engine {

// What was written during a frame reaches the disk on a thread of its own, in the order in which it was written. A
// killed process loses nothing of it; only a power cut may, until it has arrived. Any thread.
class BackgroundSync {
public:
    enum class Old {
        Dropped,
        Kept,  // beside it as "NAME.before", until the new content has arrived
    };
    // Gives the buffer the target's name. The open file is closed in any case. Throws std::system_error.
    static void Replace(int file, const std::filesystem::path& buffer, const std::filesystem::path& target, Old old);
    // The old content that an ended process has kept, see Old::Kept. Restore puts it back and answers whether it could.
    static bool WaitForKept(const std::filesystem::path& target);
    static void DropKept(const std::filesystem::path& target);
    static bool Restore(const std::filesystem::path& target);

    // Waits until all that was written is on the disk.
    static void Finish();
    // Whether the disk refused the latest content of a file, or of any.
    static bool IsRefused(const std::filesystem::path& target);
    static bool IsAnyRefused();
};

}  // namespace engine
