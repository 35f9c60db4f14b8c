/*
 * A row for one decoration. FillDetail must run before the build button can be used, because the
 * button's handler relies on the name and the popup stored there.
 */
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class BasePopup;
struct DecorationInfo;

class DecorationInfoPanel : public Component {
public:
    void FillDetail(const DecorationInfo& info, BasePopup& popup);
    void BuildBtnDelegate();

    WeakRef<Image> decorImg;
    WeakRef<Label> nameTxt, costTxt;
    WeakRef<Button> buildBtnObj;

private:
    std::string decorationName;
    WeakRef<BasePopup> popup;
};
BOOST_DESCRIBE_STRUCT(DecorationInfoPanel, (Component), (decorImg, nameTxt, costTxt, buildBtnObj, BuildBtnDelegate))

}  // namespace brisklane
