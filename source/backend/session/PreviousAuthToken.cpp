/*
 * Keeps a single token in a file under the data folder, and reads a missing one as an empty
 * string.
 */
#include "backend/session/PreviousAuthToken.h"

#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"

namespace brisklane {
namespace {

std::filesystem::path File() { return engine::DataFolder::Root() / "auth/previous/PreviousAuthToken"; }

}  // namespace

std::string PreviousAuthToken::Get() { return engine::ReadFile(File()).value_or(""); }
void PreviousAuthToken::Set(const std::string& token) { engine::ReplaceFile(File(), token); }
// `remove` doesn't fail if the file is missing.
void PreviousAuthToken::Delete() { std::filesystem::remove(File()); }

}  // namespace brisklane
