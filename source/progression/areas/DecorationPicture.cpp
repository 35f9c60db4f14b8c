/*
 * Looks for `ThumbnailPath` or, if that is empty, for the area's name and the asset's name joined
 * by a slash.
 */
#include "progression/areas/DecorationPicture.h"

namespace brisklane {

engine::Sprite PictureOf(const AreaInfo& area, const DecorationInfo& decoration) {
    return engine::Sprite::Find(decoration.ThumbnailPath.empty() ? area.AreaName() + "/" + decoration.AssetName
                                                                 : decoration.ThumbnailPath);
}

}  // namespace brisklane
