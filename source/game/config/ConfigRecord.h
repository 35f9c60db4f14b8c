#pragma once

#include <memory>

#include "engine/core/WeakRef.h"

namespace brisklane {

// A parsed configuration document. Copies share the same data, which never changes. Accessing a document that was never
// loaded throws MissingReference.
template <class T>
class ConfigRecord {
public:
    ConfigRecord() = default;
    explicit ConfigRecord(T document) : record(std::make_shared<T>(std::move(document))) {}

    explicit operator bool() const { return record != nullptr; }
    const T* operator->() const {
        if (!record) engine::ThrowMissingReference(__PRETTY_FUNCTION__);
        return record.get();
    }
    const T& operator*() const { return *operator->(); }

private:
    std::shared_ptr<const T> record;
};

}  // namespace brisklane
