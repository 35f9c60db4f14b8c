#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "bake/Synthesizer.h"

// The sounds and instruments that are described in the XML files of a folder. content/sounds/README.md explains the
// notation.
class SoundRecipes {
public:
    explicit SoundRecipes(const std::filesystem::path& folder);

    struct Recipe {
        std::string name;
        std::string text;  // everything that affects the sound
        pugi::xml_node element;
        std::string file;
    };
    const std::vector<Recipe>& All() const { return recipes; }

    Track Render(const Recipe& recipe) const;

private:
    std::deque<pugi::xml_document> documents;
    std::map<std::string, Instrument, std::less<>> instruments;
    std::vector<Recipe> recipes;
};
