/*
 * Names an HTTP status by removing the spaces from the library's reason phrase.
 */
#include "foundation/network/StatusName.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/beast/http/status.hpp>

namespace brisklane {

std::string StatusName(int status) {
    namespace http = boost::beast::http;
    const http::status known = http::int_to_status(static_cast<unsigned>(status));
    // Numbers that the library doesn't list, such as 299, end here.
    if (known == http::status::unknown) return std::to_string(status);
    return boost::erase_all_copy(std::string(http::obsolete_reason(known)), " ");
}

}  // namespace brisklane
