#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Image.h"

namespace brisklane {

using namespace engine;

// Shows somebody's picture from the social network on the image of its object; a silhouette until it is there.
class FriendPicture : public Component {
public:
    void Show(const std::string& facebookId);

private:
    static Task<> Load(Ref<FriendPicture> picture, std::string facebookId);
    std::string shown;
};
BOOST_DESCRIBE_STRUCT(FriendPicture, (Component), ())

}  // namespace brisklane
