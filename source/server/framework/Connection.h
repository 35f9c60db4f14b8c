#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <memory>
#include <optional>
#include <string>

#include "server/framework/HttpMessages.h"

namespace server {

// A connection to a client, with or without TLS. Its coroutines throw `boost::system::system_error` if the client hangs
// up, is too slow or sends an invalid request.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    explicit Connection(boost::asio::ip::tcp::socket socket) : tcpStream(std::move(socket)) {}

    // Does the TLS handshake if the client begins one.
    boost::asio::awaitable<void> Open(boost::asio::ssl::context& context);
    boost::asio::awaitable<void> ReceiveHead(HttpParser& parser);
    boost::asio::awaitable<void> ReceiveBody(HttpParser& parser, std::size_t expectedBytes);
    boost::asio::awaitable<void> Send(const std::string& head, const std::string& body);
    // Closes the connection after the client has received the last reply.
    boost::asio::awaitable<void> Finish();
    // Closes the connection as soon as possible. Any thread can call it.
    void Close();

private:
    boost::asio::awaitable<void> ReceiveOrParse(HttpParser& parser);

    boost::beast::tcp_stream tcpStream;
    std::optional<boost::asio::ssl::stream<boost::beast::tcp_stream&>> tlsStream;  // empty without TLS
    boost::beast::flat_buffer buffer;  // bytes that were received but not parsed yet
};

}  // namespace server
