#pragma once

#include <filesystem>

#include "server/framework/Router.h"

namespace server {

// Serves the pages that players open in a browser: the terms, the privacy policy, and a page for each campaign whose
// game isn't out yet. They are in the content folder "pages", with a file for each language. Files in the same folders
// below `folder` replace them, so that an operator can answer for their own server.
class Pages {
public:
    Pages(const std::filesystem::path& folder, Router& router);

    // True for these pages and their images. The player's browser requests them without any secret of the game.
    static bool IsRequested(const WebRequest& request);
};

}  // namespace server
