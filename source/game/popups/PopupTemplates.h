#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/data/RemoteContent.h"
#include "engine/scene/SceneFile.h"
#include "game/GamePopups.h"

namespace brisklane {

using namespace engine;

struct PopupTemplateRow {
    eGamePopups Popup = eGamePopups::NONE;
    Template Prefab;
    std::string assetName;  // inside a bundle
};
BOOST_DESCRIBE_STRUCT(PopupTemplateRow, (), (Popup, Prefab, assetName))

// Knows of what popups are made: templates/popups/NAME.xml, NAME being the popup's name in eGamePopups, unless the
// scene lists another; what the game doesn't ship with comes by that name from the remote content.
class PopupTemplates {
public:
    explicit PopupTemplates(const std::vector<PopupTemplateRow>& list) : list(list) {}

    // Makes the popup below the given parent; throws or answers none when it can't be made.
    using Maker = std::function<WeakRef<SceneObject>(SceneObject& parent)>;

    // None for what is in neither place. With a bundle, it is looked for in that alone.
    Maker Find(eGamePopups popup, const WeakRef<Bundle>& bundle) const;
    // Fetches it from the remote content; Find knows it from then on. Nothing happens when it can't be had.
    Routine Load(eGamePopups popup);
    // What was fetched is kept only while somebody may need it again.
    void Release(eGamePopups popup, std::string_view caller);
    void Clear() { opHandles.clear(); }

private:
    const std::vector<PopupTemplateRow>& list;
    std::map<eGamePopups, ContentHandle<std::string>> opHandles;
};

}  // namespace brisklane
