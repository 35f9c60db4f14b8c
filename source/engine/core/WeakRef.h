#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>

#include "engine/core/Exception.h"

namespace engine {

// Base class for objects that reuse the memory of freed ones, because thousands of them come and go. Main thread only.
struct Pooled {
    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);
};

// Base class for objects that a WeakRef can point to. Main thread only.
class WeakRefTarget : public Pooled {
public:
    WeakRefTarget();
    virtual ~WeakRefTarget();
    WeakRefTarget(const WeakRefTarget&) = delete;
    WeakRefTarget& operator=(const WeakRefTarget&) = delete;

    bool Exists() const { return IsCurrent(slot, generation); }

protected:
    // Makes all references to this object null, although it still exists.
    void Expire();

private:
    template <class>
    friend class WeakRef;
    static bool IsCurrent(std::uint32_t slot, std::uint32_t generation) { return generations[slot] == generation; }

    // For each slot, the number of objects that it has held before. Every access through a WeakRef reads it.
    static const std::uint32_t* generations;
    std::uint32_t slot;
    std::uint32_t generation;
};

[[noreturn]] void ThrowMissingReference(const char* type);

// A reference that becomes null when its target is destroyed. Copying is cheap. Other threads may hold and pass on a
// reference, but only the main thread may access its target.
template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(std::nullptr_t) {}
    WeakRef(T* target) : target(target) {
        if (!target) return;
        const WeakRefTarget& base = *target;  // in case the target hides its members
        slot = base.slot;
        generation = base.generation;
    }
    template <class U>
    requires std::convertible_to<U*, T*> &&(!std::same_as<U, T>)WeakRef(const WeakRef<U>& other)
        : target(other.target), slot(other.slot), generation(other.generation) {}

    T* Get() const { return target && WeakRefTarget::IsCurrent(slot, generation) ? target : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const {
        T* found = Get();
        if (!found) ThrowMissingReference(__PRETTY_FUNCTION__);
        return found;
    }
    T& operator*() const { return *operator->(); }

    friend bool operator==(const WeakRef& a, const WeakRef& b) { return a.Get() == b.Get(); }
    friend bool operator==(const WeakRef& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const WeakRef& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    template <class>
    friend class WeakRef;
    T* target = nullptr;
    std::uint32_t slot = 0;
    std::uint32_t generation = 0;
};

template <class T>
WeakRef(T*) -> WeakRef<T>;

}  // namespace engine
