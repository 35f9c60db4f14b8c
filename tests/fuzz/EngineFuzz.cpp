/*
 * Feeds arbitrary bytes to the engine's readers of JSON, bundles, markup, format strings and
 * videos. JSON must also survive being written and read again.
 */
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/data/Bundles.h"
#include "engine/draw/Video.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioClip.h"
#include "tests/fuzz/Fuzz.h"

using namespace engine;

FUZZ(Json, "content/configs") {
    // The first write brings the input into a normal form, so only the second one has to reproduce
    // its text exactly.
    const std::string written = WriteJson(ParseJson(input));
    if (WriteJson(ParseJson(written)) != written) std::abort();
}

FUZZ(Bundle, "tests/fuzz/seeds/Bundle") { Bundles::Unpack(input); }

// Popups may also come from servers.
FUZZ(Template, "content/templates") {
    BuildObject(ParseMarkup(input, "fuzz")).Destroy();
    World::Clear();
}

// Texts for players, with placeholders
FUZZ(Text, "tests/fuzz/seeds/Text") { Format(input, 12, "words", 3.25f); }

FUZZ(Video, "build/content/videos") {
    // The sound is optional, but the film is opened in either case.
    if (const AudioClip sound = AudioClip::OfVideo(std::string(input))) sound.Stream()->ReadFrom(0);
    Video film(input);
    film.At(0);
    film.At(film.Length());
}
