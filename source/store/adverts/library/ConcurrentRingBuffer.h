#pragma once

#include <algorithm>
#include <atomic>
#include <bit>
#include <cstdint>
#include <thread>
#include <vector>

#include "engine/core/Exception.h"

namespace brisklane {

struct ConcurrentRingBufferException : engine::Exception {
    using Exception::Exception;
};

// Hands values from one thread to another without a lock: only one may enqueue and only one dequeue at a time.
template <class T>
class ConcurrentRingBuffer {
public:
    explicit ConcurrentRingBuffer(std::size_t capacity) : entries(std::bit_ceil(std::max<std::size_t>(capacity, 2))) {}

    std::size_t Capacity() const { return entries.size(); }
    std::size_t Count() const { return static_cast<std::size_t>(produced - consumed); }

    // Waits while it is full.
    void Enqueue(T item) {
        const std::uint64_t next = produced.load(std::memory_order_relaxed) + 1;
        while (next - consumed.load(std::memory_order_acquire) > entries.size()) std::this_thread::yield();
        entries[SlotOf(next)] = std::move(item);
        produced.store(next, std::memory_order_release);
    }
    bool TryDequeue(T& item) {
        const std::uint64_t next = consumed.load(std::memory_order_relaxed) + 1;
        if (produced.load(std::memory_order_acquire) < next) return false;
        item = std::move(entries[SlotOf(next)]);
        consumed.store(next, std::memory_order_release);
        return true;
    }

private:
    static constexpr std::size_t cacheLine = 64;  // bytes; the two threads never write to the same one
    std::size_t SlotOf(std::uint64_t number) const { return number & (entries.size() - 1); }

    std::vector<T> entries;
    alignas(cacheLine) std::atomic<std::uint64_t> consumed = 0;
    alignas(cacheLine) std::atomic<std::uint64_t> produced = 0;
};

}  // namespace brisklane
