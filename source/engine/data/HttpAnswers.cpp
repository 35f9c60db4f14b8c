#include "engine/data/HttpAnswers.h"

#include <boost/algorithm/string/predicate.hpp>

#include "engine/data/HttpClient.h"

namespace engine {
namespace {

bool IsPage(const HttpResponse& answer) {
    const std::size_t first = answer.Content.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    const std::string* type = answer.Header("Content-Type");
    return (first != std::string::npos && answer.Content[first] == '<') || (type && boost::icontains(*type, "html"));
}

bool IsCut(const HttpResponse& answer) {
    constexpr const char* blank = " \t\r\n";
    const std::size_t first = answer.Content.find_first_not_of(blank);
    if (first == std::string::npos) return false;
    const char begin = answer.Content[first], end = answer.Content[answer.Content.find_last_not_of(blank)];
    return (begin == '{' && end != '}') || (begin == '[' && end != ']') || (begin >= 0 && begin < ' ');
}

}  // namespace

const char* WhyVoid(const HttpResponse& answer) {
    if (IsPage(answer)) return "received a web page instead of data";
    return IsCut(answer) ? "the response is truncated" : nullptr;
}

}  // namespace engine
