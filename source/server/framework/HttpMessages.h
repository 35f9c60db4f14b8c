#pragma once

#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/string_body.hpp>
#include <string>

#include "server/framework/WebServer.h"

namespace server {

using HttpParser = boost::beast::http::request_parser<boost::beast::http::string_body>;

// Returns the request without its body.
WebRequest ReadHead(const HttpParser& parser);
// True if the client can read replies that are compressed with gzip.
bool AcceptsGzip(const WebRequest& request);
// Returns the head of a reply to the request.
std::string WriteHead(const WebResponse& response, const HttpParser& request, bool keepAlive);

}  // namespace server
