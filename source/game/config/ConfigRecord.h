#pragma once

#include <memory>

#include "engine/core/WeakRef.h"

namespace brisklane {

// A parsed document, shared with whoever copies this, and changed by nobody: what else has a say in a rule has it where
// the rule is asked for. Looking into one that was never loaded throws MissingReference.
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
