#include "engine/data/HttpAnswers.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/predicate.hpp>
#include <curl/curl.h>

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
    if (IsPage(answer)) return "somebody else answered with a page";
    return IsCut(answer) ? "the answer was cut" : nullptr;
}

std::optional<double> RetryAfter(const HttpResponse& answer) {
    const std::string* after = answer.Header("Retry-After");
    if (!after || after->empty()) return {};
    constexpr std::size_t mostDigits = 9;
    if (std::all_of(after->begin(), after->end(), boost::is_digit()))
        return after->size() > mostDigits ? 1e9 : std::stod(*after);
    // A date, by the clock of the server.
    const std::string* now = answer.Header("Date");
    const std::time_t then = curl_getdate(after->c_str(), nullptr),
                      sent = now ? curl_getdate(now->c_str(), nullptr) : -1;
    if (then < 0 || sent < 0) return {};
    return static_cast<double>(std::max<std::time_t>(then - sent, 0));
}

}  // namespace engine
