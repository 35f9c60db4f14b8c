/*
 * Checks that the links and the paths in the project's Markdown pages lead to existing files, and
 * that anchors match a heading. FindPages collects the pages, FindAll extracts the targets, and
 * HasAnchor turns each heading into its anchor to compare it.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <regex>

#include "engine/data/Files.h"
#include "tests/app/MarkdownAnchor.h"
#include "tests/kit/ProjectRoot.h"

namespace fs = std::filesystem;

namespace {

// README.md and the pages in docs/ and content/. Other folders of a checkout may contain pages of libraries.
std::vector<fs::path> FindPages() {
    std::vector<fs::path> pages{kit::ProjectRoot() / "README.md"};
    for (const char* folder : {"docs", "content"})
        for (const auto& entry : fs::recursive_directory_iterator(kit::ProjectRoot() / folder))
            if (entry.path().extension() == ".md") pages.push_back(entry);
    return pages;
}

std::vector<std::string> FindAll(const std::string& text, const std::regex& pattern) {
    std::vector<std::string> found;
    // Keeps only the first group of each match, so a pattern needs one around the wanted part.
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
        found.push_back((*match)[1]);
    return found;
}

bool HasAnchor(const std::string& page, const std::string& anchor) {
    static const std::regex heading("\n#+ ([^\n]+)");
    // The added line break lets a heading on the first line match too.
    return std::ranges::count(FindAll("\n" + page, heading), anchor, kit::AnchorOf) > 0;
}

}  // namespace

TEST(DocsTest, LinksAndPathsExist) {
    // Targets with a colon don't match, which leaves out web addresses.
    static const std::regex link(R"re((?:\]\(|src=")([^)":]+)[)"])re");
    // A name in capitals, such as NAME.xml, stands for any file.
    static const std::regex path("`((?:source|content|tests|docs|scripts)/(?![\\w/]*/[A-Z]+[.])[\\w./]+)`");
    int links = 0;
    for (const fs::path& page : FindPages()) {
        SCOPED_TRACE(page.lexically_relative(kit::ProjectRoot()));
        const std::string text = engine::ReadFile(page).value();
        for (const std::string& target : FindAll(text, link)) {
            // For "a.md#b" this is "a.md"; for "#b" it is empty, which means the page itself.
            const std::string file = target.substr(0, target.find('#'));
            const fs::path place = file.empty() ? page : page.parent_path() / file;
            EXPECT_TRUE(fs::exists(place)) << target;
            if (file.size() < target.size())
                EXPECT_TRUE(HasAnchor(engine::ReadFile(place).value_or(""), target.substr(file.size() + 1))) << target;
            ++links;
        }
        for (const std::string& name : FindAll(text, path)) EXPECT_TRUE(fs::exists(kit::ProjectRoot() / name)) << name;
    }
    // Guards against a pattern that no longer finds anything.
    EXPECT_GT(links, 20);
}
