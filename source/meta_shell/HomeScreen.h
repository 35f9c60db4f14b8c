#pragma once

#include "meta_shell/BaseScreen.h"

namespace brisklane {

// The hub between the levels, with the Play button.
class HomeScreen : public BaseScreen {
public:
    static Ref<HomeScreen> Instance;

    void OnScreenSelected() override {}
    // Opens the goals of the next level.
    void Play();

    void Wake() override;
    void Enabled() override;
    void Destroyed() override;
};
BOOST_DESCRIBE_STRUCT(HomeScreen, (BaseScreen), (Play))

}  // namespace brisklane
