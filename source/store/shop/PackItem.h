#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "game/config/records/StoreIAPData.h"
#include "game/texts/TextBrisklane.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// One pack of the shop, coins alone or more, with its button.
class PackItem : public Component {
public:
    void Show(const StoreIAPItem& item);
    void UpdatePrice();
    // When a hidden pack is first shown, the button's own text comes up in place of the price.
    void Start() override { UpdatePrice(); }
    void OnPurchase();
    const StoreIAPItem& Pack() const { return pack; }
    const std::string& ProductId() const { return pack.ProductIDAndroid; }

    Ref<TextBrisklane> title, tag;  // the tag's parent is hidden for a pack without one
    Ref<Image> picture;
    Ref<Label> price;
    Ref<PackContents> contents;

private:
    StoreIAPItem pack;
};
BOOST_DESCRIBE_STRUCT(PackItem, (Component), (title, tag, picture, price, contents, OnPurchase))

}  // namespace brisklane
