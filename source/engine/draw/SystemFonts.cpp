/*
 * Asks fontconfig for a bold font with a given character and reports its file, its index in there
 * and whether it is coloured.
 */
#include "engine/draw/SystemFonts.h"

#include <cstdlib>
#include <fontconfig/fontconfig.h>
#include <memory>

namespace engine {

namespace {
constexpr char32_t firstEmoji = 0x1F000;
}

std::optional<FontFile> FindFontWith(char32_t letter) {
    // A static initializer runs once, so FcFini is registered a single time however often this is
    // called.
    static const int registered = std::atexit(FcFini);  // frees the library's list of fonts
    static_cast<void>(registered);
    const std::unique_ptr<FcCharSet, decltype(&FcCharSetDestroy)> letters(FcCharSetCreate(), FcCharSetDestroy);
    FcCharSetAddChar(letters.get(), letter);
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const Pattern pattern(FcPatternCreate(), FcPatternDestroy);
    FcPatternAddCharSet(pattern.get(), FC_CHARSET, letters.get());
    const char* family = letter >= firstEmoji ? "emoji" : "sans-serif";
    FcPatternAddString(pattern.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
    FcPatternAddInteger(pattern.get(), FC_WEIGHT, FC_WEIGHT_BOLD);
    // Both substitutions must come before the match, which expects a completed pattern.
    FcConfigSubstitute(nullptr, pattern.get(), FcMatchPattern);
    FcDefaultSubstitute(pattern.get());

    FcResult result = FcResultNoMatch;
    const Pattern found(FcFontMatch(nullptr, pattern.get(), &result), FcPatternDestroy);
    FcCharSet* covered = nullptr;
    FcChar8* path = nullptr;
    // The match is only the nearest font and may lack the letter, so its own character set is
    // checked.
    if (!found || FcPatternGetCharSet(found.get(), FC_CHARSET, 0, &covered) != FcResultMatch ||
        !FcCharSetHasChar(covered, letter) || FcPatternGetString(found.get(), FC_FILE, 0, &path) != FcResultMatch)
        return std::nullopt;
    // The path belongs to `found`, so it is copied before that is destroyed.
    FontFile file{reinterpret_cast<const char*>(path)};
    FcPatternGetInteger(found.get(), FC_INDEX, 0, &file.index);
    FcBool coloured = FcFalse;
    FcPatternGetBool(found.get(), FC_COLOR, 0, &coloured);
    file.coloured = coloured == FcTrue;
    return file;
}

}  // namespace engine
