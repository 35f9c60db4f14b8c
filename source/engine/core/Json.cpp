/*
 * Parses JSON into a tree of Values and writes such trees back as text. The nlohmann parser
 * reports events to a TreeBuilder, which keeps a stack of open containers and hands a finished one
 * to its parent. For a JsonSource, the derived SourceBuilder also records the line of objects and
 * members under paths such as "items.1.name", and turns syntax errors into advice with a file and
 * line. Locate later uses these paths to put a position in front of a message. In the other
 * direction, a Writer walks the tree recursively and appends to one string.
 */
#include "engine/core/Json.h"

#include <algorithm>
#include <boost/algorithm/string.hpp>
#include <cmath>
#include <fmt/core.h>
#include <nlohmann/json.hpp>
#include <sstream>

namespace engine {
namespace {

// Far deeper than any of our documents. The limit keeps malicious texts from exhausting the stack.
constexpr std::size_t deepestNesting = 256;

// Builds the tree from parser events. For {"a":[1]}, the map and then the list are pushed, 1 is
// added to the list, closing the list sets "a" in the map, and closing the map stores it in
// `result`.
class TreeBuilder : public nlohmann::json_sax<nlohmann::ordered_json> {
public:
    Value result;

    bool null() override { return Add(Value()); }
    bool boolean(bool flag) override { return Add(flag); }
    bool number_integer(number_integer_t number) override { return Add(number); }
    bool number_unsigned(number_unsigned_t number) override { return Add(number); }
    bool number_float(number_float_t number, const string_t&) override { return Add(number); }
    bool string(string_t& text) override { return Add(std::move(text)); }
    bool binary(binary_t&) override { return false; }

    bool start_object(std::size_t) override { return Open(Value::Map()); }
    bool key(string_t& name) override {
        // The name waits here until its value is complete, even while nested containers lie above
        // this level on the stack.
        open.back().key = std::move(name);
        return true;
    }
    bool end_object() override { return Close(); }
    bool start_array(std::size_t) override { return Open(Value::List()); }
    bool end_array() override { return Close(); }

    bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception& error) override {
        const std::string message = error.what();
        // If the marker is absent, find returns npos and the whole message is kept.
        throw JsonError(message.substr(0, message.find("; last read")));  // the rest may be a secret
    }

protected:
    struct Level {
        Value value;
        std::string key;
    };
    std::vector<Level> open;

private:
    bool Open(Value value) {
        if (open.size() == deepestNesting) throw JsonError("JSON is nested too deeply");
        open.push_back({std::move(value), {}});
        return true;
    }

    bool Close() {
        // Take the container off the stack before adding it, so that Add finds its parent on top,
        // or an empty stack for the outermost one.
        Value done = std::move(open.back().value);
        open.pop_back();
        return Add(std::move(done));
    }

    bool Add(Value value) {
        if (open.empty()) {
            result = std::move(value);
        } else if (auto* list = open.back().value.As<Value::List>()) {
            list->push_back(std::move(value));
        } else {
            // Open pushes just lists and maps, so what isn't a list here is a map.
            open.back().value.As<Value::Map>()->Set(open.back().key, std::move(value));
        }
        return true;
    }
};

// Counts the line breaks before the offset. A line break at the offset itself still belongs to the
// line that it ends.
int LineAt(std::string_view text, std::size_t offset) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, offset), '\n'));
}

// Notes the line of each object and member, and explains errors to people who edit the file.
class SourceBuilder : public TreeBuilder {
public:
    SourceBuilder(const std::string& file, const std::string& text, std::map<std::string, int>& lines)
        : file(file), text(text), lines(lines), stream(text) {}

    // Parses from a stream, because its read position tells NoteLine how far the parser has come.
    // Syntax errors leave by exception, so the returned flag is not needed.
    void Run() { nlohmann::ordered_json::sax_parse(stream, this); }

    bool start_object(std::size_t size) override {
        // Note the line before the object is opened, while the path still ends with its own key or
        // index in the parent.
        NoteLine();
        return TreeBuilder::start_object(size);
    }
    bool key(string_t& name) override {
        // Look for the name before NoteLine runs. The base class must then store the key, because
        // NoteLine builds the path from it.
        const bool isRepeated = open.back().value.As<Value::Map>()->Find(name) != nullptr;
        TreeBuilder::key(name);
        const int first = NoteLine();
        if (isRepeated)
            Fail(line, fmt::format("\"{}\" is already in line {}. Remove one of them", open.back().key, first));
        return true;
    }
    bool parse_error(std::size_t end, const std::string&, const nlohmann::json::exception& error) override {
        // Parts of the parser's messages
        static constexpr std::pair<std::string_view, std::string_view> remedies[] = {
            {"unexpected end of input", "the file ends too early: it is empty, or a } or ] is missing"},
            {"unexpected '}'; expected string", "remove the comma before this }"},
            {"unexpected ']'; expected '['", "remove the comma before this ]"},
            {"expected ':'", "a colon is missing before this value"},
            {"unexpected string literal; expected '", "a comma is missing before this text"},
            {"U+000A", "a quote is missing at the end of this line"},
            {"unexpected number literal; expected string", "write numbers without commas, such as 1500 or 4.99"},
            {"invalid literal", "put texts in quotes, and write a quote inside a text as \\\""}};
        std::string message = error.what();
        // Cuts everything up to the first ": ", since the parser's own position is replaced by the
        // file and line. The first matching remedy wins, so the end of the input is tested before
        // a missing colon, which the same message can mention.
        message.erase(0, message.find(": ") + 2);  // the position
        for (const auto& [part, remedy] : remedies)
            if (message.find(part) != message.npos) Fail(LineAt(text, end - 1), std::string(remedy));
        Fail(LineAt(text, end - 1), message);
    }

private:
    [[noreturn]] void Fail(int at, const std::string& message) const {
        throw JsonError(fmt::format("{}:{}: {}", file, at, message));
    }

    // Returns the line in which the path was first used.
    int NoteLine() {
        const std::size_t end = static_cast<std::size_t>(stream.tellg());
        // Counts just the line breaks since the previous call, so that a long file isn't scanned
        // again for each member.
        line += static_cast<int>(std::ranges::count(std::string_view(text).substr(counted, end - counted), '\n'));
        counted = end;
        std::vector<std::string> path;
        for (const Level& level : open) {
            const auto* list = level.value.As<Value::List>();
            // The size of a list is the index of the item being read, as that item is added when
            // it is complete. The second object in "items" therefore gets the path "items.1".
            path.push_back(list ? std::to_string(list->size()) : level.key);
        }
        // If the path exists, emplace keeps the old line. This gives key() the first line of a
        // repeated name.
        return lines.emplace(boost::join(path, "."), line).first->second;
    }

    // These refer to members of the JsonSource, which must outlive the builder.
    const std::string& file;
    const std::string& text;
    std::map<std::string, int>& lines;
    std::istringstream stream;
    std::size_t counted = 0;
    int line = 1;
};

// Returns the last line with the rarest name that the message contains, or 0 if the text has none of them.
int LineOfRarestName(const std::string& text, const std::string& message) {
    std::vector<std::string> names;
    const std::string about = message.substr(0, message.rfind("; "));  // suggestions contain names from other lines
    boost::split(names, about, boost::is_any_of(" :,\""), boost::token_compress_on);
    int line = 0;
    std::size_t fewest = 5;  // names that occur more often say too little
    for (const std::string& name : names) {
        std::size_t count = 0, last = 0;
        const std::string quoted = '"' + name + '"';
        for (std::size_t at = text.find(quoted); at != text.npos; at = text.find(quoted, at + 1)) ++count, last = at;
        // A name must occur less often than the best one so far, so a tie goes to the name that
        // comes first in the message.
        if (count == 0 || count >= fewest) continue;
        fewest = count;
        line = LineAt(text, last);
    }
    return line;
}

// Appends to `text` across calls, so each document needs a new Writer.
class Writer {
public:
    explicit Writer(JsonLayout layout) : indented(layout == JsonLayout::Indented) {}

    std::string text;

    void Write(const Value& value) {
        if (auto* flag = value.As<bool>()) {
            text += *flag ? "true" : "false";
        } else if (auto* number = value.As<std::int64_t>()) {
            text += std::to_string(*number);
        } else if (auto* large = value.As<std::uint64_t>()) {
            text += std::to_string(*large);
        } else if (auto* single = value.As<float>()) {
            WriteFloating(*single);
        } else if (auto* real = value.As<double>()) {
            WriteFloating(*real);
        } else if (auto* string = value.As<std::string>()) {
            WriteText(*string);
        } else if (auto* list = value.As<Value::List>()) {
            WriteItems('[', ']', *list, [this](const Value& item) { Write(item); });
        } else if (auto* map = value.As<Value::Map>()) {
            Write(*map);
        } else {
            text += "null";
        }
    }

    // Lets a map be written directly, without wrapping it in a Value first.
    void Write(const Value::Map& map) {
        WriteItems('{', '}', map, [this](const Value::Map::Entry& entry) {
            WriteText(entry.key);
            text += indented ? ": " : ":";
            Write(entry.value);
        });
    }

private:
    bool indented;
    std::size_t depth = 0;

    template <class Number>
    void WriteFloating(Number number) {
        // JSON has no notation for NaN or infinity.
        if (!std::isfinite(number)) {
            text += "null";
            return;
        }
        // Formats a float as a float, because widening it to double would write 0.1 as
        // 0.10000000149011612.
        std::string digits = fmt::format("{}", number);
        text += digits;
        // Keep a decimal point in whole numbers, so that they are read back as floating-point numbers.
        if (digits.find_first_of(".e") == std::string::npos) text += ".0";
    }

    void WriteText(const std::string& string) {
        // Write plain ASCII directly. Nearly all strings are plain, and the library takes ten times as long.
        const auto isPlain = [](char sign) { return sign >= ' ' && sign <= '~' && sign != '"' && sign != '\\'; };
        if (std::ranges::all_of(string, isPlain)) {
            text.append(1, '"').append(string).append(1, '"');
            return;
        }
        // Replaces invalid UTF-8 instead of throwing, and leaves other non-ASCII characters
        // unescaped.
        text += nlohmann::json(string).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }

    template <class Items, class WriteItem>
    void WriteItems(char open, char close, const Items& items, WriteItem writeItem) {
        text += open;
        ++depth;
        bool first = true;
        for (const auto& item : items) {
            if (!first) text += ',';
            first = false;
            NewLine();
            writeItem(item);
        }
        // Reduce the depth first, so that the closing bracket lines up with the line that opened
        // it. Without items there is no line break, which gives "[]" or "{}".
        --depth;
        if (!first) NewLine();
        text += close;
    }

    void NewLine() {
        if (indented) text.append("\n").append(2 * depth, ' ');
    }
};

}  // namespace

Value ParseJson(std::string_view text) {
    TreeBuilder builder;
    if (!nlohmann::ordered_json::sax_parse(text, &builder)) throw JsonError("the text is not valid JSON");
    // A member isn't moved implicitly on return, so without std::move the whole tree would be
    // copied.
    return std::move(builder.result);
}

Value::Map ParseObject(std::string_view text) {
    Value value = ParseJson(text);
    auto* map = value.As<Value::Map>();
    if (!map) throw JsonError("expected an object");
    return std::move(*map);
}

JsonSource::JsonSource(std::string name, std::string given) : file(std::move(name)), text(std::move(given)) {
    // Uses the members, because the parameters have been moved from. The text and the lines are
    // kept for Locate.
    SourceBuilder builder(file, text, lines);
    builder.Run();
    value = std::move(builder.result);
}

std::string JsonSource::Locate(const std::string& message) const {
    // Takes the path from the start of the message: "waves[2].speed: too low" gives
    // "waves.2.speed", the form in which NoteLine stores it.
    std::string path = message.substr(0, message.find_first_of(": "));
    std::erase(path, ']');
    std::ranges::replace(path, '[', '.');
    // Moves up to the nearest recorded parent. Plain values in a list have no line of their own,
    // so "waves.2" may end at "waves". If nothing matches, the path becomes empty and the names in
    // the message are searched instead.
    while (!path.empty() && !lines.contains(path)) {
        const std::size_t dot = path.rfind('.');
        path.resize(dot == path.npos ? 0 : dot);
    }
    const int line = path.empty() ? LineOfRarestName(text, message) : lines.at(path);
    return fmt::format("{}:{} {}", file, line == 0 ? "" : fmt::format("{}:", line), message);
}

std::string WriteJson(const Value& value, JsonLayout layout) {
    Writer writer(layout);
    writer.Write(value);
    return std::move(writer.text);
}

std::string WriteJson(const Value::Map& map, JsonLayout layout) {
    Writer writer(layout);
    writer.Write(map);
    return std::move(writer.text);
}

std::string PlainText(const Value& value) {
    const auto* text = value.As<std::string>();
    // A string is returned without quotes or escapes, other values as JSON.
    return text ? *text : WriteJson(value);
}

}  // namespace engine
