/*
 * Asks fontconfig for the font file and copies it to the output, unless it is already there.
 */
#include "bake/FontBaker.h"

#include <cstdio>
#include <stdexcept>
#include <string>

#include "bake/Output.h"

namespace fs = std::filesystem;

void BakeFonts(const fs::path& output) {
    const fs::path target = output / "fonts" / "Quicksand-Bold.ttf";
    if (!IsMissing(target)) return;
    std::string found(1000, '\0');
    FILE* answer = popen("fc-match --format '%{file}' 'Quicksand:bold'", "r");
    // If the command can't start, the path becomes empty and the comparison of file names below
    // throws.
    found.resize(answer ? std::fread(found.data(), 1, found.size(), answer) : 0);
    if (answer) pclose(answer);
    // If the system doesn't have the font, it returns another one.
    if (fs::path(found).filename() != target.filename())
        throw std::runtime_error("the font Quicksand Bold is missing (package fonts-quicksand)");
    WriteIfChanged(target, ReadWholeFile(found));
}
