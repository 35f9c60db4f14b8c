/*
 * Reads and writes the profile's entries about sign-in providers by walking one table of keys, in
 * which a null key means that nothing of that kind is stored for the provider. Functions that
 * change these flags or ids open a `SaveTransaction` first. A separate entry, `LinkedAccount`,
 * holds an account id and helps to tell whether somebody can return when the backend leaves that
 * open.
 */
#include "backend/accounts/RememberedLinks.h"

#include "game/profile/CustomDataManager.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/Saved.h"

namespace brisklane {
namespace {

// Keys in the profile. Apple has no `isLinked`, because the game can't use its sign-in without asking the player.
const struct {
    const AuthProvider& provider;
    const char* isLinked;
    const char* id;
} notes[] = {
    {AuthProvider::Facebook, "FB", nullptr},
    {AuthProvider::GoogleSignIn, "Google", "GoogleUserId"},
    {AuthProvider::Apple, nullptr, "AppleUserId"},
};

}  // namespace

bool RememberedLinks::Has(const AuthProvider& provider) {
    // Apple has no flag, so the answer for it is false even if `Replace` has stored an id.
    for (const auto& note : notes)
        if (note.provider == provider && note.isLinked) return Saved<int>(note.isLinked) == 1;
    return false;
}

void RememberedLinks::Set(const AuthProvider& provider, bool isLinked) {
    const SaveTransaction change;
    for (const auto& note : notes)
        if (note.provider == provider && note.isLinked) Saved<int>(note.isLinked) = isLinked;
}

void RememberedLinks::Replace(const AuthUser& account) {
    const SaveTransaction change;
    for (const auto& note : notes) {
        // A missing link writes 0 and an empty id, so no entry of the previous account survives.
        // `Forget` relies on this.
        const AuthUserLink* link = account.GetProviderLink(note.provider);
        if (note.isLinked) Saved<int>(note.isLinked) = link != nullptr;
        if (note.id) Saved<std::string>(note.id) = link ? link->ID : "";
    }
}

void RememberedLinks::Keep(const DataContainer& own, const AuthUser& account) {
    const SaveTransaction change;
    // Restores only the flags. A flag that `own` lacks counts as 0.
    for (const auto& note : notes)
        if (note.isLinked) Saved<int>(note.isLinked) = NumberIn(own, note.isLinked, 0);
    // If the backend doesn't say who can return, only the other device may know that somebody can.
    if (account.IsGuest) LinkedAccount() = own.GetValue("LinkedAccount").value_or("");
}

void RememberedLinks::Forget() { Replace({}); }

Saved<std::string> RememberedLinks::LinkedAccount() { return Saved<std::string>("LinkedAccount"); }

void RememberedLinks::RecordAccount(const AuthUser& account) {
    // An anonymous account leaves the earlier id in place, so its owner can still return.
    if (!account.IsAnonymous()) LinkedAccount() = account.ID;
}

bool RememberedLinks::WasEverLinked(const std::string& accountId) {
    // `Keep` can store an empty entry, which an empty id would otherwise match.
    return !accountId.empty() && LinkedAccount().Get() == accountId;
}

bool RememberedLinks::CanReturnTo(const AuthUser& account) {
    return account.IsGuest ? !*account.IsGuest : WasEverLinked(account.ID);
}

}  // namespace brisklane
