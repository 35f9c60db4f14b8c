/*
 * Uses the same rule as `PictureOf`: `ThumbnailPath` if there is one, otherwise area name, slash
 * and asset name.
 */
#include "progression/areas/DecorationThumbnail.h"

namespace brisklane {

engine::Sprite ThumbnailOf(const AreaInfo& area, const DecorationInfo& decoration) {
    return engine::Sprite::Find(decoration.ThumbnailPath.empty() ? area.AreaName() + "/" + decoration.AssetName
                                                                 : decoration.ThumbnailPath);
}

}  // namespace brisklane
