/*
 * Turns XML text into a tree of Markup elements that remember their file and line, and phrases the
 * errors for text that can't be parsed. ReadMarkup fetches the text and hands it to ParseMarkup,
 * which lets pugixml parse it and then copies the result with a Converter. If an end tag doesn't
 * match, CheckEndTags first scans the raw text for a more exact message. One Converter serves both
 * the copying and the errors, and it counts lines forwards, so positions have to be asked for in
 * the order of the text.
 */
#include "engine/scene/Markup.h"

#include <algorithm>
#include <fmt/core.h>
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

    // Asks for its own position before it visits the children, which keeps the offsets increasing.
    // The root has depth 0, so 101 levels pass and the next one throws.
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
        // An offset before the counted part is raised to it, so the line number can't go back. An
        // offset past the end stops at the end.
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

// Returns the position of the ">" that ends a tag. Quoted values may contain others.
std::size_t FindTagEnd(std::string_view text, std::size_t at) {
    // `quote` holds the character that opened the current value, so the ">" in "x>y" is skipped,
    // and so is a single quote inside double quotes. Without a match the result is text.size().
    for (char quote = '\0'; at < text.size() && (quote || text[at] != '>'); ++at)
        if (quote ? text[at] == quote : text[at] == '"' || text[at] == '\'') quote = quote ? '\0' : text[at];
    return at;
}

// Throws an error at the first element without an end tag. The parser may only notice it at the end of the file.
void CheckEndTags(std::string_view text, Converter& converter) {
    std::vector<std::pair<std::string_view, std::size_t>> open;  // names and positions
    for (std::size_t start = text.find('<'), end = 0; start != text.npos; start = text.find('<', end)) {
        const std::string_view tag = text.substr(start);
        const bool isComment = tag.starts_with("<!--");
        end = isComment ? std::min(text.find("-->", start), text.size()) : FindTagEnd(text, start);
        if (isComment || tag.starts_with("<!") || tag.starts_with("<?") || text[end - 1] == '/') continue;
        const bool isEnd = tag.starts_with("</");
        // For "</b>" the ">" is at 3; less the "<" and the slash, that leaves a length of 1 and
        // the name "b".
        const std::string_view name = tag.substr(1 + isEnd, tag.find_first_of("> \t\r\n") - 1 - isEnd);
        if (!isEnd) {
            open.emplace_back(name, start);
            continue;
        }
        // An end tag without a start is left to the parser's own message. At has not been called
        // yet, so ParseMarkup can still ask for any offset.
        if (open.empty()) return;
        const auto [expected, position] = open.back();
        open.pop_back();
        if (name == expected) continue;
        // The start tag comes first in the text, so its line has to be asked for first.
        const Markup element = converter.At(static_cast<std::ptrdiff_t>(position));
        const int line = converter.At(static_cast<std::ptrdiff_t>(start)).line;
        throw MarkupError(element, fmt::format("<{}> is not closed before the </{}> in line {}", expected, name, line));
    }
    if (!open.empty())
        throw MarkupError(converter.At(static_cast<std::ptrdiff_t>(open.back().second)),
                          fmt::format("<{}> is never closed", open.back().first));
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
    if (result.status == pugi::status_end_element_mismatch) CheckEndTags(text, converter);
    const bool isInTag = result.status == pugi::status_bad_start_element || result.status == pugi::status_bad_attribute;
    if (!result)
        throw MarkupError(converter.At(result.offset),
                          std::string(result.description()) + (isInTag ? ". Is a quote missing?" : ""));
    return converter.Convert(document.document_element());
}

std::shared_ptr<const Markup> ReadMarkup(const std::string& path) {
    const auto text = Content::Read(path);
    return text ? std::make_shared<const Markup>(ParseMarkup(*text, path)) : nullptr;
}

}  // namespace engine
