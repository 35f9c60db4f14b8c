#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/WeakRef.h"

namespace engine {

// A list of listeners, called in the order in which they were added. If a listener adds or removes others, this affects
// only the next call. If a listener throws, the exception is logged and the others are still called.
template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    // Stays until Clear is called.
    void Add(Listener listener) { Insert({{}, false, {}, std::move(listener)}); }
    // Stays until its owner, usually a component, is destroyed.
    void Add(WeakRef<WeakRefTarget> owner, Listener listener) { Insert({owner, true, {}, std::move(listener)}); }
    // You can add a function several times. Each call of Remove removes one of them.
    template <class T, class Base>
    void Add(T* target, void (Base::*function)(Args...)) {
        Insert({WeakRef<WeakRefTarget>(target), true, KeyOf(target, function),
                [target, function](Args... args) { (target->*function)(args...); }});
    }
    template <class T, class Base>
    void Remove(T* target, void (Base::*function)(Args...)) {
        Write();
        const Key key = KeyOf(target, function);
        for (auto entry = entries->begin(); entry != entries->end(); ++entry) {
            if (entry->key != key) continue;
            entries->erase(entry);
            return;
        }
    }
    void Clear() { entries.reset(); }
    bool IsEmpty() const {
        if (!entries) return true;
        for (const Entry& entry : *entries)
            if (!entry.owned || entry.owner) return false;
        return true;
    }

    void operator()(Args... args) const {
        if (!entries) return;
        const auto snapshot = entries;
        for (const Entry& entry : *snapshot) {
            if (entry.owned && !entry.owner) continue;
            try {
                entry.listener(args...);
            } catch (...) {
                LogCurrentException("event listener");
            }
        }
    }

private:
    struct Key {
        const void* target = nullptr;
        std::array<char, 2 * sizeof(void*)> function{};
        bool operator==(const Key&) const = default;
    };
    struct Entry {
        WeakRef<WeakRefTarget> owner;
        bool owned;
        Key key;
        Listener listener;
    };
    template <class T, class Operation>
    static Key KeyOf(T* target, Operation function) {
        Key key{target};
        static_assert(sizeof(function) <= sizeof(key.function));
        std::memcpy(key.function.data(), &function, sizeof(function));
        return key;
    }
    // Copies the list if a running call uses it as its snapshot.
    void Write() {
        if (!entries)
            entries = std::make_shared<std::vector<Entry>>();
        else if (entries.use_count() > 1)
            entries = std::make_shared<std::vector<Entry>>(*entries);
    }
    void Insert(Entry entry) {
        Write();
        std::erase_if(*entries, [](const Entry& old) { return old.owned && !old.owner; });
        entries->push_back(std::move(entry));
    }

    std::shared_ptr<std::vector<Entry>> entries;
};

}  // namespace engine
