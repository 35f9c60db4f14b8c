#pragma once

#include <memory>

#include "engine/core/Ref.h"

namespace brisklane {

// A parsed document, shared with whoever copies this. Looking into one that was never loaded throws MissingReference.
template <class T>
class ConfigRecord {
public:
    ConfigRecord() = default;
    explicit ConfigRecord(T document) : record(std::make_shared<T>(std::move(document))) {}

    explicit operator bool() const { return record != nullptr; }
    T* operator->() const {
        if (!record) engine::ThrowMissingReference(__PRETTY_FUNCTION__);
        return record.get();
    }
    T& operator*() const { return *operator->(); }

private:
    std::shared_ptr<T> record;
};

}  // namespace brisklane
