#include "backend/identity/AuthStorage.h"

#include <algorithm>

#include "backend/identity/AuthJson.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"

namespace brisklane {
namespace {

// A part that is left out is empty; a null in its place is no identity file of ours.
void RefuseNullParts(const Value& file) {
    const auto* parts = file.As<Value::Map>();
    const bool broken =
        !parts || std::any_of(parts->begin(), parts->end(), [](const auto& part) { return part.value.IsNone(); });
    if (broken) throw InvalidOperationException("typecode is null, struct not supported");
}

}  // namespace

AuthStorage::AuthStorage(Log log) : log(std::move(log)), folder(DataFolder::Root() / "auth/default") {}

AuthIdentity AuthStorage::FetchIdentity() {
    if (!remembered) remembered = Read().value_or(AuthIdentity());
    return *remembered;
}

std::optional<AuthIdentity> AuthStorage::Read() const {
    const std::optional<std::string> text = ReadFile(folder / "identity");
    if (!text) return {};
    try {
        return FromAuthJson<AuthIdentity>(*text);
    } catch (const ParseException& error) {
        log.Error(std::string("Failed parsing stored identity, error was: (") + error.what() + ")");
        return {};
    }
}

void AuthStorage::StoreIdentity(const AuthIdentity& identity) {
    remembered = identity;
    ReplaceFile(folder / "identity", ToJson(identity));
}

void AuthStorage::Clear() {
    remembered.reset();
    std::filesystem::remove_all(folder);
}

}  // namespace brisklane
