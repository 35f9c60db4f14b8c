#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/scene/ComponentType.h"

namespace engine {

struct Markup;

// An animation of an object and of the objects below it. It can also call functions at certain times. Clips are in the
// files of content/clips:
//
//     <clips>
//       <clip name="land">
//         <move stretch="0: 1, 0.08: 1.2 0.8, 0.3: 1"/>
//         <move object="Shine" alpha="0: 1, 0.3: 0 InQuad" active="0: true, 0.3: false"/>
//         <call at="0.3" name="OnLanded"/>
//       </clip>
//     </clips>
//
// A key is a time, a value and, if needed, the ease on the way to that value. See Property for everything that can be
// animated. A pose (shift, turn, stretch) is added to all other movements of its object. It is removed when another
// clip starts.
struct AnimationClip {
    struct Move {
        std::string object;         // a path, or the name of any object below; empty for the object itself
        std::string property;       // "at.x" animates only one of its numbers
        std::vector<Curve> curves;  // one for each number, or one for all
        // The keys as text, for properties that are not numbers, such as sprites.
        struct TextKey {
            float time = 0;
            std::string text;
        };
        std::vector<TextKey> texts;
    };
    struct Call {
        float time = 0;
        NamedCall call;
    };

    std::string name;
    bool loop = false;
    // The minimum length in seconds. If a key or call comes later, the clip is longer.
    float length = 0;
    std::vector<Move> moves;
    std::vector<Call> calls;  // sorted by time

    explicit AnimationClip(std::string name = {}) : name(std::move(name)) {}

    // Always above 0.
    float Length() const;

    // Finds a clip by file and name: "popup/open" is the clip "open" in content/clips/popup.xml. Returns `nullptr` if
    // it is missing.
    static std::shared_ptr<const AnimationClip> Find(std::string_view fileAndName);
    // Looks for the name in these files. If it isn't there, tries it as file and name, and then in common.xml.
    static std::shared_ptr<const AnimationClip> Find(std::span<const std::string> files, std::string_view name);
    // Returns a replacement for a missing clip, which moves nothing and ends soon. Logs each missing clip once.
    static std::shared_ptr<const AnimationClip> Missing(std::string_view name);
    static AnimationClip Read(const Markup& markup);
    void AddFrom(const Markup& markup);

private:
    void CallAt(float time, const std::string& call);
};

}  // namespace engine
