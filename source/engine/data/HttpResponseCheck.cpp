#include "engine/data/HttpResponseCheck.h"

#include <boost/algorithm/string/predicate.hpp>

#include "engine/data/HttpClient.h"

namespace engine {
namespace {

bool IsPage(const HttpResponse& response) {
    const std::size_t first = response.Content.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    const std::string* type = response.Header("Content-Type");
    return (first != std::string::npos && response.Content[first] == '<') || (type && boost::icontains(*type, "html"));
}

bool IsCut(const HttpResponse& response) {
    constexpr const char* blank = " \t\r\n";
    const std::size_t first = response.Content.find_first_not_of(blank);
    if (first == std::string::npos) return false;
    const char begin = response.Content[first], end = response.Content[response.Content.find_last_not_of(blank)];
    return (begin == '{' && end != '}') || (begin == '[' && end != ']') || static_cast<unsigned char>(begin) < ' ';
}

}  // namespace

const char* WhyUnusable(const HttpResponse& response) {
    if (IsPage(response)) return "received a web page instead of data";
    return IsCut(response) ? "the response is truncated" : nullptr;
}

}  // namespace engine
