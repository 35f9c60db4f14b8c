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

// A movement of an object and of those below it, with calls at certain times. In a file of content/clips:
//
//     <clips>
//       <clip name="land">
//         <move stretch="0: 1, 0.08: 1.2 0.8, 0.3: 1"/>
//         <move object="Shine" alpha="0: 1, 0.3: 0 InQuad" active="0: true, 0.3: false"/>
//         <call at="0.3" name="OnLanded"/>
//       </clip>
//     </clips>
//
// A key is a time, a value and perhaps the ease on the way to it. What can be moved: see Property. A pose (shift, turn,
// stretch) goes along with all other movements of its object, and is gone when another clip begins.
struct AnimationClip {
    struct Move {
        std::string object;         // a path, or a name anywhere below; empty for the one that plays
        std::string property;       // "at.x" for one number of several
        std::vector<Curve> curves;  // one a number, or one for all of them
        // As written, for what takes no numbers: a picture, a text.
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
    // How many seconds it lasts at least; longer where a key or call comes later.
    float length = 0;
    std::vector<Move> moves;
    std::vector<Call> calls;  // in time order

    explicit AnimationClip(std::string name = {}) : name(std::move(name)) {}
    // For clips that are made at run time.
    AnimationClip& Add(std::string object, std::string property, Curve curve);
    AnimationClip& CallAt(float time, const std::string& call);

    // Always above 0.
    float Length() const;

    // "popup/open" is the clip "open" of content/clips/popup.xml. None when missing.
    static std::shared_ptr<const AnimationClip> Find(std::string_view fileAndName);
    // By a bare name in one of these files, then as above, then in common.xml.
    static std::shared_ptr<const AnimationClip> Find(std::span<const std::string> files, std::string_view name);
    // Stands in for a missing one, which is logged once: it moves nothing and is over soon.
    static std::shared_ptr<const AnimationClip> Missing(std::string_view name);
    static AnimationClip Read(const Markup& markup);
    // The moves and calls among an element's children.
    void AddFrom(const Markup& markup);
};

}  // namespace engine
