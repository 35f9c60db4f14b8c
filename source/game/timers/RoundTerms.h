#pragma once

#include <optional>
#include <string>

#include "engine/core/Json.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/SavedRecord.h"

namespace brisklane {

// The part of a document on which the running round of an event is based, as the player knows it. It's stored in the
// profile. If a newer document changes or removes that part, the event can still pay what the player has earned.
//
//     RoundTerms<QuestData> terms{"QuestTerms"};
//
// T needs a RECORD_JSON.
template <class T>
class RoundTerms {
public:
    explicit constexpr RoundTerms(const char* key) : key(key), text(key) {}

    // If the terms have changed, stores the new ones. If there were others before, first calls `settle` with them, in
    // the same SaveTransaction.
    template <class Settle>
    void Update(const std::optional<T>& latest, Settle settle) {
        const std::string updated = latest ? engine::ToJson(*latest) : "";
        if (text.Get() == updated) return;
        const SaveTransaction change;
        if (const auto old = ReadSavedRecord<T>(key, text)) settle(*old);
        text = updated;
    }
    // Call this at the end of a round.
    void Clear() {
        if (!text.Get().empty()) text = std::string();
    }

private:
    const char* key;
    Saved<std::string> text;
};

}  // namespace brisklane
