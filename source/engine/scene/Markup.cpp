#include "engine/scene/Markup.h"

#include <algorithm>
#include <numeric>
#include <pugixml.hpp>

#include "engine/core/Content.h"
#include "engine/scene/ParseLocation.h"

namespace engine {
namespace {

// Far deeper than any of our scenes. The limit keeps malicious texts from exhausting the stack.
constexpr int deepestNesting = 100;

class Converter {
public:
    Converter(std::string_view text, const std::string& file)
        : text(text), file(std::make_shared<const std::string>(file)) {}

    Markup Convert(const pugi::xml_node& node, int depth = 0) {
        Markup markup = At(node.offset_debug());
        markup.name = node.name();
        if (depth > deepestNesting) throw MarkupError(markup, "it is nested too deeply");
        for (const auto& attribute : node.attributes())
            markup.attributes.emplace_back(attribute.name(), attribute.value());
        for (const auto& child : node.children())
            if (child.type() == pugi::node_element) markup.children.push_back(Convert(child, depth + 1));
        return markup;
    }

    // Returns an element that only has a position. Call this with increasing offsets, so that each line is counted only
    // once.
    Markup At(std::ptrdiff_t offset) {
        offset = std::clamp(offset, counted, std::ssize(text));
        line += static_cast<int>(std::count(text.begin() + counted, text.begin() + offset, '\n'));
        counted = offset;
        return {{}, {}, {}, file, line};
    }

private:
    const std::string_view text;
    const std::shared_ptr<const std::string> file;
    std::ptrdiff_t counted = 0;
    int line = 1;
};

std::size_t EditDistance(std::string_view a, std::string_view b) {
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i + 1);
        for (std::size_t j = 0; j < b.size(); ++j) {
            const bool same = std::tolower(a[i]) == std::tolower(b[j]);
            diagonal = std::exchange(row[j + 1], std::min({row[j] + 1, row[j + 1] + 1, diagonal + !same}));
        }
    }
    return row.back();
}

}  // namespace

const std::string* Markup::Find(std::string_view attribute) const {
    for (const auto& [key, value] : attributes)
        if (key == attribute) return &value;
    return nullptr;
}

namespace {

std::string LocationOf(const Markup& at) { return (at.file ? *at.file : "?") + ":" + std::to_string(at.line) + ": "; }

}  // namespace

MarkupError::MarkupError(const Markup& at, const std::string& message) : Exception(LocationOf(at) + message) {}

std::string ParseLocation::Text() { return current ? LocationOf(*current) : ""; }

Markup ParseMarkup(std::string_view text, const std::string& file) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    Converter converter(text, file);
    if (!result) throw MarkupError(converter.At(result.offset), result.description());
    return converter.Convert(document.document_element());
}

std::shared_ptr<const Markup> ReadMarkup(const std::string& path) {
    const auto text = Content::Read(path);
    return text ? std::make_shared<const Markup>(ParseMarkup(*text, path)) : nullptr;
}

std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& right) {
    if (right.empty()) return "there are none";
    const auto nearest = std::min_element(right.begin(), right.end(), [wrong](auto a, auto b) {
        return EditDistance(wrong, a) < EditDistance(wrong, b);
    });
    if (EditDistance(wrong, *nearest) <= 1 + wrong.size() / 3) return "did you mean " + std::string(*nearest) + "?";
    std::string all = "there are ";
    for (std::size_t index = 0; index < right.size(); ++index) {
        if (index == 12) return all + ", …";
        all += (index ? ", " : "") + std::string(right[index]);
    }
    return all;
}

}  // namespace engine
