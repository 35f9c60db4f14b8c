#pragma once

#include <string>

#include "engine/core/Format.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Fills the label of its object with the text of an id, and again whenever the language changes. A formatted text
// stays as it is: whoever set it sets it anew.
class TextBrisklane : public engine::Component {
public:
    std::string stringID;

    void Wake() override { LoadText(); }

    void SetStringId(std::string id);
    engine::Label& TextObj();
    void LoadText();

    template <class... Args>
    void LoadFormattedString(const Args&... args) {
        const std::array<engine::FormatValue, sizeof...(Args)> values{engine::ToFormatValue(args)...};
        LoadFormatted(values);
    }

private:
    void LoadFormatted(std::span<const engine::FormatValue> values);
    // False, with the id shown, while no texts are loaded.
    bool CanTranslate();

    engine::WeakRef<engine::Label> textObj;
    bool formattedStringLoaded = false;
};
BOOST_DESCRIBE_STRUCT(TextBrisklane, (engine::Component), (stringID))

}  // namespace brisklane
