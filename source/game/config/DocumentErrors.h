#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace brisklane {

// Returns all errors in game data that is about to be built or published: files that the game doesn't read, and members
// that are missing, unknown or of a wrong type. If there are none, returns all warnings that the game logs when it
// loads the documents (see `DocumentCheck`).
//
// `folder` has only the new files. Pass an empty path if there are none. `published` has all published files that
// players would have, including the new ones. Its keys are paths, such as "QUEST_CONFIG.json" or "levels/81.txt".
std::vector<std::string> FindDocumentErrors(const std::filesystem::path& folder,
                                            const std::map<std::string, std::string>& published);

// For use in a `DocumentCheck`. These functions log a warning if players don't have a text, an image or a level that
// the document needs.
void CheckText(const std::string& id);
void CheckImage(const std::string& name);
// Returns false if a level is missing.
bool CheckLevels(int first, int last, bool mainProgression);

}  // namespace brisklane
