#include "engine/data/Publication.h"

#include <sys/stat.h>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"

namespace engine {

bool Publication::Counts(const std::string& path) const {
    const auto own = Content::Locate(path);
    if (replaces.empty() || !own || Sha1(Content::Read(path).value_or("")) == replaces) return true;
    struct stat facts {};
    return stat(own->c_str(), &facts) == 0 && facts.st_mtime <= at;
}

}  // namespace engine
