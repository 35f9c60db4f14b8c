#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace brisklane {

// Returns all errors in game data that is about to be built or published: files that the game doesn't read, and members
// that are missing, unknown or of a wrong type. If there are none, returns all warnings that the game logs when it
// loads the documents (see `DocumentCheck`).
//
// `folder` has only the new files. Pass an empty path if there are none. `published` has all published files that
// players would have, including the new ones. Its keys are paths, such as "QUEST_CONFIG.json" or "levels/81.txt".
std::vector<std::string> FindDocumentErrors(const std::filesystem::path& folder,
                                            const std::map<std::string, std::string>& published);

// Returns the places in new documents where a feature or an offer needs a level that no player can reach. Call this
// after `FindDocumentErrors`. These aren't errors, because such a feature may be meant for later.
std::vector<std::string> FindUnreachableFeatures(const std::filesystem::path& folder);

// Like `DocumentCheck`, but for a JSON file that can't be published, such as "news/topics.json". `read` parses the text
// as the game does, returns the result, and logs a warning for each part that the game would ignore.
class FileCheck {
public:
    using Read = std::function<engine::Value(const std::string& text)>;
    FileCheck(std::string path, Read read) { All().emplace(std::move(path), std::move(read)); }
    static std::map<std::string, Read>& All() {
        static std::map<std::string, Read> all;
        return all;
    }
};

// Returns all errors in the files of a folder like content/ that have a `FileCheck`. The texts must be loaded.
std::vector<std::string> FindErrorsInOtherFiles(const std::filesystem::path& content);

// For use in a `DocumentCheck`. These functions log a warning if players don't have a text, an image or a level that
// the document needs.
void CheckText(const std::string& id);
void CheckImage(const std::string& name);
// Returns false if a level is missing.
bool CheckLevels(int first, int last, bool mainProgression);

}  // namespace brisklane
